// Running services for tests of the app's logic: one set for each test worker, which its files share. So each file
// brings its own people.

import { WebSocket } from 'ws';
import { isFirst, stack } from '#core/navigation/navigation.ts';
import { notices } from '#core/widgets/notices/notices.ts';
import { setServicesAddress } from '#platform/address.ts';
import { identity } from '#platform/identity.ts';
import { readSettings } from '#services/settings.ts';
import { type RunningServices, startServices } from '#services/start.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';

let running: Promise<RunningServices> | undefined;

/** Starts them when it is first called, in memory or on the server that DATABASE_URL names. */
export function servicesForTests(): Promise<RunningServices> {
  running ??= start();
  return running;
}

async function start(): Promise<RunningServices> {
  const { DATABASE_URL } = process.env;
  const services = await startServices({
    ...readSettings({ PORT: '0', DATABASE_URL, SEEDS: 'off' }),
    dataDir: undefined,
  });
  setServicesAddress(services.address);
  // Node.js has none of its own before version 22.
  globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;
  return services;
}

// A busy machine takes its time, and no limit watches the import of a file as it does the first test.
await servicesForTests();

/** An id that no other test uses, readable in a failure. */
export function newPerson(name = 'person'): string {
  return name + newId(12);
}

/**
 * From here on the app speaks for this person. Their document is stored first when it is handed in. What somebody else has
 * left open is gone, since nobody sends that for them.
 */
export async function signInAs(uid: string, userDocument?: StoredMap): Promise<void> {
  const services = await servicesForTests();
  if (userDocument) await services.documents.write({ kind: 'replace', path: `users/${uid}`, data: userDocument });
  stack.closeAll(stack.above(isFirst));
  notices.shown = [];
  await identity.signIn(await services.identity.createCustomToken(uid));
}
