// The national sign-on: a separate site where people confirm their identity. It stores the identity in the database
// with a signature that only the app that started the sign-on knows.

import type { Context } from 'hono';
import { ServiceError } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { admit } from '../console/access.tsx';
import { headersOfPage } from '../drawnPages/headersOfPage.ts';
import { takeLanguage } from '../drawnPages/language.ts';
import { limitBody } from '../http.ts';
import type { StartService } from '../Services.ts';
import { newCitizen, newResident, signedNow } from './identities.ts';
import { drawChoice, drawEnd } from './pages.tsx';
import { listReturning } from './returning.ts';

const headers = headersOfPage("'none'");

const inTime = `begun > now() - interval '10 minutes'`;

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
    await sql.query(`DELETE FROM sign_ons WHERE NOT ${inTime}`);
    // The page's address stays in the browser's history, so it must not contain the signature.
    const [page, signature] = [newId(32), newId(48)];
    await sql.query('INSERT INTO sign_ons (page, signature) VALUES ($1, $2)', [page, signature]);
    return context.json({ url: `${address}/sign-on/${page}`, signature });
  });

  http.use('/sign-on/*', headers, takeLanguage, limitBody(1000));
  // Visitors of these pages can sign on as anybody, so on a public address only administrators may open them.
  const forAdministrators = admit(services);
  http.use('/sign-on/*', (context, next) => (settings.publicAddress ? forAdministrators(context, next) : next()));

  http.get('/sign-on/:page', async (context) => {
    const found = await sql.query(`SELECT page FROM sign_ons WHERE page = $1 AND ${inTime}`, [pageOf(context)]);
    return found.length ? drawChoice(context, await listReturning(documents)) : drawEnd(context, 'run-out');
  });

  http.post('/sign-on/:page', async (context) => {
    const { person } = await context.req.parseBody();
    const [begun] = await sql.query<{ signature: string }>(
      `DELETE FROM sign_ons WHERE page = $1 AND ${inTime} RETURNING signature`,
      [pageOf(context)],
    );
    if (!begun) return drawEnd(context, 'run-out');
    const identity = await identityOf(person);
    if (!identity) return drawEnd(context, 'cancelled');
    await documents.add('elm', { ...identity, signature: begun.signature });
    return drawEnd(context, 'signed-on');
  });

  async function identityOf(person: unknown): Promise<StoredMap | undefined> {
    if (person === 'new-citizen') return newCitizen();
    if (person === 'new-resident') return newResident();
    const known = (await listReturning(documents)).find(({ identity }) => identity.userid === person);
    if (!known) return undefined;
    const { used_by, ...identity } = known.identity;
    return { ...identity, ...signedNow() };
  }
};

const pageOf = (context: Context) => context.req.param('page');
