import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, type Page } from '@playwright/test';
import { build, type Rollup } from 'vite';
import { test } from './test.ts';

const pathOf = (file: string) => fileURLToPath(new URL(file, import.meta.url));
const contentOf = (file: string) => readFileSync(pathOf(`media/${file}`)).toString('base64');

declare const app: typeof import('#platform/thumbnails.ts');
// Run the tests one after the other, so that they share one build.
test.describe.configure({ mode: 'default' });

let script: string;

test.beforeAll(async () => {
  const [built] = (await build({
    configFile: false,
    logLevel: 'error',
    build: {
      write: false,
      lib: { entry: pathOf('../app/platform/thumbnails.ts'), formats: ['iife'], name: 'app' },
    },
  })) as Rollup.RollupOutput[];
  script = built?.output[0].code ?? '';
});

test.beforeEach(async ({ page }) => {
  await page.goto('about:blank');
  await page.addScriptTag({ content: script });
});

type Colour = { red: number; green: number; blue: number };
type Thumbnail = { type: string; width: number; height: number; corners: Colour[] };

/** Returns the thumbnail's properties, and the colours of its corners clockwise from the top left. */
function thumbnailOf(page: Page, kind: 'ofPicture' | 'ofVideo', content: string): Promise<Thumbnail | undefined> {
  return page.evaluate(
    async ([kind, content]) => {
      const file = new Blob([Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0))]);
      const thumbnail = await app.thumbnails[kind](file);
      if (!thumbnail) return undefined;
      const { width, height } = await createImageBitmap(thumbnail);
      const context = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
      context.drawImage(await createImageBitmap(thumbnail), 0, 0);
      const corners = [
        [5, 5],
        [width - 5, 5],
        [width - 5, height - 5],
        [5, height - 5],
      ].map(([x = 0, y = 0]) => {
        const [red = 0, green = 0, blue = 0] = context.getImageData(x, y, 1, 1).data;
        return { red, green, blue };
      });
      return { type: thumbnail.type, width, height, corners };
    },
    [kind, content] as const,
  );
}

const small = { type: 'image/jpeg', width: 140, height: 140 };

test('a photo stored sideways is upright in its thumbnail', async ({ page }) => {
  const thumbnail = await thumbnailOf(page, 'ofPicture', contentOf('phone-photo-sideways.jpg'));
  expect(thumbnail).toMatchObject(small);
  const blueness = thumbnail?.corners.map(({ red, blue }) => blue - red) ?? [];
  const [sky, road] = [blueness.slice(0, 2), blueness.slice(2)];
  expect(Math.min(...sky)).toBeGreaterThan(30);
  expect(Math.max(...road)).toBeLessThan(15);
});

test('a thumbnail picks single pixels instead of blending them', async ({ page }) => {
  // The red pixels, in every tenth column and every twentieth row, are those that the thumbnail should pick. All others
  // are blue.
  const content = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(1400, 2800);
    const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
    context.fillStyle = 'blue';
    context.fillRect(0, 0, 1400, 2800);
    context.fillStyle = 'red';
    for (let x = 0; x < 1400; x += 10) for (let y = 0; y < 2800; y += 20) context.fillRect(x, y, 1, 1);
    const bytes = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
    return btoa(bytes.reduce((text, byte) => text + String.fromCharCode(byte), ''));
  });
  const thumbnail = await thumbnailOf(page, 'ofPicture', content);
  for (const { red, blue } of thumbnail?.corners ?? []) expect([red > 240, blue < 15]).toEqual([true, true]);
  expect(thumbnail).toMatchObject(small);
});

test('the thumbnail of a video is its first frame; a text file is refused', async ({ page }) => {
  const thumbnail = await thumbnailOf(page, 'ofVideo', contentOf('property-video-short.mp4'));
  expect(thumbnail).toMatchObject(small);
  expect(new Set(thumbnail?.corners.map((corner) => JSON.stringify(corner))).size).toBeGreaterThan(1);

  const text = Buffer.from('neither').toString('base64');
  expect(await thumbnailOf(page, 'ofVideo', text)).toBeUndefined();
  await expect(thumbnailOf(page, 'ofPicture', text)).rejects.toThrow('could not be decoded');
});
