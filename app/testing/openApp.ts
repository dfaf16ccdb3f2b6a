// Opens further instances of the app for a test, for example on another device. Each has its own connection and user.
// The first instance consists of the objects that the modules in `app/platform` export.

import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { servicesForTests } from './services.ts';

/** Without a `uid`, the app's user is a guest. */
export async function openApp(uid?: string) {
  const services = await servicesForTests();
  const identity = new Identity(new Preferences());
  if (uid) await identity.signIn(await services.identity.createCustomToken(uid));
  const connection = new Connection(identity);
  return { identity, connection, documents: new Documents(connection) };
}
