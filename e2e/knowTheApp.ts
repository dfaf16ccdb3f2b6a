import type { Page } from '@playwright/test';

interface Options {
  /** Whether the test looks at the map. Without a graphics card that takes its time to be drawn. */
  withMap?: boolean;
  /** What the person has not been shown yet: what the app is for, or the marks on the home screen. */
  isNewTo?: 'intro' | 'tutorial';
}

/**
 * Comes as somebody who has used the app before, and whom nothing keeps from the home screen that opens by itself. Hind alone
 * (`hindalmutairi`) has not verified her account, and is asked to there: what looks at that screen takes somebody else.
 */
export async function knowTheApp(page: Page, { withMap = false, isNewTo }: Options = {}): Promise<void> {
  await page.addInitScript((isNewTo) => {
    if (isNewTo !== 'intro') localStorage.setItem('is_first_time_to_open_app', 'false');
    if (isNewTo !== 'tutorial') localStorage.setItem('is_first_time_tutotial', 'true');
  }, isNewTo);
  await page.route('**/search/sponsored_ads', (route) => route.abort());
  if (!withMap) await page.route('**/services/maps/**', (route) => route.abort());
}
