import type { Page } from '@playwright/test';
import type { DisplayableMission } from '@/features/missions/types';
import { buyPhone, expect, mission, openMissions, press, restart, type Server, slide, test } from './test';

const logbookOf = async (server: Server) =>
  (await server.control<{ mission: DisplayableMission }>('GET', 'missions/1001')).mission;

/**
 * Opens a mission. Waits for the battery sets, because a card covers the step while they load, and for the server's
 * version of the mission: a late one would contain the next change that the test makes there.
 */
const open = async (page: Page, server: Server, name: string) => {
  const answered = page.waitForResponse(/\/missions\/\d+$/);
  await mission(page, name).click();
  await answered;
  await expect.poll(() => server.requests(/batter.* 200$/i)).not.toEqual([]);
  await expect(page.getByText('Loading Mission...')).toBeHidden();
};

test('a mission flown without a connection reaches the logbook, although the app is ended in the air', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  // Opening the mission once downloads its documentation and battery sets.
  await open(page, server, 'Dam survey');
  await press(page, 'Back');
  await context.setOffline(true);
  const begin = Date.now();

  await mission(page, 'Dam survey').click();
  await slide(page, 'Slide to Activate Mission');
  await slide(page, 'Slide to Start Pre-Flight');
  await expect(page.getByText('2 / 3')).toBeVisible();
  await page.getByRole('button', { name: 'Select Battery Set' }).click();
  await page.getByRole('radio', { name: 'Set A' }).click();
  await expect(page.getByText('3 / 3')).toBeVisible();
  await press(page, 'Next step');
  await slide(page, 'Start Flight Timer');
  await expect(page.getByText('Currently In-Flight')).toBeVisible();

  await context.clock.setSystemTime(Date.now() + 600_000);
  const again = await restart(page);
  await expect(again.getByRole('timer')).toHaveText(/^10:[0-2]\d$/);
  await slide(again, 'Slide to Stop Flight Timer');
  await expect(again.getByRole('button', { name: /Flight #1 ?Duration 10:/ })).toBeVisible();
  await press(again, 'End All Flying', 'Yes');
  await expect(again.getByText('Mission Summary')).toBeVisible();
  await expect(again.getByText(/^# 1Ann .*Alpha10:\d\d$/)).toBeVisible();
  await press(again, 'Next step');
  await expect(again.getByText("You're offline — showing your last synced data.")).toBeVisible();
  expect((await logbookOf(server)).status).toBe('READY_TO_FLY');

  await context.setOffline(false);
  await press(again, 'Menu');
  await expect(again.getByText('You have no unsynced data on this device')).toBeVisible();
  const logbook = await logbookOf(server);
  expect(logbook).toMatchObject({
    status: 'COMPLETED',
    outcome: 'COMPLETED',
    sorties: [{ number: 1, status: 'COMPLETED', pilotId: 7, craftId: 41, batterySetId: 61 }],
  });
  const [flight] = logbook.sorties;
  const times = [logbook.actualStartTime, flight?.startTime, flight?.endTime, logbook.actualEndTime];
  const tensOfMinutes = times.map((time) => Math.abs(Math.round((Date.parse(time ?? '') - begin) / 600_000)));
  expect(tensOfMinutes).toEqual([0, 0, 1, 1]);
  expect(await server.requests(/complete \d+$/)).toHaveLength(1);
});

test('neither a tap nor a short drag takes a mission from another device; the keyboard does', async ({
  page,
  server,
}) => {
  const device = { deviceIdentifier: 'tablet', deviceName: 'Tablet' };
  await server.control('PATCH', 'missions/1001', { set: { status: 'ON_SITE' }, device });
  await openMissions(page, server);
  await open(page, server, 'Dam survey');
  await press(page, 'Slide to Takeover');
  await slide(page, 'Slide to Takeover', 0.6);
  await expect(page.getByText('You have read-only access')).toBeVisible();
  expect(await server.requests(/deviceRole/)).toEqual([]);
  await page.getByRole('button', { name: 'Slide to Takeover' }).press('Enter');
  await expect(page.getByText('Slide to Start Pre-Flight')).toBeVisible();
  await expect.poll(() => server.requests(/deviceRole 200$/)).not.toEqual([]);
});

test('if another phone has flown the open mission, the screen asks for the takeover and can stop that flight', async ({
  page,
  server,
}) => {
  await openMissions(page, server);
  await open(page, server, 'Dam survey');
  const flight = {
    ...{ id: 99001, unsavedId: null, number: 1, status: 'STARTED', pilotId: 7, craftId: 41, batterySetId: 61 },
    ...{ equipmentIds: [], unlistedEquipment: [], formResponses: {}, startTime: new Date(Date.now() - 300_000) },
  };
  const device = { deviceIdentifier: 'tablet', deviceName: 'Tablet' };
  await server.control('PATCH', 'missions/1001', { set: { status: 'FLYING', sorties: [flight] }, device });

  await page.getByRole('button', { name: 'Slide to Activate Mission' }).press('Enter');
  await expect(page.getByText('You have read-only access')).toBeVisible();
  expect(await server.requests(/deviceRole/)).toEqual([]);
  await page.getByRole('button', { name: 'Slide to Takeover' }).press('Enter');
  await expect(page.getByRole('timer')).toHaveText(/^0[56]:\d\d$/);
  await slide(page, 'Slide to Stop Flight Timer');
  await expect.poll(async () => (await logbookOf(server)).sorties).toMatchObject([{ id: 99001, status: 'COMPLETED' }]);
});

/** Chooses the battery set and takes off. */
const takeOff = async (page: Page) => {
  await page.getByRole('button', { name: 'Select Battery Set' }).click();
  await page.getByRole('radio', { name: 'Reconcile later' }).click();
  await press(page, 'Next step');
  await slide(page, 'Start Flight Timer');
};

test('a phone that lost its connection in the air hands the mission over, and takes it back', async ({
  page,
  context,
  browser,
  server,
}) => {
  const spare = await buyPhone(browser);
  for (const phone of [page, spare]) {
    await openMissions(phone, server);
    await open(phone, server, 'Dam survey');
  }
  await slide(page, 'Slide to Activate Mission');
  await slide(page, 'Slide to Start Pre-Flight');
  await takeOff(page);
  await expect.poll(async () => (await logbookOf(server)).sorties).toMatchObject([{ status: 'STARTED' }]);
  await context.setOffline(true);

  await slide(spare, 'Slide to Activate Mission');
  await slide(spare, 'Slide to Takeover');
  await slide(spare, 'Slide to Stop Flight Timer');
  await press(spare, 'Fly Again');
  await takeOff(spare);
  const landed = { number: 1, status: 'COMPLETED' };
  await expect
    .poll(async () => (await logbookOf(server)).sorties)
    .toMatchObject([landed, { number: 2, status: 'STARTED' }]);
  const [first] = (await logbookOf(server)).sorties;

  await context.setOffline(false);
  await slide(page, 'Slide to Takeover');
  await slide(page, 'Slide to Stop Flight Timer');
  await press(page, 'End All Flying', 'Yes');
  await expect(page.getByText('Mission Summary')).toBeVisible();
  await expect.poll(async () => (await logbookOf(server)).status).toBe('COMPLETED');
  const times = { startTime: first?.startTime, endTime: first?.endTime };
  expect((await logbookOf(server)).sorties).toMatchObject([
    { ...landed, ...times },
    { number: 2, status: 'COMPLETED' },
  ]);
  await spare.context().close();
});

test('the mission cannot go on until its conditions and every notice are accepted', async ({ page, server }) => {
  await openMissions(page, server);
  await open(page, server, 'Crane lift');
  await slide(page, 'Slide to Activate Mission');
  await expect(page.getByText('0 / 2')).toBeVisible();
  await page.getByRole('button', { name: 'Approval Conditions Checklist' }).click();
  await press(page, 'Accept');
  for (const notice of ['Crane works', 'Low flying']) {
    await expect(page.getByText('1 / 2')).toBeVisible();
    await expect(page.getByRole('button', { name: 'Next step' })).toBeDisabled();
    await page.getByRole('button', { name: notice }).click();
    await press(page, 'Acknowledge');
  }
  await expect(page.getByText('2 / 2')).toBeVisible();
  await press(page, 'Next step');
  await expect(page.getByText('Slide to Start Pre-Flight')).toBeVisible();
});

test('a flight that is stopped while its upload hangs reaches the server completely', async ({ page, server }) => {
  await openMissions(page, server);
  await open(page, server, 'Dam survey');
  await slide(page, 'Slide to Activate Mission');
  await expect.poll(() => server.requests(/flying 200$/)).toHaveLength(1);
  await slide(page, 'Slide to Start Pre-Flight');
  await page.getByRole('button', { name: 'Select Battery Set' }).click();
  await page.getByRole('radio', { name: 'Reconcile later' }).click();
  await press(page, 'Next step');
  await expect(page.getByText('Ready to launch')).toBeVisible();
  await server.control('POST', 'rules', {
    method: 'PUT',
    path: '/mobileapi/user/missions/*/flying',
    times: 1,
    delayMs: 5000,
  });
  await slide(page, 'Start Flight Timer');
  await slide(page, 'Slide to Stop Flight Timer');
  await press(page, 'End All Flying', 'Yes');
  await expect
    .poll(() => logbookOf(server))
    .toMatchObject({
      status: 'COMPLETED',
      sorties: [{ status: 'COMPLETED', batterySetId: null }],
    });
});
