import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { expectScreen, tap, top } from './screen.ts';

/** Goes from home to the first screen, `next`, that comes after the category and the place of an advertisement. */
export async function beginCampaign(page: Page, category: string, next: string): Promise<void> {
  await tap(page, 'قائمة الخدمات');
  await top(page).getByText('إضافة إعلان').click();
  await tap(page, 'موافق');
  await tap(page, category);
  await tap(page, 'موافق');
  await tap(page, 'أتعهد بدفع الرسوم');
  const place = top(page).getByRole('searchbox');
  await place.fill('شارع العليا');
  await place.press('Enter');
  await tap(page, 'تحديد موقع العقار');
  await expectScreen(page, next);
}

export const photo = (name: string) => ({
  name,
  mimeType: 'image/jpeg',
  buffer: readFileSync(new URL('media/phone-photo-sideways.jpg', import.meta.url)),
});
