// Measures how long it takes to add the watermark to a photo of 12 megapixels, compared with only decoding and encoding
// it, and whether the page stays responsive.

import { chromium } from '@playwright/test';
import type { measure as Measure } from '../../e2e/photos/testPage.ts';
import { serveTestPage } from '../../e2e/serveTestPage.ts';
import { findChromium } from '../chromium.mjs';

declare const measure: typeof Measure;

const server = await serveTestPage('photos/testPage.ts');
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
await page.goto(server.address);
const { bare, marked, longestStop } = await page.evaluate(() => measure());
await browser.close();
await server.close();

console.info(`Decoding and encoding a photo: ${bare.toFixed(0)} ms`);
console.info(`The same with a watermark: ${marked.toFixed(0)} ms (${(marked / bare).toFixed(2)} times as long)`);
console.info(`Longest time that the page did not respond: ${longestStop.toFixed(0)} ms`);
