import type { Page } from '@playwright/test';
import type { DisplayableMission } from '@/features/missions/types';
import { fillForm, instantMissions, takePhoto } from './flying';
import { openRidgeSurvey, row, standAt } from './planning';
import { expect, mission, openMissions, press, restart, type Server, signIn, test, work } from './test';

const BAY_PATROL = 14;

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const step = (page: Page, name: string) => page.getByRole('heading', { name }).waitFor();

const openInstantScreen = async (page: Page, server: Server, place?: [number, number]) => {
  await openRidgeSurvey(page, server);
  await standAt(page, ...(place ?? []));
  await press(page, 'Plan a mission');
  await page.getByRole('tab', { name: 'Instant Mission' }).click();
  await page.getByText(/^Last updated/).waitFor();
};

const prepare = async (page: Page) => {
  await step(page, 'Prepare Mission');
  await fillForm(page, 'Site check');
  await expect(button(page, 'Start Flying')).toBeDisabled();
  await takePhoto(page, 'Site photo');
};

test('an instant mission is flown online from its notices to its end', async ({ page, server }) => {
  await openInstantScreen(page, server, [149.1, -35.32]);
  await press(page, 'Edit name');
  await page.getByRole('textbox', { name: 'Mission Name' }).fill('Spillway');
  await page.keyboard.press('Enter');
  for (const notice of ['Crane works', 'Low flying']) {
    await row(page, notice).waitFor();
    await expect(button(page, 'Start Mission')).toBeDisabled();
    await row(page, notice).click();
    await press(page, 'Acknowledge');
  }
  await press(page, 'Start Mission');
  await prepare(page);

  await press(page, 'Start Flying');
  await expect(page.getByRole('timer')).toHaveText(/00:0[1-9]/);
  await press(page, 'Finish Flying');
  await step(page, 'Finalising Mission');
  await expect(button(page, 'Complete Mission')).toBeDisabled();
  await press(page, 'Edit duration', '5', '0', '0', 'Save');
  await fillForm(page, 'Debrief');
  await press(page, 'Complete Mission');
  await page.getByText('Mission has been closed. You may start again.').waitFor();
  await press(page, 'Close');
  await expect(button(page, 'Start Mission')).toBeVisible();

  const missions = await instantMissions(server);
  expect(missions).toMatchObject([{ name: 'Spillway', status: 'COMPLETED', attachments: [{ requirementId: 951 }] }]);
  const [{ actualStartTime, actualEndTime, missionNoticeList }] = missions as [DisplayableMission];
  expect(Date.parse(`${actualEndTime}`) - Date.parse(`${actualStartTime}`)).toBe(300_000);
  expect(missionNoticeList?.flatMap(({ acknowledgementList }) => acknowledgementList)).toHaveLength(2);
});

test('an instant mission made offline survives the end of the app in flight, and is sent once', async ({
  page,
  context,
  server,
}) => {
  await openInstantScreen(page, server);
  await context.setOffline(true);
  await press(page, 'Start Mission');
  await expect(page.getByText('1 Unsynced Instant Mission')).toBeVisible();
  await expect(page.getByText('NOTAMs can be added once the mission has synced.')).toBeVisible();
  await prepare(page);
  await press(page, 'Start Flying');
  await expect(page.getByRole('timer')).toHaveText(/00:0[3-9]/);

  const again = await restart(page);
  await step(again, 'Flying Mission');
  expect(await again.getByRole('timer').textContent()).not.toMatch(/00:0[0-2]/);

  await context.setOffline(false);
  await expect
    .poll(() => instantMissions(server))
    .toMatchObject([{ status: 'FLYING', attachments: [{ requirementId: 951 }] }]);
  await expect(again.getByText('1 Unsynced Instant Mission')).toBeHidden();
  await press(again, 'Finish Flying');
  await expect(row(again, 'Debrief')).toBeVisible();
  await expect.poll(() => instantMissions(server)).toMatchObject([{ status: 'DONE_FLYING' }]);
  expect(await server.requests(/^POST.*instant/)).toHaveLength(1);
});

test('a pilot who may only fly instant missions starts on their screen, and can cancel one', async ({
  page,
  server,
}) => {
  await openMissions(page, server);
  await work(page, { type: 'change_organisation', payload: { newOrgId: BAY_PATROL } });
  await step(page, 'Setup Mission');
  await page.getByText('Dam Road').waitFor();
  await press(page, 'Start Mission', 'Cancel Mission');
  await step(page, 'Setup Mission');
  expect(await instantMissions(server)).toMatchObject([{ name: 'Dam Road', status: 'CANCELLED' }]);
});

test('on a small phone held sideways neither a refresh nor the card of the start covers a button', async ({
  page,
  server,
}) => {
  await openInstantScreen(page, server);
  await server.control('POST', 'rules', { method: 'GET', path: '/mobileapi/user/missions', delayMs: 60_000 });
  await server.control('POST', 'rules', { path: '/mobileapi/user/missionPlanning/instant', delayMs: 3000 });
  const again = await restart(page);
  await again.setViewportSize({ width: 568, height: 320 });
  await press(again, 'Start Mission');
  const card = await again.getByText('Saving Data').boundingBox();
  const next = await button(again, 'Start Mission').boundingBox();
  expect((card?.x ?? Infinity) + (card?.width ?? 0)).toBeLessThan(next?.x ?? 0);
  await step(again, 'Prepare Mission');
});

test('on the smallest phones the verdict can be read beside "Start Mission"', async ({ page, server }) => {
  await openInstantScreen(page, server, [149.14, -35.3]);
  for (const [width, height] of [
    [320, 568],
    [360, 560],
    [568, 320],
    [640, 360],
  ] as const) {
    await page.setViewportSize({ width, height });
    for (const shown of [page.getByText('BLOCK', { exact: true }), button(page, 'Start Mission')])
      await expect(shown).toBeInViewport({ ratio: 1 });
  }
});

test('a planner who is no pilot gets from the instant mission to the list and back', async ({ page, server }) => {
  await server.control('PATCH', 'users/7', { onboardingDone: true });
  await server.control('PATCH', 'organisations/12', { roles: ['RCP'] });
  await page.goto('/');
  await press(page, 'Continue');
  await signIn(page);
  await expect(button(page, 'Start Mission')).toBeVisible();
  await press(page, 'Back');
  await mission(page, 'Dam survey').click();
  await button(page, 'Slide to Activate Mission').waitFor();
  await press(page, 'Back');
  await expect(mission(page, 'Dam survey')).toBeVisible();
  await press(page, 'Menu');
  await page.keyboard.press('Escape'); // closes only the menu
  await press(page, 'Back');
  await expect(button(page, 'Start Mission')).toBeVisible();
});
