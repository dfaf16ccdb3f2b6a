import type { Page } from '@playwright/test';

/** How much JavaScript comes before the first screen shows, in bytes as they travel: compressed. */
export async function codeOfFirstScreen(page: Page, address = '/'): Promise<number> {
  await page.goto(address);
  await page.locator('main section').first().waitFor();
  return page.evaluate(() => {
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    return loaded
      .filter(({ name }) => name.endsWith('.js'))
      .reduce((bytes, { encodedBodySize }) => bytes + encodedBodySize, 0);
  });
}
