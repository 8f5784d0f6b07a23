import { setTimeout as pause } from 'node:timers/promises';
import type { Browser, Page } from '@playwright/test';
import { updateEnhancedHelpDetails } from '@/features/enhancedHelp/actions';
import { refreshMissions } from '@/features/missions/actions/list';
import { updateNextStep } from '@/features/missions/actions/run';
import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { type Server, work } from '../e2e/test';
import { getWritten, newPhone, settle } from './phone';

type Action = Parameters<typeof work>[1];

/** The first mission of the list, so that its card is visible. */
export const MISSION = 1001;

// Two actions each. Dispatched in turn, every one of them changes the state.
export const ON_ONE_MISSION = [MissionSubStep.MISSION_SUMMARY, MissionSubStep.CANCELLED_MISSION_SUMMARY].map((step) =>
  updateNextStep(MISSION, MissionMainStep.POST_MISSION, step),
);
export const ON_ANOTHER_SLICE = [updateEnhancedHelpDetails([]), updateEnhancedHelpDetails([])];

const inTurn = (actions: Action[], count: number) =>
  Array.from({ length: count }, (_, i) => actions[i % actions.length] as Action);

const bytesFor = async (page: Page, server: Server, action: Action) => {
  const before = await getWritten(page);
  await work(page, action);
  await settle(page, server);
  return (await getWritten(page)) - before;
};

export const bytesForChange = async (page: Page, server: Server) => {
  const bytes = await bytesFor(page, server, ON_ONE_MISSION[0] as Action);
  if (bytes === 0) throw new Error('The change of a mission was not written.');
  return bytes;
};

export const bytesForRefresh = async (page: Page, server: Server) => {
  const countLists = async () => (await server.requests(/^GET \/mobileapi\/user\/missions 200/)).length;
  const before = await countLists();
  const bytes = await bytesFor(page, server, refreshMissions(true));
  if ((await countLists()) === before) throw new Error('The refresh did not ask for the missions.');
  return bytes;
};

/**
 * The longest time in milliseconds in which the page could not react, over 20 pauses of 250 ms with one of `actions`
 * before each. A timer measures it, at most 4 ms too long; the browser itself reports only tasks of more than 50 ms.
 */
export const longestTask = (page: Page, actions: Action[]) =>
  page.evaluate(
    async (steps) => {
      let longest = 0;
      let last = performance.now();
      const beat = setInterval(() => {
        const now = performance.now();
        longest = Math.max(longest, now - last);
        last = now;
      });
      for (const action of steps) {
        if (action) window.device.app.dispatch(action);
        await new Promise((resolve) => setTimeout(resolve, 250));
      }
      clearInterval(beat);
      return longest;
    },
    inTurn(actions, 20),
  );

/** The time of one dispatch in milliseconds: reducers, sagas and the selectors of all mounted components. */
export const dispatchTime = async (page: Page, actions: Action[]) => {
  const time = await page.evaluate(
    (all) => {
      const began = performance.now();
      for (const action of all) window.device.app.dispatch(action);
      return (performance.now() - began) / all.length;
    },
    inTurn(actions, 100),
  );
  await page.evaluate(() => window.device.app.flush()); // so that it is not written during the next measurement
  return time;
};

/** The time until the first screen on a new device, in milliseconds. */
export const startTime = async (browser: Browser, server: Server) => {
  const page = await newPhone(browser, server);
  await pause(300); // the browser is still setting up the page's process
  await page.goto('/', { waitUntil: 'commit' });
  const shown = await page.waitForFunction(() => window.shownAfter, undefined, { polling: 100 });
  const time = Number(await shown.jsonValue());
  await page.context().close();
  return time;
};
