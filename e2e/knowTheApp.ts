import type { Page } from '@playwright/test';

/** Comes as somebody who has used the app before, and whom nothing keeps from the home map that opens by itself. */
export async function knowTheApp(page: Page): Promise<void> {
  await page.addInitScript(() => {
    localStorage.setItem('is_first_time_to_open_app', 'false');
    localStorage.setItem('is_first_time_tutotial', 'true');
  });
  await page.route('**/search/sponsored_ads', (route) => route.abort());
  // Whoever has not verified their account is asked to at each start.
  const later = page.getByRole('dialog').getByRole('button', { name: 'لاحقًا' });
  await page.addLocatorHandler(later, () => later.click());
}
