import { expect, type Page } from '@playwright/test';
import { sendForm, signIn } from './console.ts';
import { openAsReturningUser } from './openAsReturningUser.ts';
import { dialog, expectHome, tap, top } from './screen.ts';
import { test } from './test.ts';

const expectTab = (page: Page, name: string) =>
  expect(top(page).getByRole('button', { name, exact: true })).toHaveAttribute('aria-current', 'page');
const menuRow = (page: Page) => page.getByRole('button', { name: 'إضافة إعلان' });

test('a new visitor sees the tutorial with the open menu once, also on a low screen', async ({ page }) => {
  const tutorial = dialog(page);
  const expectStep = async (title: string) => {
    await expect(tutorial.getByRole('heading')).toHaveText(title);
    await expect(tutorial.getByRole('heading')).toBeInViewport({ ratio: 1 });
  };
  await page.setViewportSize({ width: 375, height: 553 });
  await openAsReturningUser(page, { isNewTo: 'tutorial' });
  await page.goto('/');
  await tap(page, 'تخطي');
  await expectStep('إضافة إعلان');
  await expect(menuRow(page)).toBeVisible();
  await tap(page, 'التالي');
  await expectStep('طلب خدمة فورية');
  await tap(page, 'التالي');
  await expectStep('فلتر البحث');
  await expect(menuRow(page)).toBeHidden();
  await tap(page, 'التالي');
  await expectStep('خدمة العملاء');
  await tap(page, 'التالي');
  await expect(tutorial).toHaveCount(0);

  await page.reload();
  await expectTab(page, 'الرئيسية');
  await expect(menuRow(page)).toBeHidden();
});

test('after fifty taps on the tabs, no tab is open twice, and one more tap returns to the home screen', async ({
  page,
}) => {
  await openAsReturningUser(page);
  // Without animations, closed screens are removed immediately.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto('/');
  await signIn(page, 'khalidalghamdi');
  await expectHome(page);

  const tabs = ['العروض', 'حسابي', 'طلباتي', 'العروض', 'طلباتي', 'حسابي'];
  for (let taps = 0; taps < 50; taps++) {
    const name = tabs[taps % tabs.length] as string;
    await tap(page, name);
    await expectTab(page, name);
    const openTabs = await page.locator('nav [aria-current]').allTextContents();
    expect(openTabs).toEqual([...new Set(openTabs)]);
  }
  await tap(page, 'الرئيسية');
  await expectTab(page, 'الرئيسية');
  await expect(page.locator('main > section')).toHaveCount(1);
});

test('an advertisement can be started with the keyboard alone', async ({ page }) => {
  await openAsReturningUser(page);
  await page.goto('/');
  await signIn(page, 'khalidalghamdi');
  await expectHome(page);
  const menu = page.getByRole('button', { name: 'قائمة الخدمات' });
  await menu.focus();
  await page.keyboard.press('Enter');
  await expect(menuRow(page)).toBeFocused();
  await page.keyboard.press('Shift+Tab');
  await expect(page.getByRole('searchbox')).not.toBeFocused();
  await page.keyboard.press('Escape');
  await expect(menuRow(page)).toBeHidden();
  await expect(menu).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(menuRow(page)).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(top(page).getByRole('heading', { level: 1 })).toContainText('شروط');
});

test('a guest is asked to sign in above the open menu, and users with too many open orders cannot start another', async ({
  page,
}) => {
  async function limit(value: string) {
    await sendForm(page, 'values', { key: 'max_num_user_order', value });
    // Fetched values are cached for some seconds.
    await page.evaluate(() => localStorage.removeItem('remote_values'));
  }
  const service = 'خدمات البناء والعقار';
  await openAsReturningUser(page);
  await page.goto('/');
  await tap(page, 'تخطي');
  await tap(page, 'قائمة الخدمات');
  await top(page).getByRole('button', { name: 'عرض التفاصيل' }).last().click();
  await expect(page.getByText('عقد إيجار موثّق')).toBeInViewport({ ratio: 0.9 });
  await tap(page, service);
  await expect(dialog(page)).toContainText('تسجيل الدخول');
  await page.goBack();
  await expect(menuRow(page)).toBeVisible();
  await page.goBack();
  await expect(menuRow(page)).toBeHidden();
  await expectTab(page, 'الرئيسية');

  await limit('1');
  await page.reload();
  await signIn(page, 'khalidalghamdi');
  await tap(page, 'قائمة الخدمات');
  await tap(page, service);
  await expect(dialog(page)).toContainText('لا يمكنك إنشاء طلب');
  await tap(page, 'موافق');
  await expect(menuRow(page)).toBeHidden();

  await limit('2');
  await page.reload();
  await tap(page, 'قائمة الخدمات');
  await tap(page, service);
  await expect(top(page).getByRole('heading')).toHaveText('نوع الخدمة');
});
