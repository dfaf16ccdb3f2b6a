import type { Page } from '@playwright/test';

/**
 * How much JavaScript comes before the app draws anything, in bytes as they travel: compressed. What the next screen needs
 * is loaded while the person looks at the first.
 */
export async function codeOfFirstScreen(page: Page, address = '/'): Promise<number> {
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
