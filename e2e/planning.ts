import type { Page } from '@playwright/test';
import type { MapFeature } from '@/features/map/types';
import type { DisplayableMission } from '@/features/missions/types';
import { expect, openMissions, press, type Server, work } from './test';

export const PLAN_NAME = 'Weir survey';
const RIDGE_SURVEY = 13;

/** A row of the form. Its name is its value followed by its title. */
export const row = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
export const fly = (page: Page) => page.getByRole('button', { name: 'Fly', exact: true });

/** Sets the device's position, by default to a place without notices. */
export const standAt = (page: Page, longitude = 149.1, latitude = -35.3) =>
  page.evaluate((place) => window.device.position.set(place), { longitude, latitude });

/** The missions that the server holds under the plan's name. */
export const planned = async ({ control }: Server, planName = PLAN_NAME) => {
  const all = await control<{ id: number; name: string }[]>('GET', 'missions');
  const read = ({ id }: { id: number }) => control<{ mission: DisplayableMission }>('GET', `missions/${id}`);
  const held = await Promise.all(all.filter(({ name }) => name === planName).map(read));
  return held.map(({ mission }) => mission);
};

/** Opens the list of the organisation that plans offline, with its data downloaded. */
export const openRidgeSurvey = async (page: Page, server: Server) => {
  await openMissions(page, server);
  await work(page, { type: 'change_organisation', payload: { newOrgId: RIDGE_SURVEY } });
  await expect.poll(() => server.requests(/missionPlanning\/workflows 200/)).not.toEqual([]);
  await expect(page.getByText(/DATA SYNCED/).first()).toBeAttached();
};

/** Opens a new plan from the list and names it. */
export const beginPlan = async (page: Page, name = PLAN_NAME) => {
  await press(page, 'Plan a mission');
  await page.getByRole('textbox', { name: 'Mission Name' }).fill(name);
  await page.keyboard.press('Enter');
};

export const chooseWorkflow = async (page: Page, name: string) => {
  await row(page, /Workflow( ?Select to run|$)/).click();
  await row(page, new RegExp(`^${name}`))
    .last()
    .click();
};

export const chooseRpa = async (page: Page, name = 'Alpha') => {
  await row(page, /^RPA ?Required/).click();
  await page.getByRole('checkbox', { name }).click();
  await press(page, 'Done');
};

/** Plans a mission without a connection and makes it ready to fly. The connection stays off. */
export const startOffline = async (page: Page, server: Server) => {
  await openRidgeSurvey(page, server);
  await standAt(page);
  await page.context().setOffline(true);
  await beginPlan(page);
  await chooseRpa(page);
  await fly(page).click();
  await expect(page.getByText('Slide to Activate Mission')).toBeVisible();
};

/** The radius of the circle on the planning map. It is read from the data, because the label is painted. */
const drawnRadius = async (page: Page) => {
  const sources = await page.evaluate(() => window.device.map?.('Location map')?.sources() ?? []);
  const shapes = (sources as unknown as { shape?: MapFeature }[]).map(({ shape }) => shape?.properties?.radiusMetres);
  return shapes.find(Boolean);
};

/** Moves the flight area on the map, saves it and returns to the form. Returns the measured radius. */
export const drawArea = async (page: Page) => {
  await row(page, /Location/)
    .first()
    .click();
  await expect.poll(() => drawnRadius(page)).toBe(50);
  await press(page, 'Edit flight area');
  await page.mouse.move(200, 300);
  await page.mouse.down();
  await page.mouse.move(140, 340, { steps: 8 });
  await page.mouse.up();
  await page.mouse.wheel(0, 200);
  await expect.poll(() => drawnRadius(page)).toBeGreaterThan(55);
  await press(page, 'Save');
  const radius = await drawnRadius(page);
  await press(page, 'Back');
  return radius;
};
