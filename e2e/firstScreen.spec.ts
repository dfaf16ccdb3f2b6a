import { expect, test } from '@playwright/test';
import { codeOfFirstScreen } from './firstScreen.ts';

test('the first screen needs little code, and none of the map’s', async ({ page }) => {
  const bytes = await codeOfFirstScreen(page);
  expect(bytes).toBeGreaterThan(50_000);
  expect(bytes).toBeLessThan(120_000);
});
