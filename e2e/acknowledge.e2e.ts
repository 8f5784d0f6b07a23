import { expect, mission, openMissions, press, restart, slide, test } from './test';

const HOUR = 3_600_000;

test('an acknowledged authorisation stays acknowledged after a restart, and expires with its time', async ({
  page,
  server,
}) => {
  const [startTime, endTime] = [-HOUR, HOUR].map((offset) => new Date(Date.now() + offset).toISOString());
  await server.control('PATCH', 'missions/1016', { authorisation: { id: 55, startTime, endTime } });
  await openMissions(page, server);
  await mission(page, 'Tower').click();
  await page.getByRole('button', { name: 'Tap to Open' }).click();
  await press(page, 'Show 4 of 8');
  await page.getByRole('button', { name: 'View Details' }).click();
  await expect(page.getByText('Good to Fly')).toBeVisible();
  await expect(page.getByText('CASA Automated Authorisation Instrument Created 55')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Acknowledge' })).toBeHidden();
  await press(page, 'Back', 'Back');

  await slide(page, 'Slide to Activate Mission');
  const row = { name: 'Authorisation Acknowledgement' };
  await page.getByRole('button', row).click();
  await page.setViewportSize({ width: 568, height: 320 });
  await expect(page.getByText('Good to Fly')).toBeInViewport({ ratio: 1 });
  await press(page, 'Acknowledge');
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(page.getByRole('button', { name: 'Next step' })).toBeEnabled();

  const next = await restart(page);
  await expect(next.getByRole('button', { name: 'Next step' })).toBeEnabled();
  await next.clock.setFixedTime(Date.now() + 2 * HOUR);
  await next.getByRole('button', row).click();
  await expect(next.getByText('Outside Authorised Time')).toBeVisible();
  // The app starts on this screen. No other screen has worked with a time before.
  await expect((await restart(next)).getByText('Outside Authorised Time')).toBeVisible();
  expect(await server.requests(/authoris/i)).toEqual([]);
});
