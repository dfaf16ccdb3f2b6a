// Actions in the console (the administration site), for tests that have the app open at the same time.

import type { Page } from '@playwright/test';
import type { SignIn } from '#wire/identity.ts';

/** Submits a form in a section of the console, and returns the resulting page. */
export async function sendForm(page: Page, section: string, form: Record<string, string>): Promise<string> {
  const headers = { 'sec-fetch-site': 'same-origin' };
  const answer = await page.request.post(`/console/${section}`, { form, headers });
  return answer.text();
}

/** Returns a custom token for this user, which can be used once. */
export async function newToken(page: Page, uid: string): Promise<string> {
  return /id="token"[^>]* value="([^"]+)"/.exec(await sendForm(page, 'tokens', { uid }))?.[1] ?? '';
}

/**
 * Signs in as this user and reopens the page. By default all test browsers have the same device id, so several of them
 * can be signed in to one account. Each push reaches only one of them, so a test that waits for pushes needs a user
 * whom no other test signs in.
 */
export async function signIn(page: Page, uid: string, device = 'test-browser'): Promise<void> {
  const answer = await page.request.post('/services/identity/sign-in', { data: { token: await newToken(page, uid) } });
  await page.evaluate(storeSignIn, { uid, device, signIn: await answer.json() });
  const loaded = page.waitForEvent('load');
  await page.evaluate(() => location.replace(performance.getEntriesByType('navigation')[0]?.name ?? '/'));
  await loaded;
}

type StoredSignIn = { uid: string; device: string; signIn: SignIn };

/** Runs in the page, so it can only use its arguments. */
async function storeSignIn({ uid, device, signIn }: StoredSignIn): Promise<void> {
  const signedIn = { ...signIn, renewAt: Date.now() + signIn.age * 900 };
  localStorage.setItem('signed_in', JSON.stringify(signedIn));
  localStorage.setItem('device_id', JSON.stringify(device));
  let isStored = false;
  while (!isStored) {
    const address = `/console/documents/users/${uid}`;
    const form = new DOMParser().parseFromString(await (await fetch(address)).text(), 'text/html');
    const [version, text] = ['version', 'text'].map((name) => new FormData(form.forms[0]).get(name) as string);
    const user = JSON.parse(text ?? '');
    const body = { version: version ?? '', text: JSON.stringify({ ...user, device_id: device }) };
    // Another write may have changed the document in the meantime, so try again.
    isStored =
      user.device_id === device || (await fetch(address, { method: 'POST', body: new URLSearchParams(body) })).ok;
  }
}

/** Returns the code from the latest SMS to this number. */
export async function readSms(page: Pick<Page, 'request'>, number: string): Promise<string> {
  const box = await (await page.request.get('/console/sms')).text();
  const [, message = ''] = box.split(`${number}<`);
  return /<strong>(\d{4})</.exec(message)?.[1] ?? '';
}
