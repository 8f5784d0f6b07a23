import type { Page } from '@playwright/test';
import {
  beginPlan,
  chooseRpa,
  chooseWorkflow,
  fly,
  openRidgeSurvey,
  PLAN_NAME,
  planned,
  row,
  standAt,
} from './planning';
import { expect, mission, openMissions, press, restart, test } from './test';

/** Opens the plan again, after the form has closed: until then its own rows have the same name. */
const reopen = async (page: Page) => {
  await expect(page.getByText('Plan Mission')).toBeHidden();
  await mission(page, PLAN_NAME).click();
};

/** Refreshes the list. */
const pullDown = async (page: Page) => {
  await page.getByRole('heading', { name: 'DRAFT', exact: true }).hover();
  await page.mouse.down();
  await page.mouse.move(200, 600, { steps: 8 });
  await page.mouse.up();
};

test.use({ contextOptions: { reducedMotion: 'reduce' } });
test.slow();

test('the radius, project and objective of a saved draft survive Back', async ({ page, server }) => {
  await openRidgeSurvey(page, server);
  await standAt(page);
  await beginPlan(page);
  await press(page, 'Back');
  await expect.poll(() => planned(server)).toHaveLength(1);

  await reopen(page);
  await row(page, /^Project/).click();
  await press(page, 'Coast map');
  await row(page, /^Mission Objectives/).click();
  await press(page, 'Rescue', 'Radius 50m');
  await page.getByRole('radio', { name: '200m' }).click();
  await press(page, 'OK', 'Back');
  await expect
    .poll(() => planned(server))
    .toMatchObject([
      {
        project: { name: 'Coast map' },
        missionObjectiveType: { name: 'Rescue' },
        location: { features: [{ properties: { radiusMetres: 200 } }] },
      },
    ]);

  await reopen(page);
  for (const kept of ['Coast map', 'Rescue', 'Radius 200m']) await expect(row(page, kept)).toBeVisible();
});

test('Fly is disabled until the office has withdrawn a blocking notice', async ({ page, server }) => {
  const blocked = /There is a LOTAM over the operating area/;
  await openMissions(page, server);
  await standAt(page, 149.12, -35.32);
  await beginPlan(page);
  await chooseWorkflow(page, 'Simple flight');
  await chooseRpa(page);
  await row(page, 'Blasting').click();
  await press(page, 'Acknowledge');
  await expect(row(page, /^Blasting.*Acknowledged/)).toBeVisible();
  await expect(page.getByText(blocked)).toBeVisible();
  await expect(fly(page)).toBeDisabled();

  await server.control('PATCH', 'notices/703', { status: 'CANCELLED' });
  const again = await restart(page);
  await press(again, 'Back');
  await expect(again.getByText('Plan Mission')).toBeHidden();
  await pullDown(again);
  await mission(again, PLAN_NAME).click();
  await fly(again).click();
  await expect
    .poll(() => planned(server))
    .toMatchObject([{ status: 'READY_TO_FLY', noticeAcknowledgementList: [{ noticeId: 704 }] }]);
});
