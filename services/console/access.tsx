// Access to the console. It needs the key, except on the machine itself as long as no public address is set.

import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { HttpBindings } from '@hono/node-server';
import type { Context, MiddlewareHandler } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import type { Services, StartService } from '../Services.ts';
import { CenteredCard } from '../serverPages/CenteredCard.tsx';
import { useTexts } from '../serverPages/language.ts';
import { renderPage } from '../serverPages/renderPage.tsx';
import type { Settings } from '../settings.ts';

const cookie = 'vorlen_console';

export const startConsoleKey: StartService = async ({ settings, sql }) => ({
  consoleKey: await sql.transaction(async ({ query }) => {
    // If several instances start at the same time, the first one creates the key for all.
    await query('SELECT pg_advisory_xact_lock(3)');
    return readKey(settings);
  }),
});

/** Opens the console with "?key=…", which sets a cookie and reloads the page without the key in its address. */
export function admit({ consoleKey: key, settings }: Services): MiddlewareHandler {
  const pass = createHmac('sha256', key).update(cookie).digest('hex');
  return async (context, next) => {
    const given = context.req.query('key')?.trim();
    if (given !== undefined && isSame(given, key)) {
      const secure = context.req.url.startsWith('https:');
      setCookie(context, cookie, pass, {
        path: '/',
        httpOnly: true,
        sameSite: 'Strict',
        secure,
        maxAge: 2592000,
      });
      return renderPage(context, <Opened page={context.req.path} />);
    }
    // Behind a proxy, all requests seem to come from this machine.
    const isTrusted = !settings.publicAddress && isAtThisMachine(context);
    if (!isTrusted && !isSame(getCookie(context, cookie) ?? '', pass)) {
      context.status(403);
      return renderPage(context, <AskForKey page={context.req.path} isWrong={given !== undefined} />);
    }
    if (context.req.method !== 'GET' && !isOwnPage(context))
      return context.text('Requests from other sites are not allowed.', 403);
    return next();
  };
}

/** Each of these headers shows that a proxy has forwarded the request. */
const forwarding = ['forwarded', 'via', 'x-forwarded-for', 'x-forwarded-host', 'x-forwarded-proto', 'x-real-ip'];

function isAtThisMachine(context: Context): boolean {
  const { headers, socket } = (context.env as HttpBindings).incoming;
  return (
    /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/.test(socket.remoteAddress ?? '') &&
    !forwarding.some((name) => name in headers) &&
    // Prevents DNS rebinding: other sites could point their own name at this machine and send requests from here.
    /^(localhost|127\.0\.0\.1|\[::1\])$/.test(new URL(context.req.url).hostname)
  );
}

function isOwnPage(context: Context): boolean {
  const site = context.req.header('sec-fetch-site');
  if (site) return site === 'same-origin';
  return context.req.header('origin')?.replace(/^https?:\/\//, '') === context.req.header('host');
}

/** Compares in constant time, so that the duration tells nothing about the secret. */
function isSame(given: string, secret: string): boolean {
  const digest = (text: string) => createHmac('sha256', 'of one length').update(text).digest();
  return timingSafeEqual(digest(given), digest(secret));
}

/** The key is created at the first start and stored in the data folder. */
async function readKey({ dataDir }: Settings): Promise<string> {
  const fresh = randomBytes(16).toString('hex');
  if (!dataDir) return fresh;
  const file = join(dataDir, 'console-key');
  const kept = await readFile(file, 'utf8').catch(() => '');
  if (kept.length === fresh.length) return kept;
  await writeFile(file, fresh, { mode: 0o600 });
  return fresh;
}

/**
 * Reloads the page with a meta refresh. After an HTTP redirect, browsers would not send the SameSite cookie if the link
 * was on another site.
 */
function Opened({ page }: { page: string }) {
  return (
    <head>
      <meta charSet="utf-8" />
      <meta httpEquiv="refresh" content={`0;url=${page}`} />
    </head>
  );
}

function AskForKey({ page, isWrong }: { page: string; isWrong: boolean }) {
  const t = useTexts();
  return (
    <CenteredCard title={t('لوحة فورلن', 'Vorlen console')} path={page} button={t('دخول', 'Sign in')}>
      <label>
        {t(
          'المفتاح الذي يظهر عند تشغيل الخدمات',
          'Console key. It is part of the address that is printed when the server starts.',
        )}
        <input name="key" type="password" autoComplete="current-password" required />
      </label>
      {isWrong && <p className="wrong">{t('هذا المفتاح غير صحيح.', 'This key is not correct.')}</p>}
    </CenteredCard>
  );
}
