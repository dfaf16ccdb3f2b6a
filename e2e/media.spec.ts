import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, type Locator, type Page } from '@playwright/test';
import { tap, top, untilTouchable } from './screen.ts';
import { serveTrialToAll } from './serveTrial.ts';
import { stopClock } from './stopClock.ts';
import { test } from './test.ts';

const server = serveTrialToAll('gallery/trial.tsx');

const pathOf = (file: string) => fileURLToPath(new URL(file, import.meta.url));
const fileOf = (name: string, mimeType: string) => ({ name, mimeType, buffer: readFileSync(pathOf(`media/${name}`)) });

/** Opens a media screen from the gallery of components, which shows what came back from it. */
async function open(page: Page, name: string) {
  await page.goto(`${server.address}gallery/mediaScreens`);
  await tap(page, name);
}

const returned = (page: Page) => top(page).getByRole('listitem');

type Files = Parameters<Locator['setInputFiles']>[0];

async function choose(page: Page, button: string, files: Files) {
  const chooser = page.waitForEvent('filechooser');
  await tap(page, button);
  await (await chooser).setFiles(files);
}

/** A photo of one colour. */
async function plainPhoto(page: Page, width: number, height: number, colour = 'gray') {
  const content = await page.evaluate(
    async ([width, height, colour]) => {
      const context = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
      context.fillStyle = colour;
      context.fillRect(0, 0, width, height);
      const bytes = new Uint8Array(await (await context.canvas.convertToBlob()).arrayBuffer());
      return btoa(bytes.reduce((text, byte) => text + String.fromCharCode(byte), ''));
    },
    [width, height, colour] as const,
  );
  return { name: 'plain.png', mimeType: 'image/png', buffer: Buffer.from(content, 'base64') };
}

/** How far a photo is, in the mean of its colours, from the plain one with one mark at its place. */
function distanceFromMarked(photo: Locator, colour = 'gray') {
  const mark = readFileSync(pathOf('../app/core/theme/art/logo/watermark.png')).toString('base64');
  return photo.evaluate(
    async (image: HTMLImageElement, [mark, colour]) => {
      const { naturalWidth: width, naturalHeight: height } = image;
      const pixels = (draw: (context: OffscreenCanvasRenderingContext2D) => void) => {
        const context = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
        draw(context);
        return context.getImageData(0, 0, width, height).data;
      };
      const answer = await fetch(`data:image/png;base64,${mark}`);
      const stamp = await createImageBitmap(await answer.blob());
      const expected = pixels((context) => {
        context.fillStyle = colour;
        context.fillRect(0, 0, width, height);
        context.drawImage(stamp, width - 225, 25);
      });
      const found = pixels((context) => context.drawImage(image, 0, 0));
      return found.reduce((sum, value, index) => sum + Math.abs(value - (expected[index] ?? 0)), 0) / found.length;
    },
    [mark, colour] as const,
  );
}

/** How much bluer than red it is, in the middle of its upper and of its lower edge. */
const blueness = (photo: Locator) =>
  photo.evaluate((image: HTMLImageElement) => {
    const { naturalWidth: width, naturalHeight: height } = image;
    const context = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
    context.drawImage(image, 0, 0);
    return [5, height - 5].map((y) => {
      const [red = 0, , blue = 0] = context.getImageData(width / 2, y, 1, 1).data;
      return blue - red;
    });
  });

const sizeOf = (photo: Locator) =>
  photo.evaluate(({ naturalWidth, naturalHeight }: HTMLImageElement) => [naturalWidth, naturalHeight]);

test('a photo from the gallery is marked once, white where it was transparent, and no larger than phones can draw', async ({
  page,
}) => {
  for (const [colour, shown, width, height, ...size] of [
    ['gray', 'gray', 400, 300, 400, 300],
    ['transparent', 'white', 400, 300, 400, 300],
    // The mark is cut off.
    ['gray', 'gray', 150, 300, 150, 300],
    ['gray', 'gray', 6000, 4000, 5016, 3344],
  ] as const) {
    await open(page, 'اختيار صورة');
    await choose(page, 'معرض الصور', await plainPhoto(page, width, height, colour));
    // An upright one is kept whole unless somebody asks for less.
    if (width > height) await top(page).getByRole('radio', { name: 'الأصلية' }).click();
    await tap(page, 'تم');
    await tap(page, 'تأكيد');
    await expect(returned(page)).toContainText(/^\w{20}\.jpeg, image\/jpeg/);
    const photo = returned(page).locator('img');
    await expect.poll(() => sizeOf(photo)).toEqual(size);
    expect(await distanceFromMarked(photo, shown)).toBeLessThan(0.5);
  }
});

