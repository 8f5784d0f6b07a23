// npm run bench: measures the built app against the demo server, and prints each result beside the least that is
// possible and the target.
// Only bytes and counts can fail: times depend on the machine. BENCH_PORT is the first of its six ports.
import type { ChildProcess } from 'node:child_process';
import { type Browser, chromium } from '@playwright/test';
import { median } from 'es-toolkit';
import unpackBrowser, { packagedBrowser } from '../e2e/browser';
import { findLateFiles, scriptsOf, sizeOf } from '../e2e/scripts';
import { type Server, startServer } from '../e2e/test';
import { buildWeb } from '../scripts/setup.mjs';
import { buildEmptyApp } from './emptyApp';
import { getWritten, signedInPhone } from './phone';
import * as roads from './roads';

const MISSIONS = 1000;
/** Many records; the demo itself has six missions. */
const LARGE = { extraMissions: MISSIONS, extraOrganisations: 7 };

const kB = (bytes: number) => `${(bytes / 1000).toLocaleString('en', { maximumFractionDigits: 1 })} kB`;
const ms = (time: number) => `${time.toFixed(time < 10 ? 2 : 0)} ms`;

const print = (road: string, measured: string, floor: string, target: string, verdict = '') =>
  console.log(`${road.padEnd(44)}${measured.padEnd(22)}${floor.padEnd(34)}${target.padEnd(14)}${verdict}`.trimEnd());
const timed = (isReached: boolean) => (isReached ? 'ok' : 'slow');
const counted = (isReached: boolean) => {
  if (!isReached) process.exitCode = 1;
  return isReached ? 'ok' : 'FAILED';
};

/**
 * The medians of a measurement and of the least that is possible. Both are measured in turn, so that a busy machine
 * slows them alike.
 */
const interleave = async (rounds: number, road: () => Promise<number>, floor: () => Promise<number>) => {
  const times: [number[], number[]] = [[], []];
  for (let i = 0; i < rounds; i++) {
    times[0].push(await road());
    times[1].push(await floor());
  }
  return [median(times[0]), median(times[1])] as const;
};

const reportWork = async (browser: Browser, server: Server, small: Server) => {
  const page = await signedInPhone(browser, server, LARGE);
  const { mission } = await server.control<{ mission: unknown }>('GET', `missions/${roads.MISSION}`);
  const record = JSON.stringify(mission).length;
  if ((await getWritten(page)) < (MISSIONS * record) / 2) throw new Error('The missions have not reached the device.');

  const change = await roads.bytesForChange(page, server);
  print(
    'Written for one change of one mission',
    kB(change),
    `${kB(record)}, the mission`,
    '20 kB',
    counted(change <= 20e3),
  );
  // The first refresh also completes each working copy that the sign-in has made.
  const first = await roads.bytesForRefresh(page, server);
  print('Written for the first refresh after sign-in', kB(first), '0 kB', '');
  const refresh = await roads.bytesForRefresh(page, server);
  print('Written for a refresh that changes nothing', kB(refresh), '0 kB', '1,000 kB', counted(refresh <= 1e6));

  const [longest, idle] = await interleave(
    3,
    () => roads.longestTask(page, roads.ON_ONE_MISSION),
    () => roads.longestTask(page, []),
  );
  print(
    '20 changes, 250 ms apart: longest task',
    ms(longest),
    `${ms(idle)}, without changes`,
    'below 50 ms',
    timed(longest < 50),
  );

  const few = await signedInPhone(browser, small, {});
  for (const [name, actions, target] of [
    ['another slice', roads.ON_ANOTHER_SLICE, 0.25],
    ['one mission', roads.ON_ONE_MISSION, 0.45],
  ] as const) {
    const [time, floor] = await interleave(
      21,
      () => roads.dispatchTime(page, actions),
      () => roads.dispatchTime(few, actions),
    );
    print(
      `A dispatch under the list: ${name}`,
      ms(time),
      `${ms(floor)}, the plain demo`,
      ms(target),
      timed(time <= target),
    );
  }
  for (const phone of [page, few]) await phone.context().close();
};

const reportScript = (app: string, empty: string) => {
  const { first } = scriptsOf(app);
  const late = Object.values(findLateFiles(first)).flat();
  const floor = `${kB(sizeOf(scriptsOf(empty).first))}, an empty app`;
  print('Script named by index.html', kB(sizeOf(first)), floor, '');
  print('  its files of map, GraphQL or main screens', String(late.length), '0', '0', counted(late.length === 0));
};

const reportStart = async (browser: Browser, app: Server, empty: Server) => {
  const [time, floor] = await interleave(
    15,
    () => roads.startTime(browser, app),
    () => roads.startTime(browser, empty),
  );
  const ratio = time / floor;
  print(
    'First start',
    `${ms(time)}, ${ratio.toFixed(1)} times`,
    `${ms(floor)}, an empty app`,
    '6 times',
    timed(ratio <= 6),
  );
};

const folderOf = ({ folder, code, text }: Awaited<ReturnType<typeof buildWeb>>) => {
  if (code !== 0) throw new Error(text);
  return folder;
};

const main = async () => {
  const app = folderOf(await buildWeb());
  const empty = folderOf(await buildEmptyApp());
  process.env.WEB_ROOT = app;
  await unpackBrowser();
  const browser = await chromium.launch(await packagedBrowser());
  const children: ChildProcess[] = [];
  const serve = async (folder: string) => {
    const { server, child } = await startServer(Number(process.env.BENCH_PORT ?? 4400) + children.length * 2, folder);
    children.push(child);
    return server;
  };
  try {
    const [large, small, ofEmpty] = [await serve(app), await serve(app), await serve(empty)];
    print(`With ${MISSIONS} missions, 13 organisations`, 'Measured', 'Floor', 'Target');
    await reportWork(browser, large, small);
    reportScript(app, empty);
    await reportStart(browser, small, ofEmpty);
  } finally {
    for (const child of children) child.kill();
    await browser.close();
  }
};

main().catch((failure) => {
  console.error(failure);
  process.exitCode = 1;
});
