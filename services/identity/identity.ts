// Sign-in. Users sign in with a custom token, which works only one time. In return they get a signed token, which
// identifies them in each request. It is valid for an hour and can be renewed.

import { createHash, randomBytes } from 'node:crypto';
import type { Context } from 'hono';
import { sign, verify } from 'hono/jwt';
import { JwtTokenExpired } from 'hono/utils/jwt/types';
import { ServiceError } from '#wire/documents.ts';
import type { Renewed, SignIn } from '#wire/identity.ts';
import { limitBody } from '../http.ts';
import type { StartService } from '../Services.ts';
import type { Sql } from '../sql/sql.ts';

const tokenLifetimeSeconds = 3600;

export const startIdentity: StartService = async ({ sql, http, runHourly }) => {
  await sql.run(`
    CREATE TABLE IF NOT EXISTS identity_secret (
      id boolean PRIMARY KEY DEFAULT true CHECK (id),
      secret text NOT NULL
    );
    CREATE TABLE IF NOT EXISTS identity_custom_tokens (
      hash text PRIMARY KEY,
      uid text NOT NULL,
      made timestamptz NOT NULL DEFAULT now()
    );
    CREATE TABLE IF NOT EXISTS identity_sign_ins (
      hash text PRIMARY KEY,
      uid text NOT NULL,
      used timestamptz NOT NULL DEFAULT now()
    );
  `);
  runHourly('Deleting old sign-ins', async () => {
    await sql.query("DELETE FROM identity_custom_tokens WHERE made < now() - interval '5 minutes'");
    await sql.query("DELETE FROM identity_sign_ins WHERE used < now() - interval '1 year'");
  });
  const secret = await readSecret(sql);
  const tokenFor = async (uid: string): Promise<Renewed> => {
    const exp = Math.floor(Date.now() / 1000) + tokenLifetimeSeconds;
    return { token: await sign({ sub: uid, exp }, secret, 'HS256'), age: tokenLifetimeSeconds };
  };

  http.use('/services/identity/*', limitBody(10_000));

  http.post('/services/identity/sign-in', async (context) => {
    const [found] = await sql.query<{ uid: string }>(
      `DELETE FROM identity_custom_tokens WHERE hash = $1 AND made > now() - interval '5 minutes' RETURNING uid`,
      [hash(await readText(context, 'token'))],
    );
    if (!found) throw new ServiceError('signed-out', 'This sign-in token has already been used or has expired.');
    const renewal = randomToken();
    await sql.query('INSERT INTO identity_sign_ins (hash, uid) VALUES ($1, $2)', [hash(renewal), found.uid]);
    return context.json({ uid: found.uid, renewal, ...(await tokenFor(found.uid)) } satisfies SignIn);
  });

  http.post('/services/identity/renew', async (context) => {
    const [found] = await sql.query<{ uid: string }>(
      `UPDATE identity_sign_ins SET used = now() WHERE hash = $1 AND used > now() - interval '1 year' RETURNING uid`,
      [hash(await readText(context, 'renewal'))],
    );
    if (!found) throw new ServiceError('signed-out', 'You have been signed out.');
    return context.json(await tokenFor(found.uid));
  });

  http.post('/services/identity/sign-out', async (context) => {
    await sql.query('DELETE FROM identity_sign_ins WHERE hash = $1', [hash(await readText(context, 'renewal'))]);
    return context.body(null, 204);
  });

  return {
    identity: {
      async createCustomToken(uid) {
        const token = randomToken();
        await sql.query('INSERT INTO identity_custom_tokens (hash, uid) VALUES ($1, $2)', [hash(token), uid]);
        return token;
      },
      async callerOf(token) {
        if (!token) return { uid: undefined };
        try {
          return { uid: (await verify(token, secret, 'HS256')).sub as string };
        } catch (error) {
          const reason = error instanceof JwtTokenExpired ? 'has expired' : 'is not valid';
          throw new ServiceError('signed-out', `The sign-in token ${reason}.`);
        }
      },
    },
  };
};

/** Returns the token of a request, for `callerOf`. */
export function tokenOf(context: Context): string | undefined {
  return context.req.header('authorization')?.replace(/^Bearer /, '');
}

/**
 * Returns the secret that signs the tokens. It is created at the first start and kept in the database, so that all
 * instances accept each other's tokens.
 */
async function readSecret(sql: Sql): Promise<string> {
  await sql.query('INSERT INTO identity_secret (secret) VALUES ($1) ON CONFLICT DO NOTHING', [randomToken()]);
  const [row] = (await sql.query('SELECT secret FROM identity_secret')) as [{ secret: string }];
  return row.secret;
}

const randomToken = () => randomBytes(32).toString('base64url');

/** Tokens that give access to an account are only stored as hashes. */
const hash = (text: string) => createHash('sha256').update(text).digest('base64url');

async function readText(context: Context, key: string): Promise<string> {
  const text = Object(await context.req.json().catch(() => undefined))[key];
  if (typeof text !== 'string') throw new ServiceError('invalid', `The text "${key}" is missing.`);
  return text;
}
