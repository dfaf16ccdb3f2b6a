import { type BrowserContext, expect, type Page } from '@playwright/test';
import { sendForm, signIn } from './console.ts';
import { openAsReturningUser } from './openAsReturningUser.ts';
import { expectHome, tap, top } from './screen.ts';
import { test } from './test.ts';

async function openApp(context: BrowserContext, uid: string, device: string): Promise<Page> {
  const page = await context.newPage();
  await openAsReturningUser(page);
  await page.goto('/');
  await signIn(page, uid, device);
  await expectHome(page);
  return page;
}

test('an account is signed in on one device only, which gets its pushes; blocking it takes effect immediately, and so does unblocking', async ({
  browser,
}) => {
  // No other test signs in as this user.
  const uid = 'yousefalzahrani';
  const phone = await openApp(await browser.newContext(), uid, 'phone');
  const [tablet] = await Promise.all([
    openApp(await browser.newContext(), uid, 'tablet'),
    phone.getByRole('alert').filter({ hasText: 'تم تسجيل الدخول إلى حسابك من جهاز آخر' }).waitFor(),
  ]);
  await expect(top(phone).getByRole('button', { name: 'تخطي' })).toBeVisible();

  await sendForm(tablet, 'pushes', { uid, title: 'رسالة', route: '' });
  await expect(tablet.getByRole('alert').filter({ hasText: 'رسالة' })).toBeVisible();

  const decide = (choice: string) => sendForm(tablet, 'people', { path: `users/${uid}`, choice });
  await decide('block');
  await expect(top(tablet)).toContainText('تم إيقاف حسابك');
  await decide('unblock');
  await expectHome(tablet);
});

test('others see whether a user has the app open', async ({ context, request }) => {
  const page = await openApp(context, 'daralwaha', 'test-browser');
  const isOnline = async () => {
    const document = await (await request.get('/console/documents/users/daralwaha')).text();
    return /last_seen<\/dt><dd>(.*?)<\/dd>/.exec(document)?.[1]?.includes('now');
  };
  await expect.poll(isOnline).toBe(true);
  // The last request of a closing page must not be intercepted by the test, which would delay it.
  await page.unrouteAll();
  // Stay on the same site. Before it opens another one, the browser waits only half a second for a busy page, and the
  // request could be lost.
  await page.goto('/console');
  await expect.poll(isOnline).toBe(false);
});

test('signing in or out in one tab applies to all tabs, and closes pages that require an account', async ({
  context,
}) => {
  const openTab = async () => {
    const page = await context.newPage();
    await openAsReturningUser(page);
    await page.goto('/AccountScreen');
    await tap(page, 'تخطي');
    await expect(top(page)).toContainText('تسجيل الدخول');
    return page;
  };
  const other = await openTab();
  const page = await openTab();
  await signIn(page, 'hindalmutairi');
  await expect(top(other)).toContainText('هند المطيري');

  await tap(other, 'معلوماتي');
  await tap(other, 'تعديل معلوماتي');
  await tap(page, 'معلوماتي');
  await tap(page, 'تسجيل الخروج');
  await tap(page, 'نعم');
  await expect(top(other)).toContainText('تسجيل الدخول');
  await expect(top(other).getByRole('button', { name: 'حسابي', exact: true })).toBeDisabled();
});
