// Running services for tests of the app's logic. Each test worker has one set, which is shared by all its test files,
// so each file has to create its own users.

import { WebSocket } from 'ws';
import { isBottomScreen, stack } from '#core/navigation/navigation.ts';
import { notices } from '#core/widgets/notices/notices.ts';
import { setServicesAddress } from '#platform/address.ts';
import { identity } from '#platform/identity.ts';
import { readSettings } from '#services/settings.ts';
import { type RunningServices, startServices } from '#services/start.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';

let runningServices: Promise<RunningServices> | undefined;

/** Starts the services on the first call, either in memory or on the database server given by DATABASE_URL. */
export function servicesForTests(): Promise<RunningServices> {
  runningServices ??= start();
  return runningServices;
}

async function start(): Promise<RunningServices> {
  const { DATABASE_URL } = process.env;
  const services = await startServices({
    ...readSettings({ PORT: '0', DATABASE_URL, SEEDS: 'off' }),
    dataDir: undefined,
  });
  setServicesAddress(services.address);
  // Node.js has no built-in WebSocket before version 22.
  globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;
  return services;
}

// Start the services during the import, because the first test could time out while they start on a busy machine.
await servicesForTests();

/** Returns a user id that no other test uses and that is readable in a failure report. */
export function uniqueId(name = 'person'): string {
  return name + newId(12);
}

/**
 * Signs the app in as this user, after storing their document if there is one. Screens and notices that an earlier test
 * has left open are closed.
 */
export async function signInAs(uid: string, userDocument?: StoredMap): Promise<void> {
  const services = await servicesForTests();
  if (userDocument) await services.documents.write({ kind: 'replace', path: `users/${uid}`, data: userDocument });
  stack.closeAll(stack.entriesAbove(isBottomScreen));
  notices.visibleNotices = [];
  await identity.signIn(await services.identity.createCustomToken(uid));
}
