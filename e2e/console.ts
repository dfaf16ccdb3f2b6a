// What somebody does in the console while an app is open.

import type { Page } from '@playwright/test';
import type { SignIn } from '#wire/identity.ts';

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
 * Comes back to the page that was opened, signed in as this person. All browsers of the tests are one device, so that two
 * of them can be signed in to one account, unless they say otherwise. An account gets its pushes in one place, so a test
 * that waits for them takes a person whom no other test signs in.
 */
export async function signIn(page: Page, uid: string, device = 'test-browser'): Promise<void> {
  const answer = await page.request.post('/services/identity/sign-in', { data: { token: await newToken(page, uid) } });
  await page.evaluate(makeItTheirs, { uid, device, signIn: await answer.json() });
  const loaded = page.waitForEvent('load');
  await page.evaluate(() => location.replace(performance.getEntriesByType('navigation')[0]?.name ?? '/'));
  await loaded;
}

type Theirs = { uid: string; device: string; signIn: SignIn };

/** Runs in the page. */
async function makeItTheirs({ uid, device, signIn }: Theirs): Promise<void> {
  const signedIn = { ...signIn, renewAt: Date.now() + signIn.age * 900 };
  localStorage.setItem('signed_in', JSON.stringify(signedIn));
  localStorage.setItem('device_id', JSON.stringify(device));
  for (let isStored = false; !isStored; ) {
    const address = `/console/documents/users/${uid}`;
    const form = new DOMParser().parseFromString(await (await fetch(address)).text(), 'text/html');
    const [version, text] = ['version', 'text'].map((name) => new FormData(form.forms[0]).get(name) as string);
    const user = JSON.parse(text ?? '');
    const body = { version: version ?? '', text: JSON.stringify({ ...user, device_id: device }) };
    // Somebody else may have written meanwhile.
    isStored =
      user.device_id === device || (await fetch(address, { method: 'POST', body: new URLSearchParams(body) })).ok;
  }
}

/** The code that the latest SMS has brought to this number. */
export async function readSms(page: Pick<Page, 'request'>, number: string): Promise<string> {
  const box = await (await page.request.get('/console/sms')).text();
  const [, message = ''] = box.split(`${number}<`);
  return /<strong>(\d{4})</.exec(message)?.[1] ?? '';
}
