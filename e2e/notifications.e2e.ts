import type { Page } from '@playwright/test';
import { button, expect, openMissions, press, restart, test } from './test';

const openHistory = async (page: Page) => {
  await press(page, 'Notifications, some unread');
  await page.getByRole('tab', { name: 'History' }).click();
};

test('a notification read offline stays read after a restart, and the server is told once', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await press(page, 'Notifications, some unread');
  await expect(button(page, /^Mark as read/)).toHaveCount(3);

  await context.setOffline(true);
  await press(page, 'Mark as read: Crane lift');
  await expect(button(page, /^Mark as read/)).toHaveCount(2);

  const again = await restart(page);
  await openHistory(again);
  await expect(button(again, 'Read, waiting to be synced: Crane lift')).toBeVisible();

  await context.setOffline(false);
  await expect(button(again, 'Read: Crane lift')).toBeVisible();
  expect(await server.requests(/^POST .*\/notifications\//)).toEqual(['POST /mobileapi/user/notifications/8002 200']);
});

test('a notification opens its mission, even if the device does not have it yet', async ({ page, server }) => {
  await server.control('POST', 'rules', { method: 'GET', path: '/mobileapi/user/missions', status: 200, body: [] });
  // Delayed, so that the first refresh ends before the app knows whose notifications to fetch.
  await server.control('POST', 'rules', { path: '/mobileapi/user/organisations', delayMs: 500 });
  await openMissions(page, server);
  await press(page, 'Notifications, some unread');
  await button(page, 'Dam survey You were added to the crew').click();
  await expect(page.getByText('Activate the mission when you are ready')).toBeVisible();
});
