import { expect, test } from '@playwright/test';
import { readSms } from './console.ts';
import { knowTheApp } from './knowTheApp.ts';
import { expectHome, tap, top } from './screen.ts';

/** Runs in the page, before the app: takes away what browsers of spring 2023 did not have. */
function growOlder(): void {
  const newer: [object, string[]][] = [
    [URL, ['canParse', 'parse']],
    [AbortSignal, ['any']],
    [Promise, ['withResolvers', 'try']],
    [Object, ['groupBy']],
    [Map, ['groupBy']],
    [Array, ['fromAsync']],
    [RegExp, ['escape']],
    [Set.prototype, ['union', 'intersection', 'difference', 'symmetricDifference', 'isSubsetOf', 'isSupersetOf']],
    [String.prototype, ['isWellFormed', 'toWellFormed']],
    [Object.getPrototypeOf(Object.getPrototypeOf([].values())), ['map', 'filter', 'take', 'drop', 'toArray', 'some']],
    [Element.prototype, ['checkVisibility', 'moveBefore']],
    [HTMLElement.prototype, ['showPopover', 'hidePopover', 'togglePopover']],
    [Document.prototype, ['startViewTransition']],
    [Blob.prototype, ['bytes']],
    [Response.prototype, ['bytes']],
    [window, ['requestIdleCallback', 'cancelIdleCallback', 'scheduler', 'CloseWatcher', 'navigation', 'Iterator']],
  ];
  for (const [holder, names] of newer) for (const name of names) Reflect.deleteProperty(holder, name);
}

test('in a browser of spring 2023 a guest finds a home on the map, and somebody signs in', async ({ page }) => {
  await knowTheApp(page, { withMap: true });
  await page.addInitScript(growOlder);
  await page.goto('/');
  expect(await page.evaluate(() => 'canParse' in URL || 'navigation' in window)).toBe(false);
  await tap(page, 'تخطي');
  await expect(top(page)).toContainText(/من \d+ إعلان/);
  await tap(page, 'عرض كقائمة');
  await top(page).getByRole('button', { name: /#\d+$/ }).first().click();
  await expect(top(page).getByRole('heading').first()).toContainText(/للبيع|للإيجار/);

  await page.goto('/');
  await top(page).getByRole('textbox').fill('500000012');
  await tap(page, 'تسجيل الدخول');
  await expect(top(page).getByRole('heading')).toHaveText('أدخل الرمز المرسل إلى');
  await top(page)
    .getByRole('textbox')
    .fill(await readSms(page, '+966500000012'));
  await tap(page, 'تأكيد');
  await expectHome(page);
});
