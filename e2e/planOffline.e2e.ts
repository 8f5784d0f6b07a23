import {
  beginPlan,
  chooseRpa,
  chooseWorkflow,
  openRidgeSurvey,
  PLAN_NAME,
  planned,
  row,
  standAt,
  startOffline,
} from './planning';
import { expect, mission, openMissions, press, restart, slide, test } from './test';

test('a mission planned and started without a connection is on the server once, even after a restart', async ({
  page,
  context,
  server,
}) => {
  await startOffline(page, server);
  await press(page, 'Back');

  const again = await restart(page);
  await expect(mission(again, PLAN_NAME)).toBeVisible();
  expect(await planned(server)).toEqual([]);
  await context.setOffline(false);
  await expect.poll(() => planned(server)).toMatchObject([{ status: 'READY_TO_FLY', readyTime: expect.any(String) }]);
  await expect(mission(again, PLAN_NAME)).toHaveCount(1);
});

test('a draft edited without a connection arrives once with its last edit, although the app was ended in between', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await standAt(page);
  await beginPlan(page);
  await context.setOffline(true);
  const description = page.getByRole('textbox', { name: /Description/ });
  await row(page, /Objective Description/).click();
  await description.fill('First');
  await press(page, 'Back');
  await expect(page.getByText('Plan Mission')).toBeHidden();
  await mission(page, PLAN_NAME).click();
  await row(page, /Objective Description/).click();
  await expect(description).toHaveValue('First');
  await description.fill('Second');

  const again = await restart(page);
  await expect(again.getByText('Plan Mission')).toBeVisible();
  await context.setOffline(false);
  await expect.poll(() => planned(server)).toHaveLength(1);
  await press(again, 'Back');
  await expect(again.getByText('Plan Mission')).toBeHidden();
  await expect.poll(() => planned(server)).toMatchObject([{ missionObjective: 'Second' }]);
  await expect(mission(again, PLAN_NAME)).toHaveCount(1);
});

test('if one of two approval requests fails, only that one is sent again, also after a restart', async ({
  page,
  server,
}) => {
  await openRidgeSurvey(page, server);
  await standAt(page);
  await beginPlan(page);
  await chooseWorkflow(page, 'Two approvals');
  await chooseRpa(page);
  for (const authority of ['REOC.0081', 'SITE-82']) {
    await page.getByRole('group', { name: authority }).getByRole('button').click();
    await page.getByRole('textbox', { name: /^Why does/ }).fill(`For ${authority}`);
    await press(page, 'All Fields Complete');
  }
  const path = '/mobileapi/user/missionPlanning/missionApprovals/*/submit';
  for (const outcome of [{ delayMs: 1 }, { status: 500 }])
    await server.control('POST', 'rules', { method: 'PUT', path, times: 1, ...outcome });
  await press(page, 'Submit');
  await expect(page.getByText('There are approvals that still need to be resubmitted')).toBeVisible();

  const again = await restart(page);
  await press(again, 'Resubmit');
  await expect(again.getByText('Plan Mission')).toBeHidden();
  await expect(mission(again, PLAN_NAME)).toBeVisible();
  expect(await planned(server)).toMatchObject([{ approvals: [{ status: 'PENDING' }, { status: 'PENDING' }] }]);
  expect(await server.requests(/submit \d+$/)).toHaveLength(3);
  expect(await server.requests(/^PUT .*documentation 200$/)).toHaveLength(1);
});

test('a mission planned and started without a connection is on the server once if the connection returns in the air', async ({
  page,
  context,
  server,
}) => {
  await startOffline(page, server);
  await press(page, 'Back');

  const again = await restart(page);
  await mission(again, PLAN_NAME).click();
  await slide(again, 'Slide to Activate Mission');
  await slide(again, 'Slide to Start Pre-Flight');
  await row(again, 'Select Battery Set').click();
  await again.getByRole('radio', { name: 'Set A' }).click();
  await press(again, 'Next step');
  await slide(again, 'Start Flight Timer');
  expect(await planned(server)).toEqual([]);

  await context.setOffline(false);
  await slide(again, 'Slide to Stop Flight Timer');
  await press(again, 'Next step', 'End All Flying', 'Yes');
  await again.getByText('Serviceable', { exact: true }).click();
  await press(again, 'Confirm', 'Next step');
  await expect(again.getByText('Mission Summary')).toBeVisible();
  await press(again, 'Next step');
  await expect
    .poll(() => planned(server))
    .toMatchObject([{ status: 'COMPLETED', sorties: [{ status: 'COMPLETED', craftId: 51, batterySetId: 161 }] }]);
  await expect(mission(again, PLAN_NAME)).toHaveCount(1);
});
