// Measures what markers cost on the map in a browser without a graphics card, compared with the same map without
// markers.

import { chromium } from '@playwright/test';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import type { testPage as TestPage } from '../../e2e/map/testPage.tsx';
import { serveTestPage } from '../../e2e/serveTestPage.ts';
import { findChromium } from '../chromium.mjs';

declare const testPage: typeof TestPage;

const services = await startServices({ ...readSettings({ PORT: '0', SEEDS: 'off' }), dataDir: undefined });
const server = await serveTestPage('map/testPage.tsx', services.address);
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
await page.goto(server.address);
await page.getByText('Data from').waitFor({ state: 'attached' });
await page.getByRole('status').waitFor({ state: 'detached' });

/** Displays markers with this number of different prices. Returns how long this takes in milliseconds. */
const show = (markers: number, prices: number) =>
  page.evaluate(
    async ([markers, prices]) => {
      const { controller, showMarkers, campaignMarkerBitmap, GeoPoint } = testPage;
      const made = Array.from({ length: markers }, (_, index) => ({
        id: `${index}`,
        position: new GeoPoint(24.6 + 0.2 * Math.random(), 46.6 + 0.2 * Math.random()),
        picture: campaignMarkerBitmap('#1e4488', `${(index % prices) / 10} ألف`, 'white'),
      }));
      const start = performance.now();
      showMarkers(made);
      await controller.mapLibreMap?.once('render');
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      return Math.round(performance.now() - start);
    },
    [markers, prices] as const,
  );

/** Counts the frames drawn during a pan of two seconds, and how many of them came late. */
const pan = () =>
  page.evaluate(async () => {
    const { mapLibreMap } = testPage.controller;
    let isMoving = true;
    mapLibreMap?.panBy([400, 300], { duration: 2000 }).once('moveend', () => {
      isMoving = false;
    });
    const times: number[] = [];
    while (isMoving) times.push(await new Promise<number>(requestAnimationFrame));
    const late = times.filter((time, index) => time - (times[index - 1] ?? time) > 25).length;
    return `${times.length} frames, ${late} late`;
  });

const all = await show(5000, 3000);
console.info(
  `Showing 5000 markers with 3000 prices takes ${all} ms (without markers ${await show(0, 1)} ms, limit 2000 ms)`,
);
const without = await pan();
await show(50, 50);
console.info(`Panning with 50 markers: ${await pan()} (without markers: ${without})`);

await browser.close();
await server.close();
await services.close();
