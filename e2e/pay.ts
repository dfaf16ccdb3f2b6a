import { expect, type Page } from '@playwright/test';
import { dialog, tap } from './screen.ts';

/** Pays with a saved card on the payment screen. */
export async function payWith(page: Page, last4: string): Promise<void> {
  await chooseCard(page, last4);
  await typeCvv(page);
}

export async function chooseCard(page: Page, last4: string): Promise<void> {
  await tap(page, 'بطاقة ائتمانية');
  await tap(page, 'إتمام الدفع');
  await tap(page, new RegExp(`\\* ${last4}$`));
  await tap(page, 'إتمام الدفع');
}

/** The dialog for the CVV opens once the services have confirmed that there is something to pay. */
export async function typeCvv(page: Page): Promise<void> {
  await expect(dialog(page).getByRole('textbox', { name: 'CVV' })).toBeFocused();
  await page.keyboard.type('123');
  await page.keyboard.press('Enter');
}

/** Answers on the page of the card's bank. */
export const answerAtBank = (page: Page, answer: string) =>
  page.frameLocator('iframe').getByRole('button', { name: answer }).click();
