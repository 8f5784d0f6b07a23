import { expect, mission, openMissions, restart, test } from './test';

test('without a connection the app starts with the stored missions, and shows the newest once it has one', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await context.setOffline(true);
  await server.control('PATCH', 'missions/1001', { set: { name: 'Weir survey' } });
  const again = await restart(page);
  const offline = again.getByText("You're offline — showing your last synced data.");
  await expect(offline).toBeVisible();
  await expect(mission(again, 'Dam survey')).toBeVisible();
  await expect(again.getByRole('button', { name: 'Try again' })).toBeVisible();

  await context.setOffline(false);
  await expect(offline).toBeHidden();
  await expect(mission(again, 'Weir survey')).toBeVisible();
  await expect(again.getByText('Failed to refresh mission list')).toBeHidden();
});
