import type { Page } from '@playwright/test';

/** What the app shows for some seconds stays, until `page.clock` runs or resumes. */
export async function stopClock(page: Page): Promise<void> {
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 5000);
}
