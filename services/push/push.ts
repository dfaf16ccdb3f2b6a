// Sends push messages to the devices whose tokens are in a user's document. A message waits until that user has the app
// open on the device.

import { type PushMessage, pushTopic } from '#wire/push.ts';
import type { StartService } from '../Services.ts';

/** Maximum number of waiting messages per device, in case the device never fetches them. */
const mostWaiting = 50;

/** Maximum number of devices per app and user. Apps store one token or a few, the newest last. */
const mostDevices = 20;

export const startPush: StartService = async (services) => {
  const { sql, documents, live, onShutdown } = services;
  await sql.run(`
    CREATE TABLE IF NOT EXISTS pushes (
      id bigserial PRIMARY KEY,
      device text NOT NULL,
      uid text NOT NULL,
      message json NOT NULL,
      -- The request that fetched it. It stays until the next one, because the answer may have been lost on the way.
      fetched text
    );
    CREATE INDEX IF NOT EXISTS pushes_of_device ON pushes (device, id);
  `);

  const open = new Map<string, Set<() => void>>();
  const tellTabs = (device: string) => {
    for (const tell of open.get(device) ?? []) tell();
  };
  onShutdown(await sql.listen('pushes', tellTabs, () => [...open.keys()].forEach(tellTabs)));

  live.addTopic(pushTopic, {
    async subscribe({ uid = '' }, device, to) {
      const tell = () => to.send(null);
      const tabs = open.get(String(device)) ?? new Set();
      open.set(String(device), tabs.add(tell));
      to.onEnd(() => {
        tabs.delete(tell);
        if (tabs.size === 0) open.delete(String(device));
      });
      const waiting = 'SELECT 1 FROM pushes WHERE device = $1 AND uid = $2 AND fetched IS NULL LIMIT 1';
      if ((await sql.query(waiting, [device, uid])).length > 0) tell();
    },

    async request({ uid = '' }, device, once) {
      await sql.query('DELETE FROM pushes WHERE device = $1 AND fetched <> $2', [device, once]);
      const fetched = await sql.query<{ id: string; message: PushMessage }>(
        `UPDATE pushes SET fetched = $3 WHERE device = $1 AND uid = $2 AND (fetched IS NULL OR fetched = $3)
         RETURNING id::text, message`,
        [device, uid, once],
      );
      return fetched.sort((a, b) => Number(a.id) - Number(b.id)).map(({ message }) => message);
    },
  });

  const pushTo = async (device: string, uid: string, message: PushMessage) => {
    await sql.query('INSERT INTO pushes (device, uid, message) VALUES ($1, $2, $3)', [
      device,
      uid,
      JSON.stringify(message),
    ]);
    await sql.query(
      'DELETE FROM pushes WHERE id IN (SELECT id FROM pushes WHERE device = $1 ORDER BY id DESC OFFSET $2)',
      [device, mostWaiting],
    );
    await sql.query("SELECT pg_notify('pushes', $1)", [device]);
  };

  return {
    push: {
      async send(uid, message) {
        if (services.isSeeding) return;
        const { user_pn_token, provider_pn_token } = (await documents.read(`users/${uid}`)) ?? {};
        // A device can have both apps.
        const newest = [user_pn_token, provider_pn_token].flatMap((tokens) => [tokens].flat().slice(-mostDevices));
        for (const device of new Set(newest))
          if (typeof device === 'string' && device.length <= 100) await pushTo(device, uid, message);
      },
    },
  };
};
