import { expect, test } from '@playwright/test';
import { sendForm, signIn } from './console.ts';
import { knowTheApp } from './knowTheApp.ts';
import { tap, top } from './screen.ts';

test('somebody proves who they are on another page, and a sign-on that is switched off is said to have failed', async ({
  page,
}) => {
  const turn = (turn: string) => sendForm(page, 'switches', { service: 'national-sign-on', turn });
  async function begin() {
    const opened = page.waitForEvent('popup');
    await tap(page, /حسابك غير موثق/);
    return opened;
  }
  await knowTheApp(page);
  await page.goto('/AccountScreen');
  await signIn(page, 'hindalmutairi');
  await tap(page, 'معلوماتي');

  await turn('off');
  await begin();
  await expect(page.getByRole('alert')).toContainText('تعذر توثيق الحساب');
  await turn('on');

  const site = await begin();
  await site.getByRole('button', { name: 'مواطن جديد' }).click();
  await expect.poll(() => site.isClosed()).toBe(true);
  // The app looks every five seconds, and at once when a phone shows it again.
  await expect(top(page).getByText('حسابك موثق عبر نفاذ')).toBeVisible();
  await page.goBack();
  await expect(top(page).getByRole('img', { name: 'حساب موثق' })).toBeVisible();
});
