import { expect } from '@playwright/test';
import { readSms } from './console.ts';
import { openAsReturningUser } from './openAsReturningUser.ts';
import { expectHome, tap, top } from './screen.ts';
import { photo, startCampaign } from './startCampaign.ts';
import { test } from './test.ts';

/** Runs in the page before the app, and removes functions that browsers did not have in spring 2023. */
function removeNewerFunctions(): void {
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

test('in a browser from spring 2023 a guest finds a home on the map, and a user signs in and adds a photo', async ({
  page,
}) => {
  await openAsReturningUser(page, { withMap: true });
  await page.addInitScript(removeNewerFunctions);
  // Firefox did not support this selector yet.
  await page.route('**/*.css', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replaceAll(':has(', ':unknown(') });
  });
  await page.goto('/');
  expect(await page.evaluate(() => 'canParse' in URL || 'navigation' in window)).toBe(false);
  await tap(page, 'تخطي');
  await expect(top(page)).toContainText(/إعلانات: \d+ من \d+/);
  await tap(page, 'عرض كقائمة');
  const home = top(page).getByRole('button', { name: /#\d+$/ }).first();
  const [, number] = /#(\d+)$/.exec((await home.getAttribute('aria-label')) ?? '') ?? [];
  await home.click();
  await expect(top(page).getByRole('heading').first()).toContainText(/للبيع|للإيجار/);
  await expect(top(page)).toContainText(new RegExp(`رقم الإعلان\\s*${number}(?!\\d)`));

  await page.goto('/');
  await top(page).getByRole('textbox').fill('500000012');
  await tap(page, 'تسجيل الدخول');
  await expect(top(page).getByRole('heading')).toHaveText('أدخل الرمز المرسل إلى');
  await top(page)
    .getByRole('textbox')
    .fill(await readSms(page, '+966500000012'));
  await tap(page, 'تأكيد');
  await expectHome(page);

  await startCampaign(page, 'شاليه للإيجار', 'الصور والموقع');
  await tap(page, 'التالي');
  await tap(page, 'اختيار صورة');
  const chooser = page.waitForEvent('filechooser');
  await tap(page, 'معرض الصور');
  await (await chooser).setFiles(photo('front.jpg'));
  await tap(page, 'تم');
  // The file contains the photo sideways.
  const sizes = ([added]: Element[]) => added instanceof HTMLImageElement && [added.naturalWidth, added.naturalHeight];
  await expect.poll(() => top(page).locator('li img').evaluateAll(sizes)).toEqual([600, 800]);
});
