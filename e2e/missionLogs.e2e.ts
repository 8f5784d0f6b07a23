import { confirm } from './flying';
import { expect, mission, openMissions, press, restart, test } from './test';

type Upload = { path: string; status: number; query: Record<string, string[]> };

test("the logs written during a flight reach the server as that flight's", async ({ page: first, server }) => {
  await server.control('PATCH', 'organisations/12', { featureFlags: ['dummy-log-files'] });
  await openMissions(first, server);
  await first.evaluate(() => window.device.sideLoaded.play());
  const page = await restart(first);

  await mission(page, 'Dam survey').click();
  await confirm(page, 'Slide to Activate Mission');
  await confirm(page, 'Slide to Start Pre-Flight');
  await page.getByRole('button', { name: 'Select Battery Set' }).click();
  await page.getByRole('radio', { name: 'Set A' }).click();
  await expect(page.getByText('3 / 3')).toBeVisible();
  await press(page, 'Next step');
  await confirm(page, 'Start Flight Timer');
  await expect(page.getByText('Currently In-Flight')).toBeVisible();
  await press(page, 'Start flight logging');
  await expect
    .poll(() => page.evaluate(async () => (await window.device.files.paths()).join()))
    .toContain('dummyFlightLogs/DJI');
  await press(page, 'Logging');
  await page.evaluate(() => window.device.sideLoaded.writeLog());
  // Wait some seconds, because a flight's times are whole seconds.
  await expect(page.getByRole('timer')).toHaveText(/00:(0[5-9]|[1-5]\d)/);

  await server.control('POST', 'rules', { path: '/mobileapi/flightLogs', status: 500 });
  await confirm(page, 'Slide to Stop Flight Timer');
  await expect(page.getByRole('button', { name: /Flight #1 .* 2 Flight Logs Collected/ })).toBeVisible();
  await server.control('DELETE', 'rules');
  await press(page, 'Check For Logs');

  const uploads = async () =>
    (await server.control<{ requests: Upload[] }>('GET', 'requests')).requests
      .filter(({ path, status }) => path === '/mobileapi/flightLogs' && status === 204)
      .map(({ query }) => `${query.fileName?.[0]?.slice(-3)} ${query.missionId} ${query.flightId}`);
  await expect.poll(uploads).toHaveLength(2);
  const { sorties } = (await server.control<{ mission: { sorties: { id: number }[] } }>('GET', 'missions/1001'))
    .mission;
  expect((await uploads()).sort()).toEqual([`csv 1001 ${sorties[0]?.id}`, `txt 1001 ${sorties[0]?.id}`]);
});
