// Makes a page of the console out of its content.

import { faBars } from '@fortawesome/free-solid-svg-icons/faBars';
import type { Context } from 'hono';
import type { ReactNode } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { ChosenLanguage, languageOf, useTexts } from './language.ts';
import { Icon } from './parts.tsx';
import type { Section } from './Section.ts';

export function drawPage(
  context: Context,
  content: ReactNode,
  language = languageOf(context),
): Response | Promise<Response> {
  const page = (
    <ChosenLanguage value={language}>
      <html lang={language} dir={language === 'ar' ? 'rtl' : 'ltr'}>
        {content}
      </html>
    </ChosenLanguage>
  );
  return context.html(`<!doctype html>${renderToStaticMarkup(page)}`);
}

export function Head({ title }: { title?: string }) {
  const t = useTexts();
  const name = t('لوحة فورلن', 'Vorlen console');
  return (
    <PlainHead title={title ? `${title} · ${name}` : name}>
      <link rel="stylesheet" href="/console/assets/console.css" />
      <script src="/console/assets/console.js" defer />
    </PlainHead>
  );
}

/** For pages with a look of their own. */
export function PlainHead({ title, children }: { title: string; children: ReactNode }) {
  return (
    <head>
      <meta charSet="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>{title}</title>
      <link rel="icon" href="/console/art/logo/logo.svg" />
      <link rel="stylesheet" href="/console/fonts/tajawal.css" />
      {children}
    </head>
  );
}

type FrameProps = { sections: Section[]; current?: Section; isDone: boolean; children: ReactNode };

/** What stands around the pages of all sections. */
export function Frame({ sections, current, isDone, children }: FrameProps) {
  const t = useTexts();
  return (
    <>
      <Head title={current && t(current.title.ar, current.title.en)} />
      <body className="framed">
        <header className="bar">
          <a className="brand" href="/console">
            {t('لوحة فورلن', 'Vorlen console')}
          </a>
          <button type="button" popoverTarget="menu" aria-label={t('القائمة', 'Menu')}>
            <Icon of={faBars} />
          </button>
        </header>
        <nav id="menu" className="menu" popover="auto">
          {sections.map((section) => (
            <a
              key={section.name}
              href={`/console/${section.name}`}
              aria-current={section === current ? 'page' : undefined}
            >
              <Icon of={section.icon} />
              {t(section.title.ar, section.title.en)}
            </a>
          ))}
          <a className="language" href={t('?language=en', '?language=ar')} lang={t('en', 'ar')}>
            {t('English', 'العربية')}
          </a>
        </nav>
        <main>
          {isDone && <p className="done">{t('تم.', 'Done.')}</p>}
          {children}
        </main>
      </body>
    </>
  );
}
