// What somebody does in the console while an app is open.

import type { Page } from '@playwright/test';

/** Sends a form of one of its sections, and answers the page that comes. */
export async function sendForm(page: Page, section: string, form: Record<string, string>): Promise<string> {
  const headers = { 'sec-fetch-site': 'same-origin' };
  const answer = await page.request.post(`/console/${section}`, { form, headers });
  return answer.text();
}

/** Signs in as this person, once. */
export async function newToken(page: Page, uid: string): Promise<string> {
  return /id="token"[^>]* value="([^"]+)"/.exec(await sendForm(page, 'tokens', { uid }))?.[1] ?? '';
}

/**
 * On the sign-in page, with a token that the console gives out for this person. An account is at home on one device, so
 * a test that waits for pushes takes a person whom no other test signs in.
 */
export async function signIn(page: Page, uid: string): Promise<void> {
  await page.getByRole('textbox').fill(await newToken(page, uid));
  await page.getByRole('button', { name: 'تسجيل الدخول' }).click();
}
