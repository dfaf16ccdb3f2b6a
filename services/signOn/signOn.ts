// The national sign-on: a separate site where people confirm their identity. The result is stored in the database with
// a secret signature. Only the app that started the sign-on knows this signature, so only this app can read the result.

import type { Context } from 'hono';
import { ServiceError } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { requireConsoleKey } from '../console/access.tsx';
import { limitBody } from '../http.ts';
import type { StartService } from '../Services.ts';
import { languageSwitch } from '../serverPages/language.ts';
import { pageSecurityHeaders } from '../serverPages/pageSecurityHeaders.ts';
import { newCitizen, newResident, newSignOnFields } from './identities.ts';
import { renderPersonChoice, renderResult } from './pages.tsx';
import { listReturningPeople } from './returning.ts';

const headers = pageSecurityHeaders("'none'");

const isValidSql = `begun > now() - interval '10 minutes'`;

export const startSignOn: StartService = async (services) => {
  const { settings, sql, http, documents, switches, address } = services;
  await sql.run(`
    CREATE TABLE IF NOT EXISTS sign_ons (
      page text PRIMARY KEY,
      signature text NOT NULL,
      begun timestamptz NOT NULL DEFAULT now()
    )`);

  http.get('/get_elm_site', async (context) => {
    // The app may have been loaded from another origin.
    context.header('Access-Control-Allow-Origin', '*');
    context.header('Cache-Control', 'no-store');
    if (!(await switches.isOn('national-sign-on')))
      throw new ServiceError('failed', 'The national sign-on is switched off.');
    await sql.query(`DELETE FROM sign_ons WHERE NOT ${isValidSql}`);
    // The page's address stays in the browser's history, so it must not contain the signature.
    const [page, signature] = [newId(32), newId(48)];
    await sql.query('INSERT INTO sign_ons (page, signature) VALUES ($1, $2)', [page, signature]);
    return context.json({ url: `${address}/sign-on/${page}`, signature });
  });

  http.use('/sign-on/*', headers, languageSwitch, limitBody(1000));
  // Visitors of these pages can sign on as anybody, so on a public address only administrators may open them.
  const onlyAdministrators = requireConsoleKey(services);
  http.use('/sign-on/*', (context, next) => (settings.publicAddress ? onlyAdministrators(context, next) : next()));

  http.get('/sign-on/:page', async (context) => {
    const found = await sql.query(`SELECT page FROM sign_ons WHERE page = $1 AND ${isValidSql}`, [pageOf(context)]);
    return found.length
      ? renderPersonChoice(context, await listReturningPeople(documents))
      : renderResult(context, 'expired');
  });

  http.post('/sign-on/:page', async (context) => {
    const { person } = await context.req.parseBody();
    const [signOn] = await sql.query<{ signature: string }>(
      `DELETE FROM sign_ons WHERE page = $1 AND ${isValidSql} RETURNING signature`,
      [pageOf(context)],
    );
    if (!signOn) return renderResult(context, 'expired');
    const identity = await identityOf(person);
    if (!identity) return renderResult(context, 'cancelled');
    await documents.add('elm', { ...identity, signature: signOn.signature });
    return renderResult(context, 'signed-on');
  });

  async function identityOf(person: unknown): Promise<StoredMap | undefined> {
    if (person === 'new-citizen') return newCitizen();
    if (person === 'new-resident') return newResident();
    const known = (await listReturningPeople(documents)).find(({ identity }) => identity.userid === person);
    if (!known) return undefined;
    const { used_by, ...identity } = known.identity;
    return { ...identity, ...newSignOnFields() };
  }
};

const pageOf = (context: Context) => context.req.param('page');
