// Two phones, Ann's and Ben's, have the same mission open, and the office edits it.

import { isEqual, mapValues, uniq } from 'es-toolkit';
// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { IDBFactory } from 'fake-indexeddb';
import { isTimerRunning } from '@/features/missions/rules/flights/currentFlight';
import { listOvertakenAnswers } from '@/features/missions/rules/merge/overtakenAnswers';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import { MissionStatus, type ServerSortie, type Sortie } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import type * as answersModule from './answers';
import type { Difference, World } from './explore';
import { type Flight, isNear, openLogbook, papersIn, type Sent, timeOf } from './logbook';
import type * as phoneModule from './phone';
import * as server from './server';

const { ANN, BEN } = server;

/** Makes a phone with its own copy of the app, its own storage and its own connection to the server. */
const buy = (name: 'A' | 'B', owner: typeof ANN | typeof BEN) => {
  const disk = new IDBFactory();
  process.env.EXPO_PUBLIC_BASE_URL = `http://${name.toLowerCase()}.phone`;
  Object.assign(globalThis, { indexedDB: disk });
  Object.assign(window, { device: undefined });
  jest.resetModules();
  jest.doMock('./server', () => server);
  jest.doMock('@/platform/browserMemory', () => ({ remembered: createMemory }));
  // Not `require`, which would find this file's own copy.
  const phone: typeof phoneModule = jest.requireActual('./phone');
  const answers: typeof answersModule = jest.requireActual('./answers');
  return { ...phone, ...answers, name, owner, disk };
};
const createMemory = (_name: string, value: unknown) => ({
  get: () => value,
  set: (next: unknown) => {
    value = next;
  },
});

type Phone = ReturnType<typeof buy>;
const phones = [buy('A', ANN), buy('B', BEN)] as const;

const HARBOUR_WORKS = 12;
/** A mission without forms, and one with all of them. */
export const DAM_SURVEY = { id: 1001, name: /Dam survey/ };
export const BRIDGE_FORMS = { id: 1002, name: /Bridge forms/ };
/** The missions that Ben is flying at the moment. */
const BENS = [1006, 1014, 1015];
let plan = DAM_SURVEY;

let logbook = openLogbook();
/** The faults that were found before the end. */
let problems: Difference[] = [];
/**
 * Whether somebody has aborted or cancelled the mission. What others have flown in the meantime may then need a
 * backup.
 */
let isAborted = false;
/** The people whom the office has removed from the crew by mistake. */
let shutOut: number[] = [];

const resultOn = (phone: Phone) => phone.state().MissionResultsReducer.missionResults.find(({ id }) => id === plan.id);
const flightOn = (phone: Phone) => resultOn(phone)?.sorties.at(-1);
/** Whether the phone has unsent work, or its user still has to choose between two answers to one form. */
const isUnsent = (phone: Phone) => {
  const result = resultOn(phone);
  const isAsked = result && (result.forBackup || listOvertakenAnswers(result).length > 0);
  return getHasPendingUploads(phone.state()) || isAsked === true;
};
const isUnsentOn = (name: string) => phones.some((phone) => phone.name === name && isUnsent(phone));

const fetchRecord = async (): Promise<Sent> => {
  const missions: { id: number; name: string }[] = await server.control('GET', 'missions');
  const fetchOne = ({ id }: { id: number }) => server.control('GET', `missions/${id}`);
  const backups = missions.filter(({ id, name }) => id !== plan.id && plan.name.test(name));
  return { ...(await fetchOne(plan)), backups: await Promise.all(backups.map(fetchOne)) };
};

const open = async (phone: Phone) => {
  const isOpen = () => phone.route() === 'missionDetail';
  for (let i = 0; i < 4 && !isOpen(); i++) {
    await phone.press('OK');
    for (const name of ['Back', 'Cancel']) if (phone.route() !== 'home') await phone.press(name);
    await phone.press('Missions', plan.name);
    await server.pass(1000);
  }
  return isOpen();
};

const START = 'Start Flight Timer';
const STOP = 'Slide to Stop Flight Timer';
const TAKEOVER = 'Slide to Takeover';
const REVIEW = 'Fly Again';
const END = /^Mission (Finished|Cancelled)$/;
/** Gives up the flight or, before and after it, the whole mission. */
const GIVE_UP = [/^Timeline: /, /^(Skip Flight|Abort Flight|Abort Mission)$/, 'Yes'];
const FORWARD = [
  'Slide For Pre-Departure',
  'Launch On Site workflows',
  'Slide to Activate Mission',
  'Slide to Start Pre-Flight',
];
type Taps = (string | RegExp)[];

