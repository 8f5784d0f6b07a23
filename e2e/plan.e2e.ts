import type { Page } from '@playwright/test';
import {
  beginPlan,
  chooseRpa,
  chooseWorkflow,
  drawArea,
  fly,
  PLAN_NAME,
  planned,
  row,
  standAt,
  startOffline,
} from './planning';
import { expect, mission, openMissions, press, restart, slide, test } from './test';

test.use({ contextOptions: { reducedMotion: 'reduce' } });
// Long tests, with maps that are drawn without a graphics card.
test.slow();

const flyOnce = async (page: Page) => {
  await slide(page, 'Slide to Activate Mission');
  await slide(page, 'Slide to Start Pre-Flight');
  await row(page, 'Select Battery Set').click();
  await page.getByRole('radio', { name: 'Reconcile later' }).click();
  await press(page, 'Next step');
  await slide(page, 'Start Flight Timer');
  await slide(page, 'Slide to Stop Flight Timer');
  await press(page, 'End All Flying', 'Yes');
  await expect(page.getByText('Mission Summary')).toBeVisible();
};

const FLOWN = { status: 'COMPLETED', sorties: [{ status: 'COMPLETED' }] };

test('a mission is planned, its area drawn, and flown; the server has it once', async ({ page, server }) => {
  await openMissions(page, server);
  await standAt(page);
  await beginPlan(page);
  await chooseWorkflow(page, 'Simple flight');
  await expect.poll(() => planned(server)).toMatchObject([{ status: 'DRAFT' }]);
  await expect.poll(() => server.requests(/^POST .*airspace\/check 200$/)).not.toEqual([]);
  await expect(fly(page)).toBeDisabled();

  const radiusMetres = await drawArea(page);
  await expect.poll(() => server.requests(/^PUT .*location 200$/)).toHaveLength(1);

  await chooseRpa(page);
  await fly(page).click();
  await flyOnce(page);
  await expect.poll(() => planned(server)).toMatchObject([FLOWN]);
  const [flown] = await planned(server);
  expect(flown?.location?.features).toMatchObject([{ properties: { radiusMetres } }]);
});

test('a mission planned and flown without a connection reaches the server once', async ({ page, context, server }) => {
  // Switch the organisation's other features off, because they add steps to a flight.
  await server.control('PATCH', 'organisations/13', { featureFlags: ['offlineMissionPlanning'] });
  await startOffline(page, server);

  const again = await restart(page);
  await flyOnce(again);
  await press(again, 'Next step');
  expect(await planned(server)).toEqual([]);
  await context.setOffline(false);
  await expect.poll(() => planned(server)).toMatchObject([FLOWN]);
});

test('Back saves a name that is still being typed, and a reopened draft has all its choices', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await standAt(page);
  await press(page, 'Plan a mission');
  await page.getByRole('textbox', { name: 'Mission Name' }).fill('Weir');
  await context.setOffline(true);
  await page.keyboard.press('Enter');
  await row(page, /Operation Type/).click();
  await press(page, 'Training');
  await page.getByRole('tab', { name: 'Standard Mission' }).click();
  await row(page, /^Weir ?Mission Name/).click();
  await page.getByRole('textbox', { name: 'Mission Name' }).fill(PLAN_NAME);
  await page.evaluate(() => window.device.back());
  await expect(page.getByText('Plan Mission')).toBeHidden();

  await mission(page, PLAN_NAME).click();
  await expect(row(page, /^Training ?Operation Type/)).toBeVisible();
  await context.setOffline(false);
  await press(page, 'Back');
  await expect.poll(() => planned(server)).toMatchObject([{ status: 'DRAFT', missionType: { name: 'Training' } }]);
});

test('Fly is disabled until a notice is acknowledged, also on a saved draft and after a restart', async ({
  page,
  server,
}) => {
  await openMissions(page, server);
  await standAt(page, 149.1, -35.32);
  await beginPlan(page);
  await chooseWorkflow(page, 'Simple flight');
  await expect.poll(() => planned(server)).toHaveLength(1);
  await chooseRpa(page);
  for (const notice of ['Crane works', 'Low flying']) {
    await expect(row(page, notice)).toBeVisible();
    await expect(fly(page)).toBeDisabled();
    await row(page, notice).click();
    await press(page, 'Acknowledge');
  }
  await expect(fly(page)).toBeEnabled();

  const again = await restart(page);
  await fly(again).click();
  await expect.poll(() => planned(server)).toMatchObject([{ status: 'READY_TO_FLY' }]);
});

test('a refused save says why and leaves the form as it was', async ({ page, server }) => {
  await openMissions(page, server);
  await standAt(page);
  await beginPlan(page);
  const refuse = (status: number, body: unknown) =>
    server.control('POST', 'rules', {
      method: 'POST',
      path: '/mobileapi/user/missionPlanning',
      times: 1,
      status,
      body,
    });

  await refuse(502, null);
  await chooseWorkflow(page, 'Simple flight');
  await expect(page.getByText(/Status: 502/)).toBeVisible();
  await press(page, 'OK');
  await refuse(422, { status: 422, fields: { formResponses: { code: 'NotNull' } } });
  await chooseWorkflow(page, 'Simple flight');
  await expect(page.getByText("Error in Mission's Form")).toBeVisible();
  await press(page, 'OK', 'Back');
  await expect(page.getByText('Plan Mission')).toBeHidden();
  await expect(mission(page, PLAN_NAME)).toBeVisible();
});
