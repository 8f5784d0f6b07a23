import { refreshMissions } from '@/features/missions/actions/list';
import { expect, mission, openMissions, press, test, work } from './test';

test('going back from a mission shows the list where it was, with the changes of the office', async ({
  page,
  server,
}) => {
  await server.control('POST', 'reset', { extraMissions: 60 });
  await server.control('PATCH', 'missions/1230', { set: { name: 'Weir survey' } });
  await openMissions(page, server);
  const card = mission(page, 'Weir survey');
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 300);
    await expect(card).toBeInViewport({ ratio: 1, timeout: 300 });
  }).toPass();
  await card.click();
  await expect(page.getByText('Mission is Ready')).toBeVisible();
  await server.control('PATCH', 'missions/1230', { set: { name: 'Weir repair' } });
  await work(page, refreshMissions(true));
  await expect(page.getByText('Weir repair').last()).toBeVisible();
  await press(page, 'Back');
  await expect(mission(page, 'Weir repair')).toBeInViewport({ ratio: 1 });
});
