// Runs the services for `crash.test.ts`, which kills this process and then starts a second one. In the first process,
// the trigger never finishes, so it has to run again in the second one.

import { readSettings } from '../settings.ts';
import { startServices } from '../start.ts';

const { identity, documents, address } = await startServices(readSettings());
const [, , which, uid] = process.argv as [string, string, 'first' | 'second', string];

documents.addTrigger({
  name: 'marks clients',
  path: 'users/{uid}/clients/{client}',
  run: async ({ documents }, { path }) => {
    if (which === 'first') await new Promise(() => {});
    await documents.write({ kind: 'update', path, data: { marked: true } });
  },
});

if (which === 'first') await documents.write({ kind: 'replace', path: `users/${uid}`, data: { uid } });
process.send?.({ address, token: await identity.createCustomToken(uid) });
