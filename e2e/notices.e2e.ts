import { expect, mission, openMissions, press, restart, test } from './test';

type Acknowledged = { noticeAcknowledgementList: { noticeId: number; personId: number }[] };

test('an acknowledgement survives a restart and reaches the server with the flight', async ({ page, server }) => {
  test.slow(); // three maps are drawn without a graphics card
  await openMissions(page, server);
  await mission(page, 'Crane lift').click();
  await mission(page, 'Tap to Open').click();
  await press(page, 'Crane works, Works, Ack. Required', 'Acknowledge');
  await expect(page.getByRole('button', { name: 'Crane works, Works, Acknowledged' })).toBeVisible();

  const next = await restart(page);
  await next.getByRole('button', { name: 'Slide to Activate Mission' }).press('Enter');
  await expect
    .poll(async () => (await server.control<{ mission: Acknowledged }>('GET', 'missions/1003')).mission)
    .toMatchObject({ noticeAcknowledgementList: [{ noticeId: 701, personId: 7 }] });
});
