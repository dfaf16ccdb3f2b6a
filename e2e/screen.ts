// Locators and actions for the app's user interface.

import { expect, type Locator, type Page } from '@playwright/test';

/** The top entry of the navigation stack, which is the only one that can be used. */
export const top = (page: Page): Locator => page.locator('main > section:not([inert])');

/** The open dialog. A dialog that was just closed may still be fading out next to it. */
export const dialog = (page: Page): Locator => top(page).getByRole('dialog');

/**
 * Waits until an element has stopped moving and can be touched. Playwright does this only for clicks, not for touches.
 */
export const waitUntilTouchable = (thing: Locator) => thing.click({ trial: true });

export const tap = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true }).click();

export const expectScreen = (page: Page, title: string) =>
  expect(top(page).getByRole('heading').first()).toHaveText(title);

/** Recognizes the home screen by its tab bar, because a map has no heading. */
export const expectHome = (page: Page) =>
  expect(top(page).getByRole('button', { name: 'الرئيسية', exact: true })).toBeDisabled();

/** Reloads the page as if by mistake, and cancels in the browser's confirmation dialog. */
export async function reloadAndStay(page: Page): Promise<void> {
  const question = page.waitForEvent('dialog');
  const reload = page.evaluate(() => location.reload());
  await (await question).dismiss();
  await reload;
}

/** Reloads the page as a phone does after it has discarded the tab in the background. */
export async function discardTab(page: Page): Promise<void> {
  page.once('dialog', (question) => question.accept());
  await page.reload();
}
