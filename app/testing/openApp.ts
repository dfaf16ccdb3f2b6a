// More open apps beside the one that the modules of app/platform make up: each with a connection of its own.

import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { servicesForTests } from './services.ts';

/** Without a person it is a guest's. */
export async function openApp(uid?: string) {
  const services = await servicesForTests();
  const identity = new Identity(new Preferences());
  if (uid) await identity.signIn(await services.identity.createCustomToken(uid));
  const connection = new Connection(identity);
  return { identity, connection, documents: new Documents(connection) };
}
