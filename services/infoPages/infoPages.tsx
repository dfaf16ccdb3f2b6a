// The legal and help pages, without scripts. The app shows them in an iframe, but they also work on their own.

import { readFileSync } from 'node:fs';
import { renderToStaticMarkup } from 'react-dom/server';
import { ServiceError } from '#wire/documents.ts';
import type { StartService } from '../Services.ts';
import type { Language } from '../serverPages/language.ts';
import { colourVariables } from '../serverPages/serverPages.ts';
import { commonQuestions } from './commonQuestions.ts';
import type { InfoPage } from './InfoPage.ts';
import { privacyPolicy } from './privacyPolicy.ts';
import { termsConditions } from './termsConditions.ts';

export const infoPages: Record<string, InfoPage> = {
  terms_conditions: termsConditions,
  privacy_policy: privacyPolicy,
  common_questions: commonQuestions,
};

export const infoPagePath = (name: string, language: Language) => `/services/papers/${name}/${language}`;

const stylesheet = colourVariables + readFileSync(new URL('./infoPages.css', import.meta.url), 'utf8');

export const startInfoPages: StartService = async ({ http }) => {
  http.get('/services/papers/:name/:language', (context) => {
    const { name, language } = context.req.param();
    const page = Object.hasOwn(infoPages, name) ? infoPages[name] : undefined;
    if (!page || (language !== 'ar' && language !== 'en')) throw new ServiceError('missing', 'Page not found.');
    context.header('Content-Security-Policy', "default-src 'none'; style-src 'self' 'unsafe-inline'; font-src *");
    return context.html(`<!doctype html>${renderToStaticMarkup(<InfoPageView page={page} language={language} />)}`);
  });
};

function InfoPageView({ page, language }: { page: InfoPage; language: Language }) {
  const { title, lead, parts, isQuestions } = page;
  return (
    <html lang={language} dir={language === 'ar' ? 'rtl' : 'ltr'}>
      <head>
        <meta charSet="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>{title[language]}</title>
        <link rel="stylesheet" href="/services/pages/fonts/tajawal.css" />
        <style>{stylesheet}</style>
      </head>
      <body>
        <header>
          <h1>{title[language]}</h1>
          <p>{lead[language]}</p>
        </header>
        {parts.map((part) => {
          const text = part.text[language].split('\n\n').map((paragraph) => <p key={paragraph}>{paragraph}</p>);
          return isQuestions ? (
            <details key={part.title.en}>
              <summary>{part.title[language]}</summary>
              {text}
            </details>
          ) : (
            <section key={part.title.en}>
              <h2>{part.title[language]}</h2>
              {text}
            </section>
          );
        })}
        <footer>{language === 'ar' ? 'فورلن' : 'Vorlen'}</footer>
      </body>
    </html>
  );
}