test('no mark lies over the words of a paper', async ({ page }) => {
  await open(page, 'اضغط هنا لرفع صورة الإيصال');
  await choose(page, 'معرض الصور', await plainPhoto(page, 400, 300));
  await tap(page, 'تم');
  await tap(page, 'تأكيد');
  const photo = returned(page).locator('img');
  await expect.poll(() => sizeOf(photo)).toEqual([400, 300]);
  expect(await distanceFromMarked(photo)).toBeGreaterThan(3);
});

test('the camera takes a photo, which can be taken again; on the way back its light goes out', async ({ page }) => {
  await page.addInitScript(() => {
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wishes) => {
      const stream = await open(wishes);
      Object.assign(window, { tracks: stream.getTracks() });
      return stream;
    };
  });
  const lights = () =>
    page.evaluate(() => (window as unknown as { tracks: MediaStreamTrack[] }).tracks.map((track) => track.readyState));

  await open(page, 'اختيار صورة');
  await tap(page, 'التقاط صورة');
  await tap(page, 'تم');
  await tap(page, 'إعادة الالتقاط');
  await expect(top(page).locator('video')).toHaveJSProperty('paused', false);
  await tap(page, 'التقاط صورة');
  await tap(page, 'تم');
  expect(await lights()).toEqual(['live']);
  await tap(page, 'تأكيد');
  // The widest part of 1920 × 1080 pixels that is 3:2.
  await expect.poll(() => sizeOf(returned(page).locator('img'))).toEqual([1620, 1080]);
  await expect.poll(lights).toEqual(['ended']);

  await tap(page, 'اختيار صورة');
  await tap(page, 'التقاط صورة');
  await tap(page, 'تم');
  await expect(top(page).getByRole('button', { name: 'تأكيد' })).toBeVisible();
  await page.goBack();
  await expect(returned(page)).toHaveCount(0);
  await expect.poll(lights).toEqual(['ended']);
});

test('a recording stops by itself after 30 seconds, plays, and comes back as a video', async ({ page }) => {
  await stopClock(page);
  await open(page, 'اختيار فيديو');
  const film = top(page).locator('video');
  await expect(film).toHaveJSProperty('readyState', 4);
  await tap(page, 'بدء التصوير');
  // Half a minute of the stopped clock alone takes no picture.
  const pictures = () => film.evaluate((film: HTMLVideoElement) => film.getVideoPlaybackQuality().totalVideoFrames);
  const before = await pictures();
  await expect.poll(pictures).toBeGreaterThan(before + 10);
  await page.clock.runFor(29_000);
  await expect(top(page).getByRole('time')).toHaveText('00:29');
  await page.clock.runFor(1000);
  await expect(top(page).getByRole('button', { name: 'تشغيل' })).toBeVisible();
  // The film is as short as the test that took it.
  await film.evaluate((film: HTMLVideoElement) => Object.assign(film, { defaultPlaybackRate: 0.1, playbackRate: 0.1 }));
  await tap(page, 'تشغيل');
  await expect(top(page).getByRole('button', { name: 'إيقاف مؤقت' })).toBeVisible();
  await tap(page, 'تأكيد');
  await expect(returned(page)).toContainText(/^\w{20}\.(mp4|webm), video\/\1/);
});

/** A file that lasts so many milliseconds. */
function silence(milliseconds: number, name = 'film.mp4') {
  const samples = milliseconds * 8;
  const head = Buffer.alloc(44);
  head.write('RIFF');
  head.writeUInt32LE(36 + samples, 4);
  head.write('WAVEfmt ', 8);
  for (const [place, value] of [
    [16, 16],
    [24, 8000],
    [28, 8000],
    [40, samples],
  ] as const)
    head.writeUInt32LE(value, place);
  for (const [place, value] of [
    [20, 1],
    [22, 1],
    [32, 1],
    [34, 8],
  ] as const)
    head.writeUInt16LE(value, place);
  head.write('data', 36);
  return { name, mimeType: 'video/mp4', buffer: Buffer.concat([head, Buffer.alloc(samples, 128)]) };
}

