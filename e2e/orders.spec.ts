import { expect as expectSoon, type Page, test } from '@playwright/test';
import { signIn } from './console.ts';
import { knowTheApp } from './knowTheApp.ts';
import { expectScreen, tap, top } from './screen.ts';

test.describe.configure({ timeout: 120_000 });
const expect = expectSoon.configure({ timeout: 20_000 });

const prices = (page: Page) => top(page).getByText(/^[\d,]+ ريال$/);

test('somebody accepts the cheapest offer, and is in a chat with its provider', async ({ page }) => {
  await knowTheApp(page);
  await page.goto('/OrderScreen');
  await signIn(page, 'mohammedalqahtani');
  await tap(page, 'الترميم والتشطيب');
  await expect(prices(page)).toHaveText('4,600 ريال');

  await tap(page, 'مشاهدة العروض الأخرى');
  await expect(prices(page)).toHaveCount(3);
  await tap(page, 'ترتيب العروض المتاحة حسب');
  await tap(page, 'الأقل سعرًا');
  await tap(page, 'تطبيق');
  await expect(prices(page)).toHaveText(['3,900 ريال', '4,200 ريال', '4,600 ريال']);

  await top(page).getByRole('button', { name: 'قبول العرض' }).first().click();
  await tap(page, 'موافق');
  await expectScreen(page, 'يوسف الزهراني');
  expect(page.url()).toContain('/messages_screen');
  await page.goBack();
  await expectScreen(page, 'طلباتي');
  await tap(page, 'الترميم والتشطيب');
  await expect(top(page).getByRole('heading', { name: 'مزود الخدمة' })).toBeVisible();
});