/** `control` identifies the screen and is pressed first. Now and then people press `rare` instead, or give up. */
type Screen = { control: string; next?: Taps; rare?: Taps };
const SCREENS: Screen[] = [
  { control: 'OK' },
  { control: 'Mine' },
  { control: TAKEOVER },
  { control: STOP },
  { control: START },
  { control: 'Select CraftRPA', next: ['Alpha'] },
  { control: 'Select Battery SetBattery Set', next: ['Reconcile later'] },
  { control: REVIEW, rare: ['End All Flying', 'Yes'] },
  ...FORWARD.map((control) => ({ control })),
  { control: 'Next step' },
  { control: 'Serviceable', next: ['Confirm'] },
];

/** The prepared flights, by phone and by the flight's id: two crews may take off with one that both have prepared. */
const prepared = new Map<string, Flight>();
const idOf = (sortie: Sortie | undefined) => sortie?.unsavedId ?? sortie?.id;

/** The last flight on this phone, even while it is being prepared there. */
const lastFlightOn = (phone: Phone): Flight => {
  const sortie = flightOn(phone);
  const key = `${phone.name} ${idOf(sortie)}`;
  const flight = (sortie?.startTime && logbook.find(sortie.startTime)) || prepared.get(key) || {};
  prepared.set(key, flight);
  return flight;
};

/** The same flight on every phone that is still preparing it. */
const listPrepared = (sortie: Sortie | undefined) =>
  [...prepared].flatMap(([key, flight]) => (key.endsWith(` ${idOf(sortie)}`) && !flight.start ? flight : []));

/** The answers, notes and photos on this phone for the mission and for its last flight. */
const listPapers = (phone: Phone) => {
  const photos = phone.state().AttachmentReducer.attachmentList;
  const [ofFlights, ofMission] = [true, false].map((isFlights) =>
    photos.filter(({ entityType }) => (entityType === 'Sortie') === isFlights),
  );
  const { formResponses, notes } = flightOn(phone) ?? {};
  return [papersIn(resultOn(phone)?.formResponses, ofMission), papersIn(formResponses, ofFlights, notes)] as const;
};

/** Records in the logbook what a person writes or photographs during `write`. */
const enterPapers = async (phone: Phone, flight: Flight, write: () => Promise<unknown>) => {
  const before = listPapers(phone);
  const isDone = await write();
  // A merge may have made another flight the last one in the meantime.
  const papersNow = lastFlightOn(phone) === flight ? listPapers(phone) : listPapers(phone).slice(0, 1);
  for (const [i, papers] of papersNow.entries())
    for (const [kind, value] of Object.entries(papers))
      if (!isEqual(value, before[i]?.[kind]))
        logbook.enter({ flight: i ? flight : undefined, kind, value, by: phone.name }, isUnsentOn);
  return isDone;
};

/** Chooses this phone's own answers, and records them. The question may be about earlier flights too. */
const chooseOwnAnswers = async (phone: Phone, press: () => Promise<boolean>) => {
  const { formResponses, sorties = [] } = resultOn(phone) ?? {};
  const lasts = uniq([lastFlightOn(phone), ...listPrepared(flightOn(phone))]);
  const isDone = await press();
  const enter = (flight: Flight | undefined, responses: typeof formResponses) => {
    const own = mapValues(responses ?? {}, (answers) => answers?.filter(({ overtakenBy }) => overtakenBy));
    // If the other phone takes off before this one has taken the mission back, the other one's answer counts.
    for (const [kind, value] of Object.entries(papersIn(own)))
      logbook.enter({ flight, kind, value, by: phone.name }, flight && !flight.start ? () => true : isUnsentOn);
  };
  enter(undefined, formResponses);
  for (const sortie of sorties)
    for (const flight of sortie === sorties.at(-1) ? lasts : [logbook.find(sortie.startTime)])
      enter(flight, sortie.formResponses);
  return isDone;
};

const PAPER = /^(All controls|Site check|Checklist|RPA check|Landing report|Debrief|(Site|RPA|Extra) photo)/;
let pagesDone = 0;

/** Fills the forms and takes the photos of a page in turn. */
const doPaperwork = async (phone: Phone) => {
  pagesDone += 1;
  const flight = lastFlightOn(phone);
  if (!(await phone.pressOneOf(PAPER, pagesDone))) return undefined;
  await enterPapers(phone, flight, async () => (await phone.fillForm(String(pagesDone))) || phone.takePhoto());
  return 'paperwork';
};