test('a chosen video lasts 31 seconds at most', async ({ page }) => {
  await stopClock(page);
  await open(page, 'اختيار فيديو');
  await choose(page, 'معرض الصور', silence(31_001));
  await expect(top(page)).toContainText('يجب ألا تتجاوز مدة الفيديو 30 ثانية');
  await tap(page, 'موافق');
  await choose(page, 'معرض الصور', { name: 'broken.mp4', mimeType: 'video/mp4', buffer: Buffer.from('no video') });
  await expect(page.getByRole('alert')).toContainText('لم تتم إضافة هذا الفيديو');
  await choose(page, 'معرض الصور', silence(31_000));
  await tap(page, 'تأكيد');
  await expect(returned(page)).toHaveText('film.mp4, video/mp4, 248 kB');
});

test('of a choice from the gallery all comes but the video that is too long, which is refused by its name', async ({
  page,
}) => {
  await open(page, 'اضغط هنا لرفع الصور');
  await choose(page, 'معرض الصور', [
    await plainPhoto(page, 400, 300),
    silence(30_001, 'long.mp4'),
    fileOf('phone-photo-sideways.jpg', 'image/jpeg'),
    silence(30_000, 'short.mp4'),
  ]);
  await tap(page, 'تم');
  await expect(top(page)).toContainText('long.mp4');
  await tap(page, 'موافق');
  await expect(returned(page)).toHaveText([/^short.mp4/, /^plain.png/, /^phone-photo-sideways.jpg/]);
});

test('a large video comes back smaller', async ({ page }) => {
  const film = fileOf('property-video-short.mp4', 'video/mp4');
  // Space that players pass over.
  const space = Buffer.alloc(8_000_000);
  space.writeUInt32BE(space.length);
  space.write('free', 4);
  await open(page, 'اضغط هنا لرفع الصور');
  await choose(page, 'معرض الصور', { ...film, buffer: Buffer.concat([film.buffer, space]) });
  await expect(returned(page)).toHaveText(/^property-video-short.mp4, video\/mp4, \d{1,3} kB$/);
});

