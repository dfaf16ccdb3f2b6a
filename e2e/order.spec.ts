import { expect, test } from '@playwright/test';
import { signIn } from './console.ts';
import { knowTheApp } from './knowTheApp.ts';
import { expectHome, expectScreen, tap, top } from './screen.ts';

test('a service is ordered, and the first offer opens by itself', async ({ page }) => {
  test.slow();
  await knowTheApp(page);
  // The map is where it flies to at once.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto('/');
  await signIn(page, 'abdullahalshehri');
  await tap(page, 'قائمة الخدمات');
  await tap(page, 'خدمات البناء والعقار');
  await tap(page, 'فرز الوحدات');
  await tap(page, 'التالي');

  await top(page).getByPlaceholder('ابحث عن موقع على الخريطة').fill('الياسمين الرياض');
  await tap(page, 'الياسمين، الرياض');
  // The place is looked up first.
  await expect(async () => {
    await tap(page, 'تحديد موقع العقار');
    await expectScreen(page, 'تفاصيل طلب الخدمة');
  }).toPass();

  const field = (name: string) => top(page).getByLabel(name, { exact: true });
  await expect(field('المدينة')).toHaveValue('الرياض');
  await expect(field('عنوان العقار')).toHaveValue('الياسمين، الرياض');
  for (const name of ['الاسم', 'رقم الصك', 'الوصف']) await field(name).fill('عبدالله');
  for (const name of ['المساحة', 'عدد الأدوار', 'عدد الوحدات']) await field(name).pressSequentially('١٢');
  await tap(page, 'طلب الخدمة');
  await expect(top(page).getByText(/^[45]:\d\d$/)).toBeVisible();

  // The first provider thinks for some seconds.
  await expect(top(page).getByRole('heading')).toHaveText('أقرب عرض متاح', { timeout: 20_000 });
  await page.goBack();
  await expectHome(page);
});