/** Checks that a person who has taken the mission over finds the forms as the other phone has filled them. */
const checkForms = async (phone: Phone) => {
  // Answers that the other phone sends only now arrive with a later refresh.
  const { documentation } = await fetchRecord();
  await server.pass(5000);
  for (const [step, list] of Object.entries(documentation.missionDocumentation.formResponses ?? {}))
    for (const { formId } of list) {
      const held = phone.answersIn(resultOn(phone)?.formResponses, step, formId, phone.getServerAnswers(plan.id));
      const sent = phone.answersIn(documentation.missionDocumentation.formResponses, step, formId);
      if (!held.length) problems.push({ field: 'form after the takeover', was: sent, is: held });
    }
};

/** Does the next thing on this phone and returns it; undefined if nothing is left to do. */
const goOnWith = async (phone: Phone, isRare = false) => {
  const isOver = phone.sees(END) && !phone.sees('Mine') && !phone.sees('OK');
  if (!(await open(phone)) || isOver || phone.sees('Back Up')) return undefined;
  const { control, next = [], rare }: Partial<Screen> = SCREENS.find((screen) => phone.sees(screen.control)) ?? {};
  const usual = control ? [control, ...next] : undefined;
  const taps = isRare ? (rare ?? (phone.sees(/^Timeline: /) ? GIVE_UP : usual)) : usual;
  jest.setSystemTime(Date.now() + 70_000); // no person does all of it within a second
  if (!taps) return doPaperwork(phone);
  const now = Date.now();
  const flight = lastFlightOn(phone);
  const press = () => phone.press(...taps);
  const isDone = await (control === 'Mine' ? chooseOwnAnswers(phone, press) : press());
  const { startTime, pilotId, craftId } = flightOn(phone) ?? {};
  if (taps[0] === START && isNear(timeOf(startTime), now))
    logbook.takeOff(Object.assign(flight, { start: now, status: SortieStatus.COMPLETED, pilotId, craftId }));
  if (isDone && control === STOP && flight.start) {
    const status = taps === usual ? SortieStatus.COMPLETED : SortieStatus.ABORTED;
    Object.assign(flight, flight.end ? { landedAgain: now } : { end: now, landed: now, status });
  }
  isAborted ||= taps === GIVE_UP && resultOn(phone)?.status === MissionStatus.CANCELLED;
  await server.pass(1000);
  if (control === TAKEOVER && phone.hasGoodLine() && !shutOut.includes(phone.owner)) await checkForms(phone);
  return `${taps === GIVE_UP ? `gives up at ${control}` : taps.join(' ')}${isDone ? '' : ' (in vain)'}`;
};

/** The phone that the crew used last. The battery of the other one may have been empty. */
let atHand: Phone = phones[0];

/** Works through a number of screens, or until one offers `goal`. */
const workWith = async (phone: Phone, screens: number, isRare = false, goal?: string) => {
  const done: string[] = [];
  while (done.length < screens) {
    const taps = await goOnWith(phone, isRare && !done.length);
    if (!taps) break;
    done.push(taps);
    if (goal && phone.sees(goal)) break;
  }
  if (done.length) atHand = phone;
  return done.length > 0 && done.join(', ');
};

/** Lands a flight that is in the air, ends the mission and sends all work. */
const finishOn = async (phone: Phone) => {
  await phone.connect(true);
  await phone.refresh();
  await server.pass(20_000); // a takeover may still be under way on a slow connection
  await open(phone); // a question on the list may have disappeared in the meantime
  // Repeat, because sending the last work may bring news.
  for (let round = 0; round === 0 || (round < 3 && phone.sees('OK')); round++) {
    for (let taps = 0; taps < 40; taps++) {
      const endsFlying = phone.sees(REVIEW) && !phone.sees('OK'); // by the rare taps on the review
      if (!(await goOnWith(phone, endsFlying))) break;
    }
    await server.pass(20_000);
  }
  const isAsked = phone.sees('Back Up');
  if (isAsked && !isAborted) problems.push({ field: 'backup without a cause', was: undefined, is: phone.name });
  else if (isAsked) await phone.press('Back Up');
  // On the list of missions the work is done: the card of a finished mission may be below the part that a test draws.
  else if (isUnsent(phone) || (phone.route() !== 'home' && !phone.sees(END)))
    problems.push({ field: 'dead end', was: phone.name, is: phone.names().join(' | ').slice(0, 500) });
};

