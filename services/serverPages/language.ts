// The two languages of the pages that the services render. Both texts are written in place: t('الملفات', 'Files').

import type { Context, MiddlewareHandler } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import { createContext, useContext } from 'react';

export type Language = 'ar' | 'en';
export type Text = Record<Language, string>;

export const LanguageContext = createContext<Language>('ar');

export function useTexts(): <T extends string>(ar: T, en: T) => T {
  const language = useContext(LanguageContext);
  return (ar, en) => (language === 'ar' ? ar : en);
}

const cookieName = 'vorlen_console_language';

/** Returns the language that the user has chosen, or else the one that their browser asks for. */
export function languageOf(context: Context): Language {
  const wanted = getCookie(context, cookieName) ?? context.req.header('accept-language') ?? '';
  return wanted.startsWith('en') ? 'en' : 'ar';
}

/** Handles "?language=en": stores the language in a cookie and redirects to the same page without the parameter. */
export const languageSwitch: MiddlewareHandler = async (context, next) => {
  const chosen = context.req.query('language');
  if (!chosen) return next();
  setCookie(context, cookieName, chosen, { path: '/', sameSite: 'Lax', maxAge: 365 * 24 * 3600 });
  return context.redirect(context.req.path);
};
