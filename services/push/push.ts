// Sends push messages to a user's devices. Each device has a token, which the app stores in the user's document. A
// message waits until the user has the app open on the device.

import { type PushMessage, pushTopic } from '#wire/push.ts';
import type { StartService } from '../Services.ts';

/** Maximum number of waiting messages per device, in case the device never fetches them. */
const maxWaiting = 50;

/**
 * Maximum number of a user's devices that receive a message, for each of the two apps. Only the newest tokens are used,
 * which are the last ones in the user's document.
 */
const maxDevices = 20;

export const startPush: StartService = async (services) => {
  const { sql, documents, live, onShutdown } = services;
  await sql.run(`
    CREATE TABLE IF NOT EXISTS pushes (
      id bigserial PRIMARY KEY,
      device text NOT NULL,
      uid text NOT NULL,
      message json NOT NULL,
      -- Id of the request that fetched the message. The message is only deleted with the device's next request: if the
      -- answer was lost, the app repeats the same request and gets it again.
      fetched text
    );
    CREATE INDEX IF NOT EXISTS pushes_of_device ON pushes (device, id);
  `);

  const tabsByDevice = new Map<string, Set<() => void>>();
  const notifyTabs = (device: string) => {
    for (const notify of tabsByDevice.get(device) ?? []) notify();
  };
  onShutdown(await sql.listen('pushes', notifyTabs, () => [...tabsByDevice.keys()].forEach(notifyTabs)));

  live.addTopic(pushTopic, {
    async subscribe({ uid = '' }, device, subscriber) {
      const notifyTab = () => subscriber.send(null);
      const tabs = tabsByDevice.get(String(device)) ?? new Set();
      tabsByDevice.set(String(device), tabs.add(notifyTab));
      subscriber.onEnd(() => {
        tabs.delete(notifyTab);
        if (tabs.size === 0) tabsByDevice.delete(String(device));
      });
      const hasWaitingSql = 'SELECT 1 FROM pushes WHERE device = $1 AND uid = $2 AND fetched IS NULL LIMIT 1';
      if ((await sql.query(hasWaitingSql, [device, uid])).length > 0) notifyTab();
    },

    async request({ uid = '' }, device, requestId) {
      await sql.query('DELETE FROM pushes WHERE device = $1 AND fetched <> $2', [device, requestId]);
      const fetched = await sql.query<{ id: string; message: PushMessage }>(
        `UPDATE pushes SET fetched = $3 WHERE device = $1 AND uid = $2 AND (fetched IS NULL OR fetched = $3)
         RETURNING id::text, message`,
        [device, uid, requestId],
      );
      return fetched.sort((a, b) => Number(a.id) - Number(b.id)).map(({ message }) => message);
    },
  });

  const queueMessage = async (device: string, uid: string, message: PushMessage) => {
    await sql.query('INSERT INTO pushes (device, uid, message) VALUES ($1, $2, $3)', [
      device,
      uid,
      JSON.stringify(message),
    ]);
    await sql.query(
      'DELETE FROM pushes WHERE id IN (SELECT id FROM pushes WHERE device = $1 ORDER BY id DESC OFFSET $2)',
      [device, maxWaiting],
    );
    await sql.query("SELECT pg_notify('pushes', $1)", [device]);
  };

  return {
    push: {
      async send(uid, message) {
        if (services.isSeeding) return;
        const { user_pn_token, provider_pn_token } = (await documents.read(`users/${uid}`)) ?? {};
        // A device can have both apps, the one for users and the one for providers, but gets each message only once.
        const newestTokens = [user_pn_token, provider_pn_token].flatMap((tokens) => [tokens].flat().slice(-maxDevices));
        for (const device of new Set(newestTokens))
          if (typeof device === 'string' && device.length <= 100) await queueMessage(device, uid, message);
      },
    },
  };
};
