import { expect, openMissions, test } from './test';

test('a second tab leaves the files alone until the first is closed', async ({ page, context, server }) => {
  await openMissions(page, server);
  const second = await context.newPage();
  await second.goto('/');
  const line = second.getByText('Orvane is open in another tab.');
  await expect(line).toBeVisible();
  await expect(second.getByRole('button')).toHaveCount(0);

  await page.evaluate(() => window.device.app.flush());
  await page.close();
  await expect(second.getByText('Org last synced')).toBeVisible();
  await expect(line).toBeHidden();
});
