import { expect } from '@playwright/test';
import { openAsReturningUser } from './openAsReturningUser.ts';
import { expectHome, expectScreen, tap, top } from './screen.ts';
import { test } from './test.ts';

test('a guest who does not share their position sees the offers of the whole country', async ({ page }) => {
  await openAsReturningUser(page);
  await page.goto('/');
  await tap(page, 'تخطي');
  await tap(page, 'العروض');
  await expectScreen(page, 'أفضل العروض');
  const offers = top(page)
    .locator('[class*=page]:not([inert])')
    .getByText(/^#\d+$/);
  await expect(offers.nth(3)).toBeVisible();
  await top(page).getByRole('tab', { name: 'عروض مميزة' }).click();
  await expect(offers.nth(3)).toBeVisible();

  await tap(page, 'عرض الفلتر');
  await tap(page, 'لم يتم الاختيار');
  await tap(page, 'فيلا للبيع');
  // The search button needs more than a category.
  await top(page).getByRole('group', { name: 'المساحة' }).getByPlaceholder('من').fill('1');
  await tap(page, 'بحث');
  await expectScreen(page, 'أفضل العروض');
  await expect(top(page).getByText('طيبة، الدمام')).toBeVisible();
  await expect(top(page).getByText('الورود، الرياض')).toBeVisible();
  await expect(top(page).getByText(/للإيجار/)).toHaveCount(0);

  await expect(top(page).getByText('فيلا للبيع · المساحة: من 1')).toBeVisible();
  await tap(page, 'مسح الفلتر');
  await expect(
    top(page)
      .getByText(/للإيجار/)
      .first(),
  ).toBeVisible();
  await tap(page, 'الرئيسية');
  await expectHome(page);
  await expect(page.locator('main > section')).toHaveCount(1);
});
