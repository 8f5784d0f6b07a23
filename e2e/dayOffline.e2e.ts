import type { Locator, Page } from '@playwright/test';
import {
  amendFirstFlight,
  complete,
  depart,
  expectDayOnServer,
  type Logbook,
  land,
  listAnswers,
  noteMaintenance,
  prepare,
  submitIncident,
  takeOff,
  write,
} from './daySteps';
import { fillForm, takePhoto } from './flying';
import { beginPlan, chooseRpa, PLAN_NAME, planned, standAt } from './planning';
import { button, expect, mission, openMissions, press, type Server, test } from './test';

test.use({ contextOptions: { reducedMotion: 'reduce' } });
// A long test, with maps that are drawn without a graphics card.
test.slow();

const RIDGE_FORMS = 1102;

/** Restarts the app and checks that it shows the same element again. */
const outlive = async (shown: Locator) => {
  const page = shown.page();
  await expect(shown).toBeVisible();
  await page.evaluate(() => window.device.app.flush());
  await page.reload();
  await expect(shown).toBeVisible();
};

const getReady = async (page: Page, server: Server) => {
  await openMissions(page, server);
  await press(page, 'Menu', 'Switch Organisation');
  await button(page, 'Ridge Survey').click();
  await expect.poll(() => server.requests(/missionPlanning\/workflows 200/)).not.toEqual([]);
  await expect(page.getByText('Org last synced')).toBeVisible();
  await expect(mission(page, 'Ridge forms')).toBeVisible();
  await page.context().setOffline(true);
  await press(page, 'Menu');
  await expect(page.getByText('OFFLINE READY')).toBeVisible();
  await button(page, 'Ridge Survey, OFFLINE READY').click();
};

const flyThreeTimes = async (page: Page) => {
  await takeOff(page, 'Crest');
  await button(page, 'Flight note').click();
  await page.getByRole('textbox').fill('Steady');
  await outlive(page.getByRole('textbox'));
  await button(page, /Complete$/).click();
  // Only the screen in front is restored, with the list below it.
  await mission(page, 'still flying a mission').click();
  await outlive(page.getByRole('timer'));
  await land(page, 'Soft');
  await press(page, 'Fly Again');
  await takeOff(page, 'Spillway');
  await land(page, 'Hard');
  await press(page, 'Fly Again');
  await takeOff(page, 'Jetty');
  await button(page, 'Timeline: In-Flight').click();
  await press(page, 'Abort Flight', 'Yes');
};

const reportInVain = async (page: Page) => {
  await submitIncident(page);
  await expect(page.getByText('The report is kept on this device')).toBeVisible();
  await press(page, 'OK', 'Go back', 'BACK', 'Go back', 'Cancel');
  await outlive(button(page, 'Finish Unsent Incident Report'));
};

const planDraft = async (page: Page) => {
  await standAt(page);
  await beginPlan(page);
  await chooseRpa(page);
  await button(page, 'Crew Notes').click();
  await write(page, 'Crew Notes', 'Bring hats');
  await outlive(button(page, new RegExp(`^${PLAN_NAME} ?Mission Name`)));
  await press(page, 'Back');
};

const flyInstantMission = async (page: Page) => {
  await press(page, 'Plan a mission');
  await page.getByRole('tab', { name: 'Instant Mission' }).click();
  await expect(page.getByText('Airspace Check Unavailable')).toBeVisible();
  await press(page, 'Start Mission');
  await fillForm(page, 'Site check');
  await takePhoto(page, 'Site photo');
  await press(page, 'Start Flying');
  await outlive(page.getByRole('timer'));
  await press(page, 'Finish Flying');
  await fillForm(page, 'Debrief');
  await press(page, 'Complete Mission');
  await expect(page.getByText('Mission has been completed in the device')).toBeVisible();
  await press(page, 'Close', 'Back');
};

/** Sends the incident report, because a sync does not send it by itself. */
const sendReport = async (page: Page) => {
  await page.getByRole('tab', { name: 'Missions' }).click();
  await mission(page, 'Ridge forms').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Finish Unsent Incident Report' }).click();
  await press(page, 'Start an Incident Report', 'NEXT', 'NEXT', 'Submit an Incident Report');
  await expect(page.getByText('Successfully submitted!')).toBeVisible();
  await press(page, 'OK', 'Next step');
};

test('the work of a day without a connection reaches the server once, although the app is ended again and again', async ({
  page,
  context,
  server,
}) => {
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  const logbook = () => server.control<Logbook>('GET', `missions/${RIDGE_FORMS}`);

  await getReady(page, server);
  await test.step('prepare', async () => {
    await mission(page, 'Ridge forms').click();
    await depart(page);
    await outlive(button(page, 'Site check'));
    await prepare(page, ['Alpha', 'Bravo']);
    await button(page, 'Select Craft').click();
    await page.getByRole('radio', { name: 'Alpha' }).click();
    await outlive(button(page, /^Alpha ?RPA/));
  });
  await test.step('fly twice, abort once', () => flyThreeTimes(page));
  await test.step('amend a flight', () => amendFirstFlight(page));
  await test.step('note maintenance', () => noteMaintenance(page));
  await test.step('report an incident', () => reportInVain(page));
  await test.step('sign off and complete', () => complete(page));
  await test.step('plan a draft', () => planDraft(page));
  await test.step('fly an instant mission', () => flyInstantMission(page));
  await test.step('be warned of a logout', async () => {
    await outlive(button(page, 'Plan a mission'));
    await press(page, 'Menu', 'Logout');
    await expect(page.getByRole('alertdialog', { name: 'You have 3 unsynced missions' })).toBeVisible();
    await press(page, 'Cancel');
  });
  expect((await logbook()).mission.status).toBe('READY_TO_FLY');

  await test.step('sync', async () => {
    await context.setOffline(false);
    await expect(page.getByText('You have unsynced data on this device')).toBeVisible();
    await button(page, /^Ridge Survey, .*Close menu/).click();
    await sendReport(page);
    await press(page, 'Menu');
    await expect(page.getByText('You have no unsynced data on this device').filter({ visible: true })).toBeVisible();
  });

  const { mission: flown, documentation } = await logbook();
  await expectDayOnServer(server, flown);
  expect(listAnswers(documentation.missionDocumentation.formResponses)).toEqual([
    'post-mission 906 Watch for gulls',
    'pre-departure 902 ABC 123',
    'pre-mission 901 At the gate',
    'pre-mission 903 Ben',
    'pre-mission 904 Car park',
    'pre-mission 907 true',
    'pre-mission 907 true',
  ]);
  expect(await planned(server)).toMatchObject([{ status: 'DRAFT', crewNotes: 'Bring hats', craftIds: [51] }]);
  expect(errors).toEqual([]);
});
