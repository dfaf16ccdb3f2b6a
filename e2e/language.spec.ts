import { expect, test } from '@playwright/test';

test('one tap turns the app to English and round, and a reload keeps it', async ({ page }) => {
  const root = page.locator('html');
  const title = page.getByRole('heading');

  await page.goto('/');
  await expect(title).toHaveText('لغة التطبيق');
  await expect(root).toHaveAttribute('dir', 'rtl');
  await expect(page.getByRole('radio', { name: 'العربية' })).toBeChecked();

  await page.getByText('English').click();
  for (const visit of ['first', 'second']) {
    await expect(title, visit).toHaveText('App language');
    await expect(root).toHaveAttribute('dir', 'ltr');
    await expect(root).toHaveAttribute('lang', 'en');
    await page.reload();
  }
});
