import type { Page } from '@playwright/test';
import type { DisplayableMission } from '@/features/missions/types';
import { confirm } from './flying';
import { expect, mission, openMissions, press, restart, test } from './test';

type Journal = { requests: { path: string; body: { incidentTime: string } }[] };
const REPORTS = '/mobileapi/user/incidentReports';

const fly = async (page: Page) => {
  await press(page, 'Next step');
  // Try again, because the press is lost if the step is redrawn at that moment.
  await expect(async () => {
    if (await page.getByText('Ready to launch').isVisible()) await confirm(page, 'Start Flight Timer');
    await expect(page.getByText('Currently In-Flight')).toBeVisible({ timeout: 3000 });
  }).toPass();
  await confirm(page, 'Slide to Stop Flight Timer');
};

const answer = async (page: Page, title: string) => {
  await expect(page.getByText(title)).toBeVisible();
  await press(page, 'OK');
};

test('an incident reaches the server once and with all its photos, although both are refused first and the app is ended', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await mission(page, 'Dam survey').click();
  await expect.poll(() => server.requests(/batter.* 200$/i)).not.toEqual([]);
  await expect(page.getByText('Loading Mission...')).toBeHidden();
  await confirm(page, 'Slide to Activate Mission');
  await expect.poll(() => server.requests(/flying 200$/)).toHaveLength(1);
  await confirm(page, 'Slide to Start Pre-Flight');
  await page.getByRole('button', { name: 'Select Battery Set' }).click();
  await page.getByRole('radio', { name: 'Reconcile later' }).click();
  await fly(page);
  await press(page, 'Fly Again');
  await context.clock.setSystemTime(Date.now() + 120_000);
  await fly(page);
  await press(page, 'Report Incident');

  await press(page, 'Start an Incident Report');
  await expect(page.getByRole('button', { name: 'NEXT', exact: true })).toBeDisabled();
  for (const name of ['Controlled Airspace Breach', 'Minor Injury to Person'])
    await page.getByRole('checkbox', { name }).click();
  await press(page, 'NEXT');
  await page.getByRole('textbox', { name: 'What happened?' }).fill('A gull struck the rotor.');
  await page.getByRole('heading', { name: 'Details' }).click(); // puts the keyboard away
  await press(page, 'BACK', 'NEXT');
  await expect(page.getByRole('textbox', { name: 'What happened?' })).toHaveValue('A gull struck the rotor.');
  await expect(page.getByText('Reported as "Minor Injury to Person"')).toBeVisible();
  await press(page, 'Take Photos', 'Open camera', 'Capture photo', 'Use Photo', 'Capture photo', 'Use Photo');
  await press(page, 'Cancel', 'Complete', 'NEXT');
  await page.getByRole('button', { name: 'Choose Flight: Flight 2' }).click();
  await page.getByRole('radio', { name: 'Flight 1' }).click();

  const submit = page.getByRole('button', { name: 'Submit an Incident Report' });
  await server.control('POST', 'rules', { path: `${REPORTS}/new`, times: 1, status: 500 });
  await submit.click();
  await answer(page, 'Oops, please check the input is correct');
  await server.control('POST', 'rules', { path: `${REPORTS}/new`, times: 1, delayMs: 500 });
  await server.control('POST', 'rules', { path: `${REPORTS}/*/attachments`, times: 1, status: 500 });
  await submit.dblclick();
  await answer(page, 'Not all photos were sent');

  const again = await restart(page);
  await press(again, 'NEXT');
  await expect(again.getByRole('textbox', { name: 'What happened?' })).toHaveValue('A gull struck the rotor.');
  await press(again, 'NEXT', 'Submit an Incident Report');
  await answer(again, 'Successfully submitted!');
  await expect(again.getByText('Flight Review')).toBeVisible();

  const ends = (await server.requests(/incidentReports/)).map((request) => request.split('/').at(-1));
  expect(ends).toEqual(['new 500', 'new 200', 'attachments 500', 'attachments 200', 'attachments 200']);
  const { requests } = await server.control<Journal>('GET', 'requests');
  const report = requests.findLast(({ path }) => path === `${REPORTS}/new`)?.body;
  expect(report).toMatchObject({ impacts: 'MINOR_INJURY_PERSON', missionId: 1001, pilotId: 7, rpaId: 41 });
  const logbook = await server.control<{ mission: DisplayableMission }>('GET', 'missions/1001');
  expect(Date.parse(report?.incidentTime ?? '')).toBe(Date.parse(logbook.mission.sorties[0]?.startTime ?? ''));
});
