import type { Locator, Page } from '@playwright/test';
import type { DisplayableMission } from '@/features/missions/types';
import { button, press, type Server } from './test';

/**
 * Confirms a swipe control with one event, as a screen reader does. A sync that redraws the step would interrupt a
 * drag or a key.
 */
export const confirm = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true, disabled: false }).dispatchEvent('click');

/** Opens a form, writes the text into each of its fields, ticks each box, says yes to each question and closes it. */
export const fillForm = async (page: Page, form: string | RegExp | Locator, text = 'Clear') => {
  await (typeof form === 'string' || form instanceof RegExp ? button(page, form) : form).click();
  await button(page, /Complete$|^Save and Close$/).waitFor();
  for (const field of await page.getByRole('textbox').all()) await field.fill(text);
  const choices = page.getByRole('checkbox').or(page.getByRole('radio', { name: 'Yes' }));
  for (const choice of await choices.all()) await choice.check();
  // Answers that were copied from an earlier form have to be acknowledged.
  const takenOver = button(page, /^Acknowledge$/);
  for (let left = await takenOver.count(); left; left--) await takenOver.first().click();
  await button(page, /Complete$/).click();
};

export const takePhoto = async (page: Page, requirement: string) => {
  await button(page, requirement).click();
  await press(page, 'Take Photo', 'Capture photo', 'Use Photo', 'Done');
};

/** Shows the cards of the open mission one after the other, up to the one with this heading. */
export const showCard = async (page: Page, name: string) => {
  const title = page.getByRole('heading', { name, exact: true });
  for (let card = 2; !(await title.count()); card++) await button(page, `Show ${card} of`).dispatchEvent('click');
};

/** The instant missions that the server holds. */
export const instantMissions = async ({ control }: Server) => {
  const all = await control<{ id: number; type: string }[]>('GET', 'missions');
  const made = all.filter(({ type }) => type === 'INSTANT_MISSION');
  const read = ({ id }: { id: number }) => control<{ mission: DisplayableMission }>('GET', `missions/${id}`);
  return (await Promise.all(made.map(read))).map(({ mission }) => mission);
};
