// Access control for the console. Requests need the console key, unless they come from this machine and no public
// address is set.

import { createHash, createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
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

const cookieName = 'vorlen_console';

export const startConsoleKey: StartService = async ({ settings, sql }) => ({
  consoleKey: await sql.transaction(async ({ query }) => {
    // If several instances start at the same time, the first one creates the key for all.
    await query('SELECT pg_advisory_xact_lock(3)');
    return readOrCreateKey(settings);
  }),
});

/**
 * Protects pages for administrators. They open a page with "?key=…" once. This sets a cookie and reloads the page, so
 * that its address no longer contains the key.
 */
export function requireConsoleKey({ consoleKey: key, settings }: Services): MiddlewareHandler {
  const cookieValue = createHmac('sha256', key).update(cookieName).digest('hex');
  return async (context, next) => {
    const givenKey = context.req.query('key')?.trim();
    if (givenKey !== undefined && isSame(givenKey, key)) {
      const secure = context.req.url.startsWith('https:');
      setCookie(context, cookieName, cookieValue, {
        path: '/',
        httpOnly: true,
        sameSite: 'Strict',
        secure,
        maxAge: 2592000,
      });
      return renderPage(context, <ReloadWithoutKey path={context.req.path} />);
    }
    // With a public address, trust no local request, because a proxy may have forwarded it.
    const isTrusted = !settings.publicAddress && isLocalRequest(context);
    if (!isTrusted && !isSame(getCookie(context, cookieName) ?? '', cookieValue)) {
      context.status(403);
      return renderPage(context, <KeyForm path={context.req.path} isWrong={givenKey !== undefined} />);
    }
    if (context.req.method !== 'GET' && !isSameOrigin(context))
      return context.text('Requests from other sites are not allowed.', 403);
    return next();
  };
}

/** Each of these headers shows that a proxy has forwarded the request. */
const proxyHeaders = ['forwarded', 'via', 'x-forwarded-for', 'x-forwarded-host', 'x-forwarded-proto', 'x-real-ip'];

function isLocalRequest(context: Context): boolean {
  const { headers, socket } = (context.env as HttpBindings).incoming;
  return (
    /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/.test(socket.remoteAddress ?? '') &&
    !proxyHeaders.some((name) => name in headers) &&
    // Prevents DNS rebinding: a malicious site could make its domain point to this machine. Its pages, opened in a
    // browser on this machine, could then use the console without the key.
    /^(localhost|127\.0\.0\.1|\[::1\])$/.test(new URL(context.req.url).hostname)
  );
}

function isSameOrigin(context: Context): boolean {
  const fetchSite = context.req.header('sec-fetch-site');
  if (fetchSite) return fetchSite === 'same-origin';
  return context.req.header('origin')?.replace(/^https?:\/\//, '') === context.req.header('host');
}

/**
 * Compares in constant time, so that the duration tells nothing about the secret. This requires values of the same
 * length, so their hashes are compared.
 */
function isSame(given: string, secret: string): boolean {
  const digest = (text: string) => createHash('sha256').update(text).digest();
  return timingSafeEqual(digest(given), digest(secret));
}

/** The key is created at the first start and stored in the data folder. */
async function readOrCreateKey({ dataDir }: Settings): Promise<string> {
  const newKey = randomBytes(16).toString('hex');
  if (!dataDir) return newKey;
  const file = join(dataDir, 'console-key');
  const storedKey = await readFile(file, 'utf8').catch(() => '');
  if (storedKey.length === newKey.length) return storedKey;
  await writeFile(file, newKey, { mode: 0o600 });
  return newKey;
}

/**
 * Reloads the page with a meta refresh instead of an HTTP redirect. If the user has followed a link from another site,
 * the browser would not send the `SameSite` cookie after a redirect.
 */
function ReloadWithoutKey({ path }: { path: string }) {
  return (
    <head>
      <meta charSet="utf-8" />
      <meta httpEquiv="refresh" content={`0;url=${path}`} />
    </head>
  );
}

function KeyForm({ path, isWrong }: { path: string; isWrong: boolean }) {
  const t = useTexts();
  return (
    <CenteredCard title={t('لوحة فورلن', 'Vorlen console')} path={path} button={t('دخول', 'Sign in')}>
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
