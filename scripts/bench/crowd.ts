// How long one person waits while 32 others ask for the dearest things that are allowed, beside one such question alone.

import { fileURLToPath } from 'node:url';
import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import type { Condition } from '#wire/documents.ts';
import { median, middle, ms, timeOf, withServices } from '../measuring.ts';

const others = 32;
const questionsOfEach = 8;

async function serve(): Promise<void> {
  const { address, identity, sql } = await startServices(readSettings());
  await sql.query(
    `INSERT INTO documents SELECT 'campaigns', 'campaign' || n, jsonb_build_object('advertiser_uid', 'user' || n,
       'pages', (SELECT jsonb_agg(md5((n * part)::text)) FROM generate_series(1, 500) AS part))
     FROM generate_series(1, 700) AS n`,
  );
  const tokens = Array.from({ length: others + 1 }, (_, n) => identity.createCustomToken(`user${n}`));
  process.send?.({ address, tokens: await Promise.all(tokens) });
}

async function openApp(token: string): Promise<Documents> {
  const identity = new Identity(new Preferences());
  await identity.signIn(token);
  return new Documents(new Connection(identity));
}

/** Reads all that there is, ten times, and finds nothing: so this process has no work with the answers. */
function askForMuch(app: Documents): Promise<unknown> {
  const where: Condition[] = Array.from({ length: 9 }, (_, n) => ({ key: 'pages', is: 'not-equal', value: n }));
  return app.query({ collection: 'campaigns', where: [...where, { key: 'pages', is: 'equal', value: 0 }] });
}

async function measure({ tokens }: { address: string; tokens: string[] }): Promise<void> {
  const [person, ...crowd] = (await Promise.all(tokens.map(openApp))) as [Documents, ...Documents[]];
  const looking = () => person.query({ collection: 'regions', limit: 1 });
  const own = await median(looking);
  const dear: number[] = [];
  for (let time = 0; time < 5; time++) dear.push(await timeOf(askForMuch(crowd[0] as Documents)));

  let asking = others;
  const asked = crowd.map(async (app) => {
    await Promise.all(Array.from({ length: questionsOfEach }, () => askForMuch(app)));
    asking--;
  });
  const reads: number[] = [];
  const queries: number[] = [];
  while (asking > 0) {
    reads.push(await timeOf(person.read('regions/none')));
    queries.push(await timeOf(looking()));
  }
  await Promise.all(asked);
  const most = ms(middle(dear) + own);
  console.info(`While ${others} others ask for the dearest things`);
  console.info(`  a read: ${ms(middle(reads))} (at most ${most}: one of their questions, and the same alone)`);
  console.info(`  a query: ${ms(middle(queries))} (at most ${most})`);
}

await (process.argv[2] === 'serve' ? serve() : withServices(fileURLToPath(import.meta.url), measure));
