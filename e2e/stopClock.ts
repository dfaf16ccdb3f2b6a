import type { Page } from '@playwright/test';

/** Stops the page's timers, so that temporary messages stay visible until `page.clock` runs or resumes. */
export async function stopClock(page: Page): Promise<void> {
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 5000);
}
