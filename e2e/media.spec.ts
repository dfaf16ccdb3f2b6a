import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, type Locator, type Page } from '@playwright/test';
import { tap, top, waitUntilTouchable } from './screen.ts';
import { serveTestPageForFile } from './serveTestPage.ts';
import { stopClock } from './stopClock.ts';
import { test } from './test.ts';

const server = serveTestPageForFile('gallery/testPage.tsx');

const pathOf = (file: string) => fileURLToPath(new URL(file, import.meta.url));
const fileOf = (name: string, mimeType: string) => ({ name, mimeType, buffer: readFileSync(pathOf(`media/${name}`)) });

/** Opens a media screen from the gallery of components, which displays the files that the screen returns. */
async function open(page: Page, name: string) {
  await page.goto(`${server.address}gallery/mediaScreens`);
  await tap(page, name);
}

const returnedFiles = (page: Page) => top(page).getByRole('listitem');

type Files = Parameters<Locator['setInputFiles']>[0];

async function chooseFiles(page: Page, button: string, files: Files) {
  const chooser = page.waitForEvent('filechooser');
  await tap(page, button);
  await (await chooser).setFiles(files);
}

/** Creates a photo with a single colour. */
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

/** Returns the mean colour difference between a photo and a plain one with a single watermark in the right place. */
function differenceFromWatermarked(photo: Locator, colour = 'gray') {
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

/** Returns how much the blue exceeds the red in the middle of the upper edge and of the lower edge. */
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

test('a photo from the gallery gets one watermark, white in place of transparency, and a size that phones can draw', async ({
  page,
}) => {
  for (const [colour, shown, width, height, ...size] of [
    ['gray', 'gray', 400, 300, 400, 300],
    ['transparent', 'white', 400, 300, 400, 300],
    // The photo is narrower than the watermark, which is cut off.
    ['gray', 'gray', 150, 300, 150, 300],
    ['gray', 'gray', 6000, 4000, 5016, 3344],
  ] as const) {
    await open(page, 'اختيار صورة');
    await chooseFiles(page, 'معرض الصور', await plainPhoto(page, width, height, colour));
    // Portrait photos are not cropped by default.
    if (width > height) await top(page).getByRole('radio', { name: 'الأصلية' }).click();
    await tap(page, 'تم');
    await tap(page, 'تأكيد');
    await expect(returnedFiles(page)).toContainText(/^\w{20}\.jpeg, image\/jpeg/);
    const photo = returnedFiles(page).locator('img');
    await expect.poll(() => sizeOf(photo)).toEqual(size);
    expect(await differenceFromWatermarked(photo, shown)).toBeLessThan(0.5);
  }
});

test('photos of documents get no watermark', async ({ page }) => {
  await open(page, 'اضغط هنا لرفع صورة الإيصال');
  await chooseFiles(page, 'معرض الصور', await plainPhoto(page, 400, 300));
  await tap(page, 'تم');
  await tap(page, 'تأكيد');
  const photo = returnedFiles(page).locator('img');
  await expect.poll(() => sizeOf(photo)).toEqual([400, 300]);
  expect(await differenceFromWatermarked(photo)).toBeGreaterThan(3);
});

test('the camera takes and retakes a photo, and is switched off when the screen closes', async ({ page }) => {
  await page.addInitScript(() => {
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (constraints) => {
      const stream = await open(constraints);
      Object.assign(window, { tracks: stream.getTracks() });
      return stream;
    };
  });
  const readTrackStates = () =>
    page.evaluate(() => (window as unknown as { tracks: MediaStreamTrack[] }).tracks.map((track) => track.readyState));

  await open(page, 'اختيار صورة');
  await tap(page, 'التقاط صورة');
  await tap(page, 'تم');
  await tap(page, 'إعادة الالتقاط');
  await expect(top(page).locator('video')).toHaveJSProperty('paused', false);
  await tap(page, 'التقاط صورة');
  await tap(page, 'تم');
  expect(await readTrackStates()).toEqual(['live']);
  await tap(page, 'تأكيد');
  // The largest part of 1920 × 1080 pixels with an aspect ratio of 3:2.
  await expect.poll(() => sizeOf(returnedFiles(page).locator('img'))).toEqual([1620, 1080]);
  await expect.poll(readTrackStates).toEqual(['ended']);

  await tap(page, 'اختيار صورة');
  await tap(page, 'التقاط صورة');
  await tap(page, 'تم');
  await expect(top(page).getByRole('button', { name: 'تأكيد' })).toBeVisible();
  await page.goBack();
  await expect(returnedFiles(page)).toHaveCount(0);
  await expect.poll(readTrackStates).toEqual(['ended']);
});

test('a recording stops after 30 seconds, can be played, and is returned as a video', async ({ page }) => {
  await stopClock(page);
  await open(page, 'اختيار فيديو');
  const film = top(page).locator('video');
  await expect(film).toHaveJSProperty('readyState', 4);
  await tap(page, 'بدء التصوير');
  // The recorder needs real frames, which do not come from advancing the stopped clock.
  const pictures = () => film.evaluate((film: HTMLVideoElement) => film.getVideoPlaybackQuality().totalVideoFrames);
  const before = await pictures();
  await expect.poll(pictures).toBeGreaterThan(before + 10);
  await page.clock.runFor(29_000);
  await expect(top(page).getByRole('time')).toHaveText('00:29');
  await page.clock.runFor(1000);
  await expect(top(page).getByRole('button', { name: 'تشغيل' })).toBeVisible();
  // In real time the video is very short, so play it slowly.
  await film.evaluate((film: HTMLVideoElement) => Object.assign(film, { defaultPlaybackRate: 0.1, playbackRate: 0.1 }));
  await tap(page, 'تشغيل');
  await expect(top(page).getByRole('button', { name: 'إيقاف مؤقت' })).toBeVisible();
  await tap(page, 'تأكيد');
  await expect(returnedFiles(page)).toContainText(/^\w{20}\.(mp4|webm), video\/\1/);
});

/** Creates a file with the given duration in milliseconds. */
function silentFile(milliseconds: number, name = 'film.mp4') {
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

test('a video from the gallery can be at most 31 seconds long', async ({ page }) => {
  await stopClock(page);
  await open(page, 'اختيار فيديو');
  await chooseFiles(page, 'معرض الصور', silentFile(31_001));
  await expect(top(page)).toContainText('يجب ألا تتجاوز مدة الفيديو 30 ثانية');
  await tap(page, 'موافق');
  await chooseFiles(page, 'معرض الصور', { name: 'broken.mp4', mimeType: 'video/mp4', buffer: Buffer.from('no video') });
  await expect(page.getByRole('alert')).toContainText('لم تتم إضافة هذا الفيديو');
  await chooseFiles(page, 'معرض الصور', silentFile(31_000));
  await tap(page, 'تأكيد');
  await expect(returnedFiles(page)).toHaveText('film.mp4, video/mp4, 248 kB');
});

test('only the video that is too long is refused from a selection of files, and is named in the message', async ({
  page,
}) => {
  await open(page, 'اضغط هنا لرفع الصور');
  await chooseFiles(page, 'معرض الصور', [
    await plainPhoto(page, 400, 300),
    silentFile(30_001, 'long.mp4'),
    fileOf('phone-photo-sideways.jpg', 'image/jpeg'),
    silentFile(30_000, 'short.mp4'),
  ]);
  await tap(page, 'تم');
  await expect(top(page)).toContainText('long.mp4');
  await tap(page, 'موافق');
  await expect(returnedFiles(page)).toHaveText([/^short.mp4/, /^plain.png/, /^phone-photo-sideways.jpg/]);
});

test('a large video is compressed', async ({ page }) => {
  const film = fileOf('property-video-short.mp4', 'video/mp4');
  // A block of unused data, which players skip.
  const space = Buffer.alloc(8_000_000);
  space.writeUInt32BE(space.length);
  space.write('free', 4);
  await open(page, 'اضغط هنا لرفع الصور');
  await chooseFiles(page, 'معرض الصور', { ...film, buffer: Buffer.concat([film.buffer, space]) });
  await expect(returnedFiles(page)).toHaveText(/^property-video-short.mp4, video\/mp4, \d{1,3} kB$/);
});

test('the editor returns photos scaled down, upright and with a watermark, other files unchanged, and all in the same order', async ({
  page,
}) => {
  await page.goto(`${server.address}gallery/mediaScreens`);
  const plain = await plainPhoto(page, 400, 300);
  const broken = { name: 'broken.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('no photo') };
  await chooseFiles(page, 'الملفات', [
    fileOf('phone-photo-sideways.jpg', 'image/jpeg'),
    plain,
    broken,
    fileOf('property-video-short.mp4', 'video/mp4'),
    fileOf('property-plan.pdf', 'application/pdf'),
  ]);
  // The broken photo is removed, and the other files remain.
  await expect(top(page).getByRole('listitem')).toHaveCount(4);
  await tap(page, 'property-plan.pdf');
  await expect(top(page).getByRole('button', { name: 'تعديل' })).toHaveCount(0);

  await tap(page, 'plain.png');
  await tap(page, 'تعديل');
  await top(page).getByRole('radio', { name: '1:1' }).click();
  await tap(page, 'تم');
  await tap(page, 'تم');
  await expect(returnedFiles(page)).toHaveText([
    /^phone-photo-sideways.jpg, image\/jpeg/,
    /^plain.png, image\/jpeg/,
    'property-video-short.mp4, video/mp4, 574 kB',
    'property-plan.pdf, application/pdf, 60 kB',
  ]);
  const [upright, square] = [returnedFiles(page).nth(0).locator('img'), returnedFiles(page).nth(1).locator('img')];
  await expect.poll(() => sizeOf(upright)).toEqual([600, 800]);
  const [sky = 0, road = 0] = await blueness(upright);
  expect([sky > 30, road < 15]).toEqual([true, true]);
  await expect.poll(() => sizeOf(square)).toEqual([300, 300]);
  expect(await differenceFromWatermarked(square)).toBeLessThan(1);
});

test('a truncated photo is refused when it is chosen, and a video without a preview is displayed with its name', async ({
  page,
}) => {
  await stopClock(page);
  const { buffer, ...photo } = fileOf('phone-photo-sideways.jpg', 'image/jpeg');
  await open(page, 'اختيار صورة');
  await chooseFiles(page, 'معرض الصور', { ...photo, buffer: buffer.subarray(0, buffer.length / 2) });
  await expect(page.getByRole('alert')).toContainText('لم تتم إضافة هذه الصورة');
  await expect(top(page).getByRole('button', { name: 'تأكيد' })).toHaveCount(0);

  await page.goBack();
  await chooseFiles(page, 'الملفات', {
    name: 'film.mov',
    mimeType: 'video/quicktime',
    buffer: Buffer.from('no video'),
  });
  await expect(top(page).getByText('film.mov')).toHaveCount(2);
  await expect(top(page).getByRole('button', { name: 'إعادة التحميل' })).toHaveCount(0);
});

test('pictures of every shape are centered, also if they load late or the phone is rotated, and swiping only changes the picture', async ({
  page,
}) => {
  let sendPicture = () => {};
  await page.route('**/blog.jpg', async (route) => {
    await new Promise<void>((resolve) => {
      sendPicture = resolve;
    });
    await route.continue();
  });
  const finger = await page.context().newCDPSession(page);
  async function swipe(distance: number) {
    const now = Date.now() / 1000;
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', step: number) =>
      finger.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: type === 'touchEnd' ? [] : [{ x: 195 + distance * (step / 12 - 0.5), y: 420 }],
        // Events within an instant would be a faster swipe than any finger makes, and skip several pictures.
        timestamp: now + step / 10,
      });
    await touch('touchStart', 0);
    for (let step = 1; step <= 12; step++) await touch('touchMove', step);
    await touch('touchEnd', 13);
  }
  /** Distance of a picture from the center of the black area, in pixels. Other pictures are a screen away. */
  const distanceFromCentre = (place: number) =>
    returnedFiles(page)
      .nth(place)
      .evaluate((page) => {
        const middle = (element: Element | null) => {
          const { x = 0, y = 0, width = 0, height = 0 } = element?.getBoundingClientRect() ?? {};
          return [x + width / 2, y + height / 2] as const;
        };
        const [[x, y], [left, top]] = [middle(page.querySelector('img')), middle(page.closest('ul'))];
        return Math.round(Math.hypot(x - left, y - top));
      });
  const expectCentred = (place: number) => expect.poll(() => distanceFromCentre(place)).toBe(0);

  for (const [language, name, forward] of [
    ['ar', 'الصور', 300],
    ['en', 'photos', -300],
  ] as const) {
    await page.goto(`${server.address}gallery/mediaScreens`);
    if (language === 'en') await tap(page, 'English');
    await tap(page, name);
    await expectCentred(0);
    sendPicture();
    await expect(returnedFiles(page).first().locator('img')).toHaveJSProperty('naturalWidth', 1200);
    await expectCentred(0);
    await waitUntilTouchable(returnedFiles(page).first());
    // There is no picture before the first one, and the browser must not navigate back instead.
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

test('slides follow a swipe in reading direction, and then advance automatically in a loop', async ({ page }) => {
  await stopClock(page);
  for (const [language, distance] of [
    ['ar', 200],
    ['en', -200],
  ] as const) {
    await page.goto(`${server.address}gallery/ImagesVideosSlider`);
    if (language === 'en') await tap(page, 'English');
    const slides = top(page).locator('section', { hasText: 'Pictures With Video' }).getByRole('listitem');
    const expectSlide = (place: number) => expect(slides.nth(place)).toBeInViewport({ ratio: 0.95 });
    await waitUntilTouchable(slides.first());
    await expectSlide(0);

    const { x = 0, y = 0, width = 0 } = (await slides.first().boundingBox()) ?? {};
    await page.mouse.move(x + width / 2, y + 50);
    await page.mouse.down();
    await page.mouse.move(x + width / 2 + distance, y + 50, { steps: 5 });
    await page.mouse.up();
    await page.clock.runFor(2000);
    await expectSlide(1);
    for (const place of [2, 0]) {
      await page.clock.runFor(4000);
      await expectSlide(place);
    }
  }
});
