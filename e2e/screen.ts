// What a person sees of the app and touches in it.

import { expect, type Locator, type Page } from '@playwright/test';

/** The only entry of the stack that can be used. */
export const top = (page: Page): Locator => page.locator('main > section:not([inert])');

export const tap = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true }).click();

/** With `options`, for a step that is tried again when the screen does not come soon. */
export const expectScreen = (page: Page, title: string, options?: { timeout: number }) =>
  expect(top(page).getByRole('heading').first()).toHaveText(title, options);

/** By its bar, since a map has no heading. */
export const expectHome = (page: Page) =>
  expect(top(page).getByRole('button', { name: 'الرئيسية', exact: true })).toBeDisabled();
