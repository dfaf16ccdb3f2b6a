// What a person sees of the app and touches in it.

import { expect, type Locator, type Page } from '@playwright/test';

/** The only entry of the stack that can be used. */
export const top = (page: Page): Locator => page.locator('main > section:not([inert])');

/** The one in front. Another that has been closed still fades out beside it. */
export const dialog = (page: Page): Locator => top(page).getByRole('dialog');

/** Until what has just come is fully there it takes no touch. A click waits for that, a raw touch does not. */
export const untilTouchable = (thing: Locator) => thing.click({ trial: true });

export const tap = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true }).click();

export const expectScreen = (page: Page, title: string) =>
  expect(top(page).getByRole('heading').first()).toHaveText(title);

/** By its bar, since a map has no heading. */
export const expectHome = (page: Page) =>
  expect(top(page).getByRole('button', { name: 'الرئيسية', exact: true })).toBeDisabled();

/** Loads the page anew, as a person does by mistake, and tells the browser, which asks, that they stay. */
export async function reloadAndStay(page: Page): Promise<void> {
  const question = page.waitForEvent('dialog');
  const reload = page.evaluate(() => location.reload());
  await (await question).dismiss();
  await reload;
}

/** As a phone throws a page away while its person is in another app, and loads it anew. */
export async function throwAway(page: Page): Promise<void> {
  page.once('dialog', (question) => question.accept());
  await page.reload();
}
