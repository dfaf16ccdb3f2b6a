import type { Page } from '@playwright/test';

/**
 * Returns how much JavaScript is loaded before the app draws anything, in compressed bytes. The code of the next screen
 * is loaded while the user looks at the first one.
 */
export async function measureFirstScreenCode(page: Page, address = '/'): Promise<number> {
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('main')) return;
      observer.disconnect();
      performance.mark('drawn');
    }).observe(document, { childList: true, subtree: true });
  });
  await page.goto(address);
  await page.locator('main').waitFor();
  return page.evaluate(() => {
    const drawn = performance.getEntriesByName('drawn')[0]?.startTime ?? 0;
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    return loaded
      .filter(({ name, startTime }) => name.endsWith('.js') && startTime < drawn)
      .reduce((bytes, { encodedBodySize }) => bytes + encodedBodySize, 0);
  });
}
