import type { Context } from 'hono';
import type { ReactNode } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { LanguageContext, languageOf } from './language.ts';

export function renderPage(
  context: Context,
  content: ReactNode,
  language = languageOf(context),
): Response | Promise<Response> {
  const page = (
    <LanguageContext value={language}>
      <html lang={language} dir={language === 'ar' ? 'rtl' : 'ltr'}>
        {content}
      </html>
    </LanguageContext>
  );
  return context.html(`<!doctype html>${renderToStaticMarkup(page)}`);
}

export function Head({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <head>
      <meta charSet="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>{title}</title>
      <link rel="icon" href="/services/pages/art/logo/logo.svg" />
      <link rel="stylesheet" href="/services/pages/fonts/tajawal.css" />
      <link rel="stylesheet" href="/services/pages/pages.css" />
      {children}
    </head>
  );
}
