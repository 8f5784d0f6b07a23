// The steps of a mission with the demo's workflow "Full paperwork", which both tests of a whole day use.
import type { Page } from '@playwright/test';
import type { DisplayableMission } from '@/features/missions/types';
import { confirm, fillForm, instantMissions, showCard, takePhoto } from './flying';
import { button, expect, press, type Server } from './test';

export const write = (page: Page, name: string, text: string) =>
  page.getByRole('textbox', { name, exact: true }).fill(text);

export const depart = async (page: Page) => {
  await confirm(page, 'Slide For Pre-Departure');
  await press(page, 'All controls');
  await write(page, 'Vehicle', 'ABC 123');
  await write(page, 'Charged batteries', '6');
  await page.getByRole('checkbox', { name: 'total fire ban' }).click();
  await press(page, 'Complete', 'Next step');
  await confirm(page, 'Launch On Site workflows');
};

export const prepare = async (page: Page, rpas = ['Alpha']) => {
  await fillForm(page, 'Site check', 'At the gate');
  await button(page, 'Crew list').click();
  await button(page, 'Crew member').click();
  await write(page, 'Name', 'Ben');
  await button(page, 'Back').last().click();
  await press(page, 'Complete');
  await fillForm(page, /^Checklist/, 'Car park');
  for (const name of rpas) await fillForm(page, page.getByRole('group', { name }).getByRole('button'));
  await takePhoto(page, 'Site photo');
  await press(page, 'Next step');
  await confirm(page, 'Slide to Start Pre-Flight');
};

export const takeOff = async (page: Page, place: string) => {
  await button(page, 'Select Battery Set').click();
  await page.getByRole('radio', { name: 'Set A' }).click();
  await press(page, 'Next step');
  await fillForm(page, /^Checklist/, place);
  await fillForm(page, 'RPA check');
  await press(page, 'Next step');
  await confirm(page, 'Start Flight Timer');
  await expect(page.getByRole('timer')).toBeVisible();
};

export const land = async (page: Page, report: string) => {
  await confirm(page, 'Slide to Stop Flight Timer');
  await fillForm(page, 'Landing report', report);
  await takePhoto(page, 'RPA photo');
  await press(page, 'Next step');
};

export const amendFirstFlight = async (page: Page) => {
  await button(page, 'Flight #1').click();
  await press(page, 'Amend this Flight Record', 'Edit duration', '5', '0', '0');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await press(page, 'Show 3 of 3', 'Add a Flight Note');
  await write(page, 'Flight Note', 'Gusty');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await press(page, 'Save', 'Back');
  await expect(button(page, /Flight #1 ?Duration 05:00/)).toBeVisible();
};

export const noteMaintenance = async (page: Page) => {
  await press(page, 'View Mission');
  await showCard(page, 'Maintenance');
  await press(page, 'ADD MAINTENANCE ACTIVITY', 'Show the RPAs', 'Alpha', 'Propeller');
  await button(page, 'Show 2 of 3').dispatchEvent('click');
  await page.getByLabel('Replace: Propeller Front left').click();
  await press(page, 'Show 3 of 3', 'Serviceable', 'Save', 'Confirm');
  await expect(button(page, 'Declared Serviceable')).toBeVisible();
  await press(page, 'Back');
};

export const submitIncident = async (page: Page) => {
  await press(page, 'Report Incident', 'Start an Incident Report');
  await page.getByRole('checkbox', { name: 'Minor Damage to RPA' }).click();
  await press(page, 'NEXT');
  await write(page, 'What happened?', 'A gull struck the rotor.');
  await press(page, 'Take Photos', 'Open camera', 'Capture photo', 'Use Photo', 'Cancel', 'Complete');
  await press(page, 'NEXT', 'Submit an Incident Report');
};

export const complete = async (page: Page) => {
  await press(page, 'End All Flying', 'Yes');
  await fillForm(page, 'Debrief', 'Watch for gulls');
  await press(page, 'Serviceable', 'Confirm', 'Next step');
  await expect(page.getByText('Mission Summary')).toBeVisible();
  await press(page, 'Next step');
};

type Answers = Record<string, { formId: number; values: Record<number, string[]> }[]>;
export type Logbook = {
  mission: DisplayableMission;
  documentation: { missionDocumentation: { formResponses: Answers } };
};

/** Lists each form with its first answer. */
export const listAnswers = (answers: unknown) =>
  Object.entries(answers as Answers)
    .flatMap(([step, forms]) => forms.map(({ formId, values }) => `${step} ${formId} ${values[1]}`))
    .sort();

/**
 * Checks that the server has the mission's flights, photos and records, the incident and the instant mission once
 * each.
 */
export const expectDayOnServer = async (server: Server, flown: DisplayableMission) => {
  expect(flown).toMatchObject({
    status: 'COMPLETED',
    sorties: [
      { number: 1, status: 'COMPLETED', pilotId: 7, craftId: 51, manualDuration: 300, notes: 'Gusty' },
      { number: 2, status: 'COMPLETED', batterySetId: 161 },
      { number: 3, status: 'ABORTED' },
    ],
    attachments: [{ requirementId: 951 }],
    maintenanceLogs: [{ resourceId: 51, activities: [{ tasks: [{ taskType: { name: 'Replace' } }] }] }],
    serviceabilitySignoffs: [{ rpaId: 51, serviceability: 'SERVICEABLE' }],
  });
  expect(flown.sorties.map(({ formResponses }) => listAnswers(formResponses))).toEqual([
    ['flying 912 Steady', 'post-flight 905 Soft', 'pre-flight 904 Crest', 'pre-flight 907 true'],
    ['post-flight 905 Hard', 'pre-flight 904 Spillway', 'pre-flight 907 true'],
    ['pre-flight 904 Jetty', 'pre-flight 907 true'],
  ]);
  expect(flown.sorties.map(({ id = 0 }) => flown.flightAttachments?.[id]?.length ?? 0)).toEqual([1, 1, 0]);
  expect(await server.requests(/incidentReports/)).toEqual([
    expect.stringMatching(/new 200$/),
    expect.stringMatching(/attachments 200$/),
  ]);
  expect(await instantMissions(server)).toMatchObject([{ status: 'COMPLETED', attachments: [{ requirementId: 951 }] }]);
};