const writeNote = async (phone: Phone, variant: number) => {
  if (!(await open(phone)) || !phone.sees(REVIEW)) return false;
  const sorties = resultOn(phone)?.sorties ?? [];
  const sortie = sorties[variant % sorties.length];
  const flight = logbook.find(sortie?.startTime);
  if (!sortie || !flight) return false;
  const text = `${phone.name} ${variant}`;
  const isWritten =
    (await phone.press(new RegExp(`^Flight #${sortie.number}\\D`), 'Amend this Flight Record', 'Show 3 of 3')) &&
    (await phone.press(/^(Add a Flight Note|Edit flight note)$/)) &&
    (await phone.type('Flight Note', text)) &&
    (await phone.press('Save', 'Save', 'Back'));
  if (isWritten) logbook.enter({ flight, kind: 'note', value: text, by: phone.name }, isUnsentOn);
  return isWritten && `flight ${sortie.number}`;
};

/** Changes the RPA when the flight is ready for its take-off. */
const changeRpa = async (phone: Phone) => {
  if (!(await workWith(phone, 40, false, START)) || !phone.sees(START)) return false;
  const other = flightOn(phone)?.craftId === 41 ? 'Bravo' : 'Alpha';
  for (let steps = 0; steps < 2 && !phone.sees(/RPA$/); steps++) await phone.press('Previous step');
  return phone.press(/RPA$/, other, 'Next step');
};

const actionsOn = (phone: Phone) => ({
  [`${phone.name} changes the RPA`]: () => changeRpa(phone),
  [`${phone.name} takes off`]: () => workWith(phone, 40, false, STOP),
  [`${phone.name} flies`]: () => workWith(phone, 40, false, REVIEW),
  [`${phone.name} writes a flight note`]: (variant: number) => writeNote(phone, variant),
  [`${phone.name} offline`]: () => phone.isConnected() && phone.connect(false),
  [`${phone.name} online`]: () => !phone.isConnected() && phone.connect(true),
  [`${phone.name} on a slow line`]: (variant: number) => phone.slowDown([0, 2000, 6000][variant % 3] ?? 0),
  [`${phone.name} hears no reply`]: () => phone.loseReply(),
  [`${phone.name} starts again`]: phone.restart,
  [`${phone.name} refreshes`]: phone.refresh,
});

const iso = (time: number) => new Date(time).toISOString();

/** A change that the office makes to a flight that has landed; `as` is the same change for the logbook. */
type Edit = (flight: Flight, sortie: ServerSortie) => { as: Partial<Flight>; change: Partial<ServerSortie> };
const EDITS: Edit[] = [
  ({ start = 0, pilotId }) => {
    jest.setSystemTime(Date.now() + 600_000); // without this pause it would look like a second phone's flight
    const as = { start: start - 20_000, pilotId: pilotId === ANN ? BEN : ANN };
    return { as, change: { startTime: iso(as.start), pilotId: as.pilotId } };
  },
  (_, { craftId }) => {
    const as = { craftId: craftId === 41 ? 42 : 41 };
    return { as, change: as };
  },
  ({ end = 0 }) => {
    jest.setSystemTime(Date.now() + 600_000); // without this pause it would look like a second phone's landing
    return { as: { end: end + 30_000 }, change: { endTime: iso(end + 30_000) } };
  },
];

/** Changes flights as the office would, after the phones have sent everything: unsent work would win. */
const editFlights = async (
  variant: number,
  edit: (sorties: ServerSortie[], chosen: ServerSortie, flight: Flight) => ServerSortie[] | undefined,
) => {
  if (phones.some(isUnsent) || !phones.every((phone) => phone.hasGoodLine())) return false;
  const { mission } = await fetchRecord();
  const landed = mission.sorties.filter(({ endTime }) => endTime);
  const chosen = landed[variant % landed.length];
  const flight = logbook.find(chosen?.startTime);
  const sorties = chosen && flight && edit(mission.sorties, chosen, flight);
  if (!sorties) return false;
  await server.control('PATCH', `missions/${plan.id}`, { set: { sorties } });
  return `flight ${chosen.number}`;
};

const changeAccess = async (variant: number) => {
  shutOut = shutOut.length ? [] : [phones[variant % 2]?.owner ?? ANN];
  await server.control('PATCH', `missions/${plan.id}`, { noAccessFor: shutOut });
  return shutOut.length ? `from ${shutOut}` : 'and gives it back';
};

