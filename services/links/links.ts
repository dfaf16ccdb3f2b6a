// Short links to pages of the app. Browsers are redirected to the app, and messengers show a preview of the page. Links
// to the separate app for providers open a page about that app.

import { createHash } from 'node:crypto';
import { secureHeaders } from 'hono/secure-headers';
import { ServiceError } from '#wire/documents.ts';
import type { NewLink } from '#wire/links.ts';
import { limitBody } from '../http.ts';
import type { StartService } from '../Services.ts';
import { renderAppLink, renderPartnerApp, renderUnknownLink } from './pages.tsx';

const headers = secureHeaders({
  contentSecurityPolicy: { defaultSrc: ["'self'"], imgSrc: ["'self'", 'http:', 'https:'] },
  strictTransportSecurity: false,
});

export const startLinks: StartService = async ({ sql, http, config, address }) => {
  await sql.run('CREATE TABLE IF NOT EXISTS links (code text PRIMARY KEY, link json NOT NULL)');

  const find = async (code: string) => {
    const [found] = await sql.query<{ link: NewLink }>('SELECT link FROM links WHERE code = $1', [code]);
    return found?.link;
  };

  http.post('/services/links', limitBody(20_000), async (context) => {
    const link = readLink(await context.req.json().catch(() => undefined));
    const text = JSON.stringify(link);
    const code = codeOf(text);
    await sql.query('INSERT INTO links (code, link) VALUES ($1, $2) ON CONFLICT DO NOTHING', [code, text]);
    return context.json(`${await config.get(`${link.application}_link_prefix`)}/${code}`);
  });

  // The app uses this route to open its own links without loading a new page.
  http.get('/services/links/:code', async (context) => {
    const link = await find(context.req.param('code'));
    if (link?.application !== 'user') throw new ServiceError('missing', 'Link not found.');
    return context.json(link.text);
  });

  http.get('/l/:code', headers, async (context) => {
    const link = await find(context.req.param('code'));
    return link?.application === 'user' ? renderAppLink(context, address, link) : renderUnknownLink(context);
  });

  http.get('/p/:code', headers, async (context) => {
    const link = await find(context.req.param('code'));
    return link?.application === 'provider' ? renderPartnerApp(context) : renderUnknownLink(context);
  });
};

const truncate = (text: unknown, length: number) => (typeof text === 'string' ? text.slice(0, length) : undefined);

function readLink(body: unknown): NewLink {
  const { application, text, preview } = Object(body);
  if (application !== 'user' && application !== 'provider')
    throw new ServiceError('invalid', 'The application of a link must be "user" or "provider".');
  if (typeof text !== 'string' || text.length > 500)
    throw new ServiceError('invalid', 'The text of the link is missing.');
  const { title, description, imageUrl } = Object(preview);
  return {
    application,
    text,
    preview: {
      title: truncate(title, 200),
      description: truncate(description, 500),
      imageUrl: truncate(imageUrl, 1000),
    },
  };
}

/** Derived from the content, so the same link always gets the same code. */
function codeOf(link: string): string {
  return createHash('sha256').update(link).digest('base64url').replace(/[-_]/g, '').slice(0, 10);
}
