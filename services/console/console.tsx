// The console: a website for administrators. It also shows the SMS messages that users would receive, and can make
// offers on behalf of service providers.

import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { etag } from 'hono/etag';
import { secureHeaders } from 'hono/secure-headers';
import { ServiceError } from '#wire/documents.ts';
import { logFailure } from '../logFailure.ts';
import type { StartService } from '../Services.ts';
import { languageSwitch, useTexts } from '../serverPages/language.ts';
import { renderPage } from '../serverPages/renderPage.tsx';
import { requireConsoleKey } from './access.tsx';
import { EmptyState } from './components.tsx';
import { Layout } from './Layout.tsx';
import { sections } from './sections.ts';

const securityHeaders = secureHeaders({
  contentSecurityPolicy: {
    defaultSrc: ["'self'"],
    imgSrc: ["'self'", 'data:', 'http:', 'https:'],
    frameAncestors: ["'none'"],
    formAction: ["'self'"],
    baseUri: ["'none'"],
  },
  referrerPolicy: 'same-origin',
  strictTransportSecurity: false,
});

const consoleFolder = dirname(fileURLToPath(import.meta.url));
const serveAssets = serveStatic({ root: consoleFolder, rewriteRequestPath: (path) => path.replace('/console', '') });

export const startConsole: StartService = async (services) => {
  const pages = new Hono();

  pages.use(securityHeaders);
  pages.get('/assets/*', etag(), serveAssets);
  pages.use(languageSwitch, requireConsoleKey(services));
  pages.use(async (context, next) => {
    context.header('Cache-Control', 'no-store');
    const current = sections.find(({ name }) => context.req.path.split('/')[2] === name);
    context.setRenderer((content) =>
      renderPage(
        context,
        <Layout
          sections={sections}
          current={current}
          isDone={context.req.method === 'GET' && context.req.query('done') !== undefined}
        >
          {content}
        </Layout>,
      ),
    );
    await next();
  });

  pages.get('/', (context) => context.redirect(`/console/${sections[0]?.name}`));
  for (const section of sections) pages.route(`/${section.name}`, section.createPages(services));
  pages.all('*', (context) => {
    context.status(404);
    return context.render(<NotFound />);
  });
  pages.onError((error, context) => {
    if (!(error instanceof ServiceError)) logFailure(`${context.req.method} ${context.req.path}`, error);
    context.status(500);
    return context.render(<ErrorMessage reason={error instanceof ServiceError ? error.message : undefined} />);
  });

  services.http.route('/console', pages);
  return { consoleAddress: `${services.address}/console?key=${services.consoleKey}` };
};

function NotFound() {
  const t = useTexts();
  return <EmptyState>{t('لا يوجد شيء هنا.', 'This page does not exist.')}</EmptyState>;
}

function ErrorMessage({ reason }: { reason: string | undefined }) {
  const t = useTexts();
  return (
    <p className="wrong" dir="auto">
      {reason ?? t('تعذّر تنفيذ ذلك. التفاصيل في سجل الخدمات.', 'Something went wrong. See the server log for details.')}
    </p>
  );
}