const office = {
  'the office takes the access': changeAccess,
  'the office corrects a flight': (variant: number) =>
    editFlights(variant, (sorties, chosen, flight) => {
      const { as, change } = (EDITS[variant % EDITS.length] as Edit)(flight, chosen);
      logbook.correct(flight, as);
      return sorties.map((sortie) =>
        sortie === chosen ? { ...sortie, ...change, modificationTime: iso(Date.now()) } : sortie,
      );
    }),
  'the office adds a flight': (variant: number) =>
    editFlights(variant, (sorties, chosen, { end = 0, pilotId, craftId }) => {
      const [start, id] = [end + 10_000, 9000 + variant];
      logbook.takeOff({
        start,
        end: start + 30_000,
        status: SortieStatus.COMPLETED,
        pilotId,
        craftId,
        isOffices: true,
      });
      const times = { startTime: iso(start), endTime: iso(start + 30_000), modificationTime: iso(Date.now()) };
      const number = 1 + Math.max(...sorties.map((sortie) => sortie.number));
      const blank = { id, number, unsavedId: null, notes: null, formResponses: {}, metaData: [] };
      return [...sorties, { ...chosen, ...blank, ...times, status: SortieStatus.COMPLETED }];
    }),
  /** Done long after the last post. Until a phone knows that the mission has ended, it sends its own flights again. */
  'the office removes a flight': async (variant: number) => {
    const hasEnded = phones.every((phone) => resultOn(phone)?.status === MissionStatus.COMPLETED);
    jest.setSystemTime(Date.now() + 600_000);
    return editFlights(variant, (sorties, chosen, flight) => {
      if (!hasEnded && !flight.isOffices) return undefined;
      logbook.remove(flight);
      return sorties.filter((sortie) => sortie !== chosen);
    });
  },
  'the office cancels the mission': async (variant: number) => {
    if (variant % 5 || (await fetchRecord()).mission.status !== MissionStatus.FLYING) return false;
    await server.control('PATCH', `missions/${plan.id}`, { set: { status: MissionStatus.CANCELLED } });
    isAborted = true;
    return true;
  },
};

/** Checks the record, unless a person could not go on: then it is unfinished. */
const audit = (record: Sent) => (problems.length ? problems : logbook.audit(record, isAborted));

export const worldOf = (mission: typeof plan): World<Sent> => ({
  fields: {},
  actions: { ...actionsOn(phones[0]), ...actionsOn(phones[1]), ...office, wait: () => server.pass(20_000) },
  goOn: async (variant) => {
    const phone = phones[variant % 2] as Phone;
    const done = await workWith(phone, 1 + (variant % 5), variant % 3 === 0);
    return done && `${phone.name}: ${done}`;
  },
  // B takes over and flies while phone A still shows the review of its flight. Then A ends all flying.
  road: [{ name: 'A flies' }, { name: 'B takes off' }, { name: 'go on', variant: 0 }],
  begin: async () => {
    [plan, logbook, problems, pagesDone, isAborted, atHand] = [mission, openLogbook(), [], 0, false, phones[0]];
    shutOut = [];
    prepared.clear();
    await server.renew();
    const crew = Object.values(server.people).map((person, i) => ({
      role: { id: 1 + i, coreRole: i ? null : 'PILOT_IN_COMMAND' },
      person,
    }));
    await server.control('PATCH', `missions/${plan.id}`, { craftIds: [41, 42], set: { missionCrewDetails: crew } });
    for (const id of BENS) await server.control('PATCH', `missions/${id}`, { noAccessFor: [BEN] });
    for (const phone of phones) {
      Object.assign(globalThis, { indexedDB: phone.disk });
      await phone.pickUp(HARBOUR_WORKS, phone.owner);
    }
    for (const phone of phones) await open(phone);
  },
  finish: async () => {
    if (shutOut.length) await changeAccess(0);
    await finishOn(atHand);
    const other = phones.find((phone) => phone !== atHand) as Phone;
    // The other phone's battery may stay empty, so what it has sent must be complete without it. But only it can land
    // its own flight of a cancelled mission.
    const result = resultOn(other);
    const isAwaited = isUnsent(other) || (isAborted && result && isTimerRunning(result));
    if (!isAwaited) problems = audit(await fetchRecord());
    await other.connect(true);
    await other.refresh();
    await open(other);
    if (isUnsent(other) || other.sees(STOP)) await finishOn(other);
    await server.pass(10_000);
    return fetchRecord();
  },
  audit,
});
