import { expect, type Page, test } from '@playwright/test';
import { signIn } from './console.ts';
import { knowTheApp } from './knowTheApp.ts';
import { atBank, payWith } from './pay.ts';
import { expectScreen, tap, top } from './screen.ts';

test.beforeEach(({ page }) => knowTheApp(page));

const type = (page: Page, field: string, text: string) => top(page).getByRole('textbox', { name: field }).fill(text);

test('a card is saved and declined, and another pays the fee', async ({ page }) => {
  await page.goto('/AccountScreen');
  await signIn(page, 'mohammedalqahtani');
  await tap(page, 'بطاقاتي');
  await tap(page, 'إضافة بطاقة جديدة');
  await type(page, 'رقم البطاقة', '٤٠٠٠٠٠٠٠٠٠٠٠٠٠٥١');
  await type(page, 'اسم حامل البطاقة', 'Mohammed');
  await type(page, 'شهر', '12');
  // As browsers fill it in.
  await type(page, 'سنة', '2040');
  await expect(top(page).getByRole('textbox', { name: 'سنة' })).toHaveValue('40');
  await type(page, 'CVV', '123');
  await tap(page, 'إضافة بطاقة جديدة');
  await tap(page, 'موافق');
  await expect(top(page).getByText('0051***********400000')).toBeVisible();
  await page.goBack();

  await tap(page, 'الحركات المالية');
  const fee = top(page)
    .locator('div')
    .filter({ hasText: '#718' })
    .filter({ has: page.getByRole('button', { name: 'دفع العمولة' }) })
    .last();
  await fee.getByRole('button', { name: 'دفع العمولة' }).click();
  await payWith(page, '0051');
  await atBank(page, 'تأكيد');
  await expect(page.getByRole('dialog')).toContainText('الرصيد غير كافٍ');
  await tap(page, 'موافق');
  await expectScreen(page, 'دفع الرسوم');

  await payWith(page, '4242');
  await atBank(page, 'تأكيد');
  await expect(page.getByRole('dialog')).toContainText('تم الدفع بنجاح');
  await tap(page, 'موافق');
  await expectScreen(page, 'الحركات المالية');
  await expect(top(page).getByText('#715')).toBeVisible();
  await expect(top(page).getByText('#718')).toHaveCount(0);
  await top(page).getByRole('tab', { name: 'المدفوعة', exact: true }).click();
  await expect(top(page).getByText('#718')).toBeVisible();
});
