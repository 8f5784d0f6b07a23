import type { Page } from '@playwright/test';
import { expect, openMissions, press, restart, type Server, test } from './test';

const UPLOAD = { method: 'POST', path: '/mobileapi/flightLogs' };
const uploads = (server: Server) => server.requests(/^POST \/mobileapi\/flightLogs 204$/);

/**
 * Opens a side-loaded app on Android, in an organisation that collects logs. The access to the files is not granted
 * yet.
 */
const openOnAndroid = async (page: Page, server: Server, entry: string) => {
  await server.control('PATCH', 'organisations/12', { featureFlags: ['rpaLogCollection'] });
  await openMissions(page, server);
  await page.evaluate(() => {
    window.device.sideLoaded.play({ granted: false });
    return window.device.app.flush();
  });
  await page.reload();
  await press(page, 'Menu', entry);
};

const writeOldLogs = async (page: Page, ...days: number[]) => {
  for (const day of days)
    await page.evaluate((time) => window.device.sideLoaded.writeLog(time), Date.UTC(2020, 5, day));
};

test('historical logs: only what the server lacks is uploaded, also after a failure', async ({
  page,
  context,
  server,
}) => {
  const found = (count: number) =>
    expect(page.getByText(`Found ${count} unidentified flight logs for the search period.`)).toBeVisible();
  await openOnAndroid(page, server, 'Collect All Logs');
  await press(page, 'Grant Permissions', 'Continue', 'Start Date');
  await page.getByLabel('Date', { exact: true }).and(page.locator('input')).fill('2020-01-01');
  await press(page, 'OK', 'End Date', 'OK');
  await writeOldLogs(page, 1, 2, 3);
  await press(page, 'Search', 'UPLOAD', 'DONE', 'New Search');

  await writeOldLogs(page, 4, 5, 6, 7, 8);
  await server.control('POST', 'rules', { ...UPLOAD, times: 2, delayMs: 1 });
  await server.control('POST', 'rules', { ...UPLOAD, times: 1, status: 500 });
  await press(page, 'Search');
  await found(5);
  await press(page, 'UPLOAD');
  await expect(page.getByText('Operation is unsuccessful, please try again.')).toBeVisible();
  await press(page, 'RETRY', 'Search');
  await found(3);
  await press(page, 'UPLOAD');
  await expect(page.getByText('Successfully uploaded!')).toBeVisible();
  await press(page, 'DONE');
  await expect(page.getByText('3 of 3 Flight Logs Uploaded')).toBeVisible();
  await expect(page.getByText('100.00%')).toBeVisible();
  expect(await uploads(server)).toHaveLength(8);

  await press(page, 'Back');
  await context.setOffline(true);
  await press(page, 'Menu', 'Collect All Logs');
  await expect(page.getByText("Unfortunately we couldn't find a network connection.")).toBeVisible();
  await press(page, 'DISMISS');
  await expect(page.getByText('Historical Flights')).toBeHidden();
});

test('flight logging goes on after a restart, and can be stopped once its log is on the server', async ({
  page,
  server,
}) => {
  await openOnAndroid(page, server, 'Flight Logging');
  await page.getByRole('button', { name: 'Tap to grant permissions.' }).click();
  await press(page, 'Continue', 'Start Flight Logging');
  await expect(page.getByText('Flight logging started from')).toBeVisible();
  await page.evaluate(async () => {
    await window.device.sideLoaded.writeLog();
    window.device.backgroundTask.tick();
  });
  await expect(page.getByLabel('1 Flight Logs waiting to be Synced')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Stop Flight Logging' })).toBeDisabled();
  expect(await uploads(server)).toEqual([]);

  const again = await restart(page);
  await expect(again.getByLabel('0 Flight Logs waiting to be Synced')).toBeVisible();
  await expect(again.getByLabel('1 Flight Logs Collected')).toBeVisible();
  expect(await uploads(server)).toHaveLength(1);
  await press(again, 'Stop Flight Logging');
  await expect.poll(() => again.evaluate(() => window.device.backgroundTask.isRunning())).toBe(false);
});
