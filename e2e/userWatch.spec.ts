import { type BrowserContext, expect, type Page } from '@playwright/test';
import { sendForm, signIn } from './console.ts';
import { knowTheApp } from './knowTheApp.ts';
import { expectHome, tap, top } from './screen.ts';
import { test } from './test.ts';

async function openApp(context: BrowserContext, uid: string, device: string): Promise<Page> {
  const page = await context.newPage();
  await knowTheApp(page);
  await page.goto('/');
  await signIn(page, uid, device);
  await expectHome(page);
  return page;
}

test('an account is at home on one device, which gets its pushes, until it is blocked, and again afterwards', async ({
  browser,
}) => {
  // Nobody else signs in as this person.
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

test('others see when somebody has the app open, and when they have closed it', async ({ context, request }) => {
  const page = await openApp(context, 'daralwaha', 'test-browser');
  const isThere = async () => {
    const document = await (await request.get('/console/documents/users/daralwaha')).text();
    return /last_seen<\/dt><dd>(.*?)<\/dd>/.exec(document)?.[1]?.includes('now');
  };
  await expect.poll(isThere).toBe(true);
  // The last word of a page that closes must not wait for the test to let it through.
  await page.unrouteAll();
  // To another site, the browser would leave a page that is still busy after half a second, unheard.
  await page.goto('/console');
  await expect.poll(isThere).toBe(false);
});

test('who signs in or out in one tab does so in all of them, and pages that need an account close', async ({
  context,
}) => {
  const openTab = async () => {
    const page = await context.newPage();
    await knowTheApp(page);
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
