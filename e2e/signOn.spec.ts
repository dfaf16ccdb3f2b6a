import { expect, test } from '@playwright/test';
import { sendForm, signIn } from './console.ts';
import { tap, top } from './screen.ts';

test('somebody proves who they are on another page, and a sign-on that is switched off is said to have failed', async ({
  page,
}) => {
  const turn = (turn: string) => sendForm(page, 'switches', { service: 'national-sign-on', turn });
  const stored = async () => (await page.request.get('/console/documents/users/salmanalanazi')).text();
  async function begin() {
    await tap(page, 'توثيق الحساب');
    const opened = page.waitForEvent('popup');
    await tap(page, 'توثيق');
    return opened;
  }
  await page.addInitScript(() => localStorage.setItem('is_first_time_tutotial', 'true'));
  await page.goto('/AccountScreen');
  await signIn(page, 'salmanalanazi');

  await turn('off');
  await begin();
  await expect(page.getByRole('alert')).toContainText('تعذر توثيق الحساب');
  await turn('on');

  const site = await begin();
  await site.getByRole('button', { name: 'مواطن جديد' }).click();
  await expect.poll(() => site.isClosed()).toBe(true);
  // The app looks every five seconds, and at once when a phone shows it again.
  await expect(page.getByRole('alert')).toContainText('حسابك موثق', { timeout: 15_000 });
  // The number that he came with was 1000000007.
  expect(await stored()).toMatch(/1[1-9]\d{8}/);
  await expect(top(page).getByRole('heading')).toHaveText('حسابي');
});
