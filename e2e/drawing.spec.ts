import { expect, type Page } from '@playwright/test';
import { signIn } from './console.ts';
import { top } from './screen.ts';
import { test } from './test.ts';

const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true });

async function draw(page: Page, [first, ...others]: [x: number, y: number][]) {
  await page.mouse.move(...(first as [number, number]));
  await page.mouse.down();
  for (const point of others) await page.mouse.move(...point, { steps: 10 });
  await page.mouse.up();
}

test('what opens by itself comes one after the other; then the map shows only what lies in a drawn area', async ({
  page,
}) => {
  await page.addInitScript(() => {
    localStorage.setItem('is_first_time_tutotial', 'true');
    localStorage.setItem('ask_for_rating_after', '1');
    navigator.geolocation.getCurrentPosition = () => {};
  });
  await page.goto('/');
  await signIn(page, 'hindalmutairi');

  const dialog = page.getByRole('dialog');
  await expect(dialog).toBeVisible();
  await expect(dialog.getByRole('button')).toHaveCount(0);
  await dialog.getByRole('button', { name: 'إغلاق' }).click();
  await expect(dialog).toContainText('قيّم التطبيق');
  await page.goBack();
  await expect(dialog).toContainText('توثيق الحساب');
  await dialog.getByRole('button', { name: 'لاحقًا' }).click();
  await expect(dialog).toHaveCount(0);

  const count = top(page).getByRole('status').last();
  const all = /^إعلانات: 50 من \d+/;
  await expect(count).toHaveText(all);
  await button(page, 'ارسم منطقة على الخريطة').click();
  await draw(page, [[200, 400]]);
  await expect(count).toHaveText(all);
  await draw(page, [
    [90, 330],
    [170, 330],
    [170, 520],
    [300, 520],
    [300, 620],
    [90, 620],
    [90, 340],
  ]);
  await expect(count).toHaveText(/^إعلانات: (\d+) من \1$/);
  await button(page, 'ارسم منطقة على الخريطة').click();
  await expect(count).toHaveText(all);
});
