import { expect, mission, openMissions, press, test, work } from './test';

const RIDGE_SURVEY = 13;

test('a swipe on a card asks whether to clone it, and does not open it', async ({ page, server }) => {
  await openMissions(page, server);
  await work(page, { type: 'change_organisation', payload: { newOrgId: RIDGE_SURVEY } });
  const card = mission(page, 'Ridge forms');
  const question = page.getByText('Do you want to clone this mission?');
  // Try again, because the row closes by itself until the organisation's planning details have come.
  await expect(async () => {
    await card.hover({ position: { x: 40, y: 30 }, timeout: 3000 });
    const { x, y } = (await card.boundingBox()) as { x: number; y: number };
    await page.mouse.down();
    await page.mouse.move(x + 240, y + 30, { steps: 8 });
    await page.mouse.up();
    await expect(question).toBeVisible({ timeout: 3000 });
  }).toPass({ timeout: 25000 });
  await press(page, 'No');
  await expect(card).toBeVisible();
});
