import type { Page } from '@playwright/test';
import type { DisplayableMission } from '@/features/missions/types';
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
import { mapNamed } from './maps';
import { chooseRpa, chooseWorkflow, PLAN_NAME, planned, standAt } from './planning';
import { button, expect, mission, openMissions, press, type Server, test } from './test';

test.use({ contextOptions: { reducedMotion: 'reduce' } });
// A long test, with maps that are drawn without a graphics card.
test.slow();

const FULL_PAPERWORK = 302;

const pullToRefresh = async (page: Page) => {
  await page
    .getByRole('heading', { name: /^(DRAFT|UPCOMING|OVERDUE)$/ })
    .first()
    .hover();
  await page.mouse.down();
  await page.mouse.move(150, 380, { steps: 4 });
  await page.mouse.up();
};

const planFromCheck = async (page: Page) => {
  await press(page, 'Menu', 'Switch Organisation');
  await button(page, 'Ridge Survey').click();
  await press(page, 'Check airspace');
  await expect(button(page, 'Airspace check result')).toBeDisabled();
  await mapNamed('Airspace map').lookAt(page, [149.1, -35.3]);
  await page.mouse.click(150, 250);
  await press(page, 'OK', 'Airspace check result');
  await expect(page.getByText('CLEAR FOR TAKEOFF')).toBeVisible();
  await press(page, 'Plan');

  await expect(button(page, /\(AUS-Ex\) ?Workflow/), "a workflow of the check's ruleset").toBeVisible();
  await button(page, /Mission Name$/).click();
  await write(page, 'Mission Name', PLAN_NAME);
  await page.keyboard.press('Enter');
  await button(page, /Operation Type/).click();
  await press(page, 'Survey');
  await chooseWorkflow(page, 'One approval');
  await chooseRpa(page);
  await fillForm(page, 'Authority request', 'Close to the weir');
  await press(page, 'Submit');
  await expect(mission(page, 'SUBMITTED last sync')).toContainText(PLAN_NAME);
};

/**
 * The office approves the plan, and then changes its workflow, because none in the demo has both an approval and every
 * form.
 */
const approve = async (server: Server) => {
  await expect.poll(() => planned(server)).toMatchObject([{ approvals: [{ status: 'PENDING' }] }]);
  const [{ id }] = (await planned(server)) as [DisplayableMission];
  await server.control('PATCH', `missions/${id}`, { approval: { status: 'APPROVED', conditions: ['Stay low'] } });
  await server.control('PATCH', `missions/${id}`, { missionWorkflowVersionId: FULL_PAPERWORK });
  const news = { subject: PLAN_NAME, action: 'Olga Reed approved the mission', reference: `missions/${id}` };
  await server.control('POST', 'notifications', { userId: 7, organisationId: 13, ...news });
  return id;
};

const flyInstantMission = async (page: Page) => {
  await press(page, 'Plan a mission');
  await page.getByRole('tab', { name: 'Instant Mission' }).click();
  await page.getByText(/^Last updated/).waitFor();
  await press(page, 'Start Mission');
  await fillForm(page, 'Site check');
  await takePhoto(page, 'Site photo');
  await press(page, 'Start Flying');
  await expect(page.getByRole('timer')).toHaveText(/:(0[1-9]|[1-5]\d)$/);
  await press(page, 'Finish Flying');
  await fillForm(page, 'Debrief');
  await press(page, 'Complete Mission', 'Close', 'Back');
};

const lookAroundAndLeave = async (page: Page) => {
  await press(page, 'Notifications, some unread', 'Mark All Read', 'Close notifications');
  await pullToRefresh(page);
  await expect(button(page, /^Notifications$/)).toBeVisible();
  await press(page, 'Menu', 'Settings', 'OK', 'Menu', 'My Profile', 'My Authorities');
  await expect(page.getByText('Remote pilot licence')).toBeVisible();
  await press(page, 'Back', 'Back', 'Menu');
  await expect(page.getByText('You have no unsynced data on this device')).toBeVisible();
  await press(page, 'Logout');
  await expect(button(page, 'TAP TO START')).toBeVisible();
};

test('everything that a crew does in a day, by taps alone, reaches the server once', async ({ page, server }) => {
  const errors: string[] = [];
  page.on(
    'console',
    (message) => message.type() === 'error' && errors.push(`${message.text()} ${message.location().url}`),
  );
  page.on('pageerror', ({ message }) => errors.push(message));

  await openMissions(page, server);
  await standAt(page);
  await test.step('plan from the airspace check', () => planFromCheck(page));
  const id = await approve(server);
  await test.step('learn of the approval', async () => {
    await pullToRefresh(page);
    await press(page, 'Notifications, some unread');
    await button(page, new RegExp(`^${PLAN_NAME} ?Olga Reed approved`)).click();
  });
  await test.step('prepare', async () => {
    await depart(page);
    await press(page, 'Approval Conditions Checklist', 'Accept');
    await prepare(page);
  });
  await test.step('fly twice, abort once', async () => {
    await takeOff(page, 'Crest');
    await fillForm(page, 'Flight note', 'Steady');
    await land(page, 'Soft');
    await press(page, 'Fly Again');
    await takeOff(page, 'Spillway');
    await land(page, 'Hard');
    await press(page, 'Fly Again');
    await takeOff(page, 'Jetty');
    await button(page, 'Timeline: In-Flight').click();
    await press(page, 'Abort Flight', 'Yes');
  });
  await test.step('amend a flight', () => amendFirstFlight(page));
  await test.step('note maintenance', () => noteMaintenance(page));
  await test.step('report an incident', async () => {
    await submitIncident(page);
    await expect(page.getByText('Successfully submitted!')).toBeVisible();
    await press(page, 'OK');
  });
  await test.step('sign off and complete', () => complete(page));
  await test.step('fly an instant mission', () => flyInstantMission(page));
  await test.step('look around and log out', () => lookAroundAndLeave(page));

  expect(await planned(server)).toMatchObject([{ id, approvals: [{ status: 'ACCEPTED' }] }]);
  const { mission: flown, documentation } = await server.control<Logbook>('GET', `missions/${id}`);
  expect(listAnswers(documentation.missionDocumentation.formResponses)).toEqual([
    'post-mission 906 Watch for gulls',
    'pre-departure 902 ABC 123',
    'pre-mission 901 At the gate',
    'pre-mission 903 Ben',
    'pre-mission 904 Car park',
    'pre-mission 907 true',
    'pre-submit 909 Close to the weir',
  ]);
  await expectDayOnServer(server, flown);
  expect(errors).toEqual([]);
});
