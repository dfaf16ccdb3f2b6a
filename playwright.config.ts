import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.mjs';

const port = Number(process.env.E2E_PORT ?? 8791);
const baseURL = `http://127.0.0.1:${port}`;

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.spec.ts',
  fullyParallel: true,
  // Each browser draws maps without a graphics card, and so keeps two cores busy.
  workers: '50%',
  // The one limit of time for all: a fault ends a test late on a busy machine, and none fails for being slow.
  timeout: 300_000,
  expect: { timeout: 60_000 },
  retries: process.env.CI ? 1 : 0,
  reporter: process.env.CI ? [['list']] : [['line']],
  use: {
    baseURL,
    // As on a device that has seen the app before.
    storageState: {
      cookies: [],
      origins: [{ origin: baseURL, localStorage: [{ name: 'is_first_time_to_open_app', value: 'false' }] }],
    },
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    // A test that needs the app's own one allows it.
    serviceWorkers: 'block',
    locale: 'ar-SA',
    timezoneId: 'Asia/Riyadh',
    screenshot: 'only-on-failure',
    trace: 'retain-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--no-first-run',
        // A camera that sees a moving figure, and may always be used.
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
      ],
    },
  },
  // A server of its own, on an empty data folder that goes with it.
  webServer: {
    command: 'node --import tsx e2e/server.ts',
    url: baseURL,
    env: { PORT: String(port) },
    gracefulShutdown: { signal: 'SIGTERM', timeout: 5000 },
    stdout: 'ignore',
    stderr: 'pipe',
  },
});
