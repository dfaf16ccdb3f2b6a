import { expect, type Page } from '@playwright/test';
import type { testPage as TestPage } from './map/testPage.tsx';
import { serveTestPageForFile } from './serveTestPage.ts';
import { test } from './test.ts';

declare const testPage: typeof TestPage;

// Maps are slow without a graphics card, and faster if they are small.
test.use({ viewport: { width: 300, height: 400 } });

const server = serveTestPageForFile('map/testPage.tsx', { besideServices: true });

const credits = (page: Page) => page.getByText('Data from Who’s On First');

async function expectMap(page: Page) {
  await expect(credits(page)).toBeAttached();
  await expect(page.getByRole('status')).toHaveCount(0);
}

async function openMap(page: Page) {
  await page.goto(server.address);
  await expectMap(page);
}

/** Moves the map there and waits until it displays the name. */
async function expectName(page: Page, name: string, latitude: number, longitude: number, zoom: number) {
  await page.evaluate(
    ([latitude, longitude, zoom]) =>
      testPage.controller.moveTo({ target: new testPage.GeoPoint(latitude, longitude), zoom }, { animated: false }),
    [latitude, longitude, zoom] as const,
  );
  await expect.poll(() => page.evaluate(() => testPage.controller.displayedNames())).toContain(name);
}

const events = (page: Page) => page.evaluate(() => testPage.events);

async function tapAt(page: Page, latitude: number, longitude: number, up = 0) {
  const { x, y } = await page.evaluate(
    ([latitude, longitude]) => testPage.controller.screenPointOf(new testPage.GeoPoint(latitude, longitude)),
    [latitude, longitude] as const,
  );
  await page.touchscreen.tap(x, y - up);
}

for (const look of ['plain', 'satellite'] as const)
  for (const [locale, country, region, city, district] of [
    ['ar_SA', 'السعودية', 'القصيم', 'جدة', 'العليا'],
    ['en_US', 'Saudi Arabia', 'Qassim', 'Jeddah', 'Al Olaya'],
  ] as const)
    test(`the ${look} map shows the names of ${country}, its regions, cities and districts`, async ({ page }) => {
      await openMap(page);
      await page.evaluate(([locale, look]) => testPage.show(locale, look), [locale, look] as const);
      await expectName(page, country, 24, 45, 5.5);
      await expectName(page, region, 26, 43.5, 7.5);
      await expectName(page, city, 21.5, 39.5, 9);
      await expectName(page, district, 24.7, 46.68, 14);
      await expectName(page, district, 24.7, 46.68, 21);
    });

test('a tap reaches the upper marker, then the ground, also in another style and language', async ({ page }) => {
  await openMap(page);
  await tapAt(page, 24.7, 46.68, 30);
  await expect.poll(() => events(page)).toEqual(['marker above']);

  await page.evaluate(() => testPage.show('en_US', 'satellite'));
  await tapAt(page, 24.72, 46.68, 30);
  await expect.poll(() => events(page)).toEqual(['marker above', 'marker alone']);
  await tapAt(page, 24.68, 46.68);
  await expect.poll(() => events(page)).toEqual(['marker above', 'marker alone', 'ground']);
});

test('the camera reports its position, and whether the user or the app has moved it', async ({ page }) => {
  await openMap(page);
  const { camera, bounds } = await page.evaluate(async () => {
    await testPage.controller.moveTo({ target: new testPage.GeoPoint(21.55, 39.17), zoom: 12 });
    return { camera: await testPage.controller.camera(), bounds: await testPage.controller.bounds() };
  });
  expect(camera.zoom).toBeCloseTo(12);
  expect(camera.target.latitude).toBeCloseTo(21.55);
  // The map is 300 points wide. At zoom 0 the world is 256 points wide.
  expect(bounds.northEast.longitude - bounds.southWest.longitude).toBeCloseTo((300 / (256 * 2 ** 12)) * 360, 4);
  const byApp = ['moved by the app', 'at rest after the app'];
  await expect.poll(() => events(page)).toEqual(byApp);

  await page.mouse.move(150, 200);
  await page.mouse.down();
  await page.mouse.move(210, 300, { steps: 5 });
  await expect.poll(() => events(page)).toEqual([...byApp, 'moved by the user']);
  await page.mouse.up();
  await expect.poll(() => events(page)).toEqual([...byApp, 'moved by the user', 'at rest after the user']);
});

test('without a connection the map displays an error, and can be loaded again', async ({ page }) => {
  await page.route('**/services/maps/**', (route) => route.abort());
  await page.goto(server.address);
  await expect(page.getByText('يرجى التحقق من اتصالك بالإنترنت')).toBeVisible();
  await page.unroute('**/services/maps/**');
  await page.getByRole('button', { name: 'إعادة التحميل' }).click();
  await expectMap(page);
});

test('parts of the map that failed to load are loaded when the network is back', async ({ page }) => {
  await openMap(page);
  await page.route('**/services/maps/**', (route) => route.abort());
  const lost = page.waitForEvent('requestfailed');
  await page.evaluate(() => testPage.controller.moveTo({ target: new testPage.GeoPoint(21.5, 39.5), zoom: 9 }));
  await lost;
  await page.unroute('**/services/maps/**');
  await expect.poll(() => page.evaluate(() => testPage.controller.displayedNames())).toContain('جدة');
});

test('a browser that cannot draw the map displays an error', async ({ page }) => {
  await page.addInitScript(() => {
    const { getContext } = HTMLCanvasElement.prototype;
    Object.assign(HTMLCanvasElement.prototype, {
      getContext(this: HTMLCanvasElement, kind: '2d') {
        return kind === '2d' ? getContext.call(this, kind) : null;
      },
    });
  });
  await page.goto(server.address);
  await expect(page.getByText('تعذر عرض الخريطة على هذا الجهاز')).toBeVisible();
});

test('the map is restored after the browser has lost its WebGL context', async ({ page }) => {
  await openMap(page);
  const drawing = await page.evaluateHandle(() => {
    const canvas = document.querySelector('canvas');
    return canvas?.getContext('webgl2')?.getExtension('WEBGL_lose_context');
  });
  await drawing.evaluate((drawing) => drawing?.loseContext());
  await expect(page.getByText('تعذر عرض الخريطة على هذا الجهاز')).toBeVisible();

  await drawing.evaluate((drawing) => drawing?.restoreContext());
  await expect(page.getByText('تعذر عرض الخريطة على هذا الجهاز')).toBeHidden();
  await expectName(page, 'العليا', 24.7, 46.68, 14);
});
