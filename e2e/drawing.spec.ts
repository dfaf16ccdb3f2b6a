import { expect, type Page } from '@playwright/test';
import { signIn } from './console.ts';
import { dialog, top } from './screen.ts';
import { stopClock } from './stopClock.ts';
import { test } from './test.ts';

const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true });

async function draw(page: Page, [first, ...others]: [x: number, y: number][]) {
  await page.mouse.move(...(first as [number, number]));
  await page.mouse.down();
  for (const point of others) await page.mouse.move(...point, { steps: 10 });
  await page.mouse.up();
}

test('the ad and the dialogs after a start open one after the other; then the map is limited to a drawn area', async ({
  page,
}) => {
  await page.addInitScript(() => {
    localStorage.setItem('is_first_time_to_open_app', 'false');
    localStorage.setItem('is_first_time_tutotial', 'true');
    localStorage.setItem('ask_for_rating_after', '1');
    navigator.geolocation.getCurrentPosition = () => {};
  });
  let releaseAds = () => {};
  const adsReleased = new Promise<void>((resolve) => {
    releaseAds = resolve;
  });
  await page.route('**/search/sponsored_ads', async (route) => {
    await adsReleased;
    await route.continue();
  });
  // This is the request for the ad that opens after the start. The requests for other ads contain a location.
  const adRequest = page.waitForRequest(
    (request) => request.url().endsWith('/sponsored_ads') && !request.postData()?.includes('aroundLatLng'),
  );
  await page.goto('/');
  await signIn(page, 'hindalmutairi');

  // Stop the clock before the ad opens, because it cannot be closed for the first seconds.
  await adRequest;
  await stopClock(page);
  releaseAds();
  await expect(dialog(page).getByRole('listitem').first()).toBeVisible();
  await page.clock.runFor(5900);
  await expect(dialog(page).getByRole('button')).toHaveCount(0);
  await page.clock.runFor(200);
  await dialog(page).getByRole('button', { name: 'إغلاق' }).click();
  await page.clock.resume();
  await expect(dialog(page)).toContainText('قيّم التطبيق');
  await page.keyboard.press('Escape');
  await expect(dialog(page)).toContainText('توثيق الحساب');
  await dialog(page).getByRole('button', { name: 'لاحقًا' }).click();
  await expect(dialog(page)).toHaveCount(0);

  const count = top(page).getByRole('status').last();
  const all = /^إعلانات: 50 من \d+/;
  await expect(count).toHaveText(all);
  await button(page, 'ارسم منطقة على الخريطة').click();
  await draw(page, [[200, 400]]);
  await expect(count).toHaveText('ارسم منطقة على الخريطة');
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
