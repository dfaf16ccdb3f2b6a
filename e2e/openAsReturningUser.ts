import type { Page } from '@playwright/test';

interface Options {
  /** Whether the test needs the map, which is slow without a graphics card. */
  withMap?: boolean;
  /**
   * What the user has not seen yet: the introduction, or the tutorial on the home screen. By default, both are skipped.
   */
  isNewTo?: 'intro' | 'tutorial';
}

/**
 * Prepares the page for a returning user, without the dialogs and ads that would open above the home screen. Only Hind
 * (`hindalmutairi`) is still asked to verify her account, so tests of the home screen need another user.
 */
export async function openAsReturningUser(page: Page, { withMap = false, isNewTo }: Options = {}): Promise<void> {
  await page.addInitScript((isNewTo) => {
    if (isNewTo !== 'intro') localStorage.setItem('is_first_time_to_open_app', 'false');
    if (isNewTo !== 'tutorial') localStorage.setItem('is_first_time_tutotial', 'true');
  }, isNewTo);
  await page.route('**/search/sponsored_ads', (route) => route.abort());
  if (!withMap) await page.route('**/services/maps/**', (route) => route.abort());
}
