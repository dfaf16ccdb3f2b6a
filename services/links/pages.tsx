// What a browser shows behind a short link.

import type { Context } from 'hono';
import type { ReactNode } from 'react';
import type { NewLink } from '#wire/links.ts';
import { useTexts } from '../console/language.ts';
import { drawPage, PlainHead } from '../console/page.tsx';

/** Goes on to the app by itself. Messengers stay, and read the preview. */
export function drawAppLink(context: Context, app: string, link: NewLink) {
  return drawPage(context, <AppLink app={app} link={link} />);
}

export function drawPartnerApp(context: Context) {
  return drawPage(context, <PartnerApp />);
}

export function drawUnknownLink(context: Context) {
  context.status(404);
  return drawPage(context, <UnknownLink />);
}

function AppLink({ app, link: { text, preview = {} } }: { app: string; link: NewLink }) {
  const t = useTexts();
  const name = t('فورلن', 'Vorlen');
  const { title = name, description, imageUrl = '/icons/app-icon-512.png' } = preview;
  const [, query = ''] = text.split(/\?(.*)/s);
  const picture = URL.canParse(imageUrl, app) ? new URL(imageUrl, app) : undefined;
  return (
    <Door title={title}>
      <meta httpEquiv="refresh" content={`0;url=${app}/?${query}`} />
      <meta property="og:site_name" content={name} />
      <meta property="og:title" content={title} />
      {description && <meta property="og:description" content={description} />}
      {picture?.protocol.startsWith('http') && <meta property="og:image" content={picture.href} />}
    </Door>
  );
}

function PartnerApp() {
  const t = useTexts();
  return (
    <Door
      title={t('تطبيق الشركاء', 'Partner app')}
      text={t(
        'هنا ينضم مقدمو الخدمات إلى فورلن ويستقبلون طلباتهم.',
        'Here service providers join Vorlen and receive their orders.',
      )}
    />
  );
}

function UnknownLink() {
  const t = useTexts();
  return (
    <Door
      title={t('هذا الرابط غير معروف', 'This link is not known')}
      text={t('ربما لم يُنسخ كاملًا.', 'Perhaps it was not copied as a whole.')}
    />
  );
}

/** A card with a way into the app. */
function Door({ title, text, children }: { title: string; text?: string; children?: ReactNode }) {
  const t = useTexts();
  return (
    <>
      <PlainHead title={title}>
        {children}
        <link rel="stylesheet" href="/console/assets/console.css" />
      </PlainHead>
      <body className="door">
        <form action="/" className="card">
          <img src="/console/art/logo/logo.svg" alt="" />
          <h1>{title}</h1>
          {text && <p>{text}</p>}
          <button type="submit">{t('افتح فورلن', 'Open Vorlen')}</button>
        </form>
      </body>
    </>
  );
}