test('the editor gives back photos small, marked and upright, and other files as they were, in their order', async ({
  page,
}) => {
  await page.goto(`${server.address}gallery/mediaScreens`);
  const plain = await plainPhoto(page, 400, 300);
  const broken = { name: 'broken.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('no photo') };
  await choose(page, 'الملفات', [
    fileOf('phone-photo-sideways.jpg', 'image/jpeg'),
    plain,
    broken,
    fileOf('property-video-short.mp4', 'video/mp4'),
    fileOf('property-plan.pdf', 'application/pdf'),
  ]);
  // What is no photo after all goes, and the rest stays.
  await expect(top(page).getByRole('listitem')).toHaveCount(4);
  await tap(page, 'property-plan.pdf');
  await expect(top(page).getByRole('button', { name: 'تعديل' })).toHaveCount(0);

  await tap(page, 'plain.png');
  await tap(page, 'تعديل');
  await top(page).getByRole('radio', { name: '1:1' }).click();
  await tap(page, 'تم');
  await tap(page, 'تم');
  await expect(returned(page)).toHaveText([
    /^phone-photo-sideways.jpg, image\/jpeg/,
    /^plain.png, image\/jpeg/,
    'property-video-short.mp4, video/mp4, 574 kB',
    'property-plan.pdf, application/pdf, 60 kB',
  ]);
  const [upright, square] = [returned(page).nth(0).locator('img'), returned(page).nth(1).locator('img')];
  await expect.poll(() => sizeOf(upright)).toEqual([600, 800]);
  const [sky = 0, road = 0] = await blueness(upright);
  expect([sky > 30, road < 15]).toEqual([true, true]);
  await expect.poll(() => sizeOf(square)).toEqual([300, 300]);
  expect(await distanceFromMarked(square)).toBeLessThan(1);
});

test('a photo that is cut off is refused when it is chosen, and a video without a picture shows its name', async ({
  page,
}) => {
  await stopClock(page);
  const { buffer, ...photo } = fileOf('phone-photo-sideways.jpg', 'image/jpeg');
  await open(page, 'اختيار صورة');
  await choose(page, 'معرض الصور', { ...photo, buffer: buffer.subarray(0, buffer.length / 2) });
  await expect(page.getByRole('alert')).toContainText('لم تتم إضافة هذه الصورة');
  await expect(top(page).getByRole('button', { name: 'تأكيد' })).toHaveCount(0);

  await page.goBack();
  await choose(page, 'الملفات', { name: 'film.mov', mimeType: 'video/quicktime', buffer: Buffer.from('no video') });
  await expect(top(page).getByText('film.mov')).toHaveCount(2);
  await expect(top(page).getByRole('button', { name: 'إعادة التحميل' })).toHaveCount(0);
});

test('pictures of all shapes stand in the middle, also late and after a turn of the phone, and a swipe only leafs', async ({
  page,
}) => {
  let arrive = () => {};
  await page.route('**/blog.jpg', async (route) => {
    await new Promise<void>((resolve) => {
      arrive = resolve;
    });
    await route.continue();
  });
  const finger = await page.context().newCDPSession(page);
  async function swipe(way: number) {
    const now = Date.now() / 1000;
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', step: number) =>
      finger.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: type === 'touchEnd' ? [] : [{ x: 195 + way * (step / 12 - 0.5), y: 420 }],
        // Within an instant they would throw the pictures on, as no finger does.
        timestamp: now + step / 10,
      });
    await touch('touchStart', 0);
    for (let step = 1; step <= 12; step++) await touch('touchMove', step);
    await touch('touchEnd', 13);
  }
  /** From the middle of the black space, in pixels; the picture before or after stands a whole screen away. */
  const offCentre = (place: number) =>
    returned(page)
      .nth(place)
      .evaluate((page) => {
        const middle = (element: Element | null) => {
          const { x = 0, y = 0, width = 0, height = 0 } = element?.getBoundingClientRect() ?? {};
          return [x + width / 2, y + height / 2] as const;
        };
        const [[x, y], [left, top]] = [middle(page.querySelector('img')), middle(page.closest('ul'))];
        return Math.round(Math.hypot(x - left, y - top));
      });
  const expectCentred = (place: number) => expect.poll(() => offCentre(place)).toBe(0);

  for (const [language, name, forward] of [
    ['ar', 'الصور', 300],
    ['en', 'photos', -300],
  ] as const) {
    await page.goto(`${server.address}gallery/mediaScreens`);
    if (language === 'en') await tap(page, 'English');
    await tap(page, name);
    await expectCentred(0);
    arrive();
    await expect(returned(page).first().locator('img')).toHaveJSProperty('naturalWidth', 1200);
    await expectCentred(0);
    await untilTouchable(returned(page).first());
    // There is none before the first, and the browser stays where it is.
    await swipe(-forward);
    await expectCentred(0);
    for (const place of [1, 2, 3]) {
      await swipe(forward);
      await expectCentred(place);
      await page.setViewportSize({ width: 844, height: 390 });
      await expectCentred(place);
      await page.setViewportSize({ width: 390, height: 844 });
      await expectCentred(place);
    }
  }
});

test('slides follow a finger in reading direction and then run round by themselves', async ({ page }) => {
  await stopClock(page);
  for (const [language, way] of [
    ['ar', 200],
    ['en', -200],
  ] as const) {
    await page.goto(`${server.address}gallery/ImagesVideosSlider`);
    if (language === 'en') await tap(page, 'English');
    const slides = top(page).locator('section', { hasText: 'Pictures With Video' }).getByRole('listitem');
    const expectSlide = (place: number) => expect(slides.nth(place)).toBeInViewport({ ratio: 0.95 });
    await untilTouchable(slides.first());
    await expectSlide(0);

    const { x = 0, y = 0, width = 0 } = (await slides.first().boundingBox()) ?? {};
    await page.mouse.move(x + width / 2, y + 50);
    await page.mouse.down();
    await page.mouse.move(x + width / 2 + way, y + 50, { steps: 5 });
    await page.mouse.up();
    await page.clock.runFor(2000);
    await expectSlide(1);
    for (const place of [2, 0]) {
      await page.clock.runFor(4000);
      await expectSlide(place);
    }
  }
});
