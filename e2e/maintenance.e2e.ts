import type { Page } from '@playwright/test';
import { showCard } from './flying';
import { button, expect, mission, openMissions, press, restart, test } from './test';

const showMaintenance = async (page: Page) => {
  await page.getByText('Tap to Open').click();
  await showCard(page, 'Maintenance');
};

test('maintenance recorded offline survives a restart and a refusal, and reaches the server once', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await mission(page, 'Bridge forms').click();
  await showMaintenance(page);
  await press(page, 'ADD MAINTENANCE ACTIVITY', 'Show the RPAs', 'Alpha', 'Propeller');
  await button(page, 'Show 2 of 3').dispatchEvent('click');
  await expect(page.getByRole('img', { name: 'Schematic' })).toBeVisible();

  await context.setOffline(true);
  for (const task of ['Inspect', 'Replace']) await page.getByLabel(`${task}: Propeller Front left`).click();
  await press(page, 'Note: Propeller Front left');
  await page.getByRole('textbox').fill('Chipped tip');
  await button(page, 'Save').last().click();
  await button(page, 'Show 3 of 3').dispatchEvent('click');
  await press(page, 'Serviceable', 'Save', 'Confirm');
  await expect(button(page, 'Declared Serviceable')).toBeVisible();

  const again = await restart(page);
  await showMaintenance(again);
  await button(again, 'Declared Serviceable').click();
  await expect(again.getByText('Chipped tip')).toBeVisible();
  expect(await server.requests(/maintenance/)).toEqual([]);

  const path = '/mobileapi/user/missions/1002/maintenance';
  await server.control('POST', 'rules', { path, times: 1, status: 500 });
  await context.setOffline(false);
  await expect(again.getByText('Failing to post the in-field maintenance')).toBeVisible();
  await press(again, 'OK');
  await context.setOffline(true);
  await expect.poll(() => again.evaluate(() => navigator.onLine)).toBe(false);
  await context.setOffline(false);
  await expect.poll(() => server.requests(/maintenance/)).toEqual([`POST ${path} 500`, `POST ${path} 200`]);
  await expect(button(again, 'Declared Serviceable')).toHaveCount(1);
  const stored = await server.control<{ mission: { maintenanceLogs: object[] } }>('GET', 'missions/1002');
  const tasks = ['Inspect', 'Replace'].map((name) => ({ taskType: { name }, notes: 'Chipped tip' }));
  expect(stored.mission.maintenanceLogs).toMatchObject([{ resourceId: 41, safeToUse: true, activities: [{ tasks }] }]);
});
