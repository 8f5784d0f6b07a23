import { getAttachmentList } from '@/features/attachments/selectors';
import type { ServerDocumentation } from '@/features/documentation/types';
import { type DisplayableMission, MissionStatus, type ServerSortie, type Sortie } from '@/features/missions/types';
import { getCurrentRoute } from '@/navigation/service/navigation';
import { answersIn, getServerAnswers } from './answers';
import type { Field, World } from './explore';
import { forgetIncidents, getReported, incident, type Reported } from './incident';
import { officeFields } from './office';
import * as phone from './phone';

const { press, sees } = phone;
const RIDGE_SURVEY = 13;
const NAME = 'Ridge forms';
let missionId = 0;
/**
 * Whether another person has used the phone. Only the device that gave a flight's answers knows them, until its user
 * signs out.
 */
let wasLent = false;

type Sent = { mission: DisplayableMission; documentation: ServerDocumentation; reported: Reported };
type FlightField = Field<Sent>;

const result = () => phone.state().MissionResultsReducer.missionResults.find(({ id }) => id === missionId);
const heldFlight = (number: number) => result()?.sorties.find((sortie) => sortie.number === number);
const sentFlight = ({ mission }: Sent, number: number) => mission.sorties.find((sortie) => sortie.number === number);
const isInFlight = (number: number) => result()?.sorties.at(-1)?.number === number;

const isOpen = () =>
  getCurrentRoute()?.name === 'missionDetail' && phone.state().MissionSelectionReducer.currentMissionId === missionId;
const isHome = () => getCurrentRoute()?.name === 'home';
const goBack = async () => {
  for (const name of ['Back', "Don't Save", 'OK', 'Cancel']) await press(name);
};
const goHome = async () => {
  for (let i = 0; i < 5 && !isHome(); i++) await goBack();
};
const openMission = async () => {
  for (let i = 0; i < 5 && !isOpen(); i++) {
    if (isHome()) await press('Missions', new RegExp(NAME));
    else await goBack();
    await phone.pass(1000); // while a mission opens, a card covers its step
  }
  return isOpen();
};
const atMission =
  <Outcome>(act: (variant: number) => Promise<Outcome>) =>
  async (variant: number) =>
    (await openMission()) && act(variant);

const option = (options: readonly string[], variant: number) => options[variant % options.length] as string;
const words = (variant: number) => String(variant);

type Form = { row: RegExp; step: string; id: number; stage: RegExp };

const fill = ({ row, stage }: Form) =>
  atMission(async (variant) => sees(stage) && (await phone.pressOneOf(row, variant)) && phone.fillForm(words(variant)));

const missionForm = (form: Form): FlightField => ({
  set: fill(form),
  held: () => answersIn(result()?.formResponses, form.step, form.id, getServerAnswers(missionId)),
  sent: ({ documentation }) => answersIn(documentation.missionDocumentation.formResponses, form.step, form.id),
});

const flightForm = (number: number, form: Form): FlightField => ({
  set: async (variant) => isInFlight(number) && fill(form)(variant),
  held: () => {
    const answers = answersIn(heldFlight(number)?.formResponses, form.step, form.id);
    return wasLent && answers.length === 0 ? undefined : answers;
  },
  // The server also keeps the answers for an RPA that was chosen before.
  sent: (record) => {
    const sent = sentFlight(record, number);
    return answersIn(sent?.formResponses, form.step, form.id).filter((answer) =>
      ['', `${sent?.craftId}`].includes(answer.split(' ')[0] ?? ''),
    );
  },
});

/** Makes a change while the flight is being set up, or in its record once it has landed. */
const atFlight = (number: number, card: string, change: (variant: number) => Promise<boolean>) =>
  atMission(async (variant) => {
    if (isInFlight(number) && (await change(variant))) return true;
    if (!(await press(new RegExp(`^Flight #${number}\\D`), 'Amend this Flight Record'))) return false;
    await press(card);
    const isChanged = await change(variant);
    return (await press(isChanged ? 'Save' : 'Cancel', 'Back')) && isChanged;
  });

/** A flight as the device or the server has it. */
type FlightRecord = Partial<
  Pick<Sortie, 'pilotId' | 'craftId' | 'batterySetId' | 'manualDuration' | 'notes'> &
    Pick<Sortie, 'unlistedPilotId' | 'unlistedRpaId' | 'unlistedBatterySetId' | 'unlistedEquipmentIds'> &
    Pick<ServerSortie, 'unlistedPilot' | 'unlistedRpa' | 'unlistedBatterySet' | 'unlistedEquipment'>
>;

const flightField = (
  number: number,
  card: string,
  change: (variant: number) => Promise<boolean>,
  read: (flight: FlightRecord) => unknown,
  brings: readonly string[] = [],
): FlightField => ({
  set: atFlight(number, card, change),
  held: () => read(heldFlight(number) ?? {}) ?? null,
  sent: (record) => read(sentFlight(record, number) ?? {}) ?? null,
  brings,
});

/** Adds an entry that is not in the organisation's lists. */
const addUnlisted = async (name: string) =>
  (await press('Add Unlisted')) && (await phone.type('Name', name)) && press('Save');

const pick = (row: RegExp, options: readonly string[]) => async (variant: number) => {
  if (!(await press(row))) return false;
  if (variant % 5 === 0) return addUnlisted(`Hired ${variant}`);
  const isChosen = await press(option(options, variant));
  await press(isChosen ? 'Done' : 'Cancel');
  return isChosen;
};

const choosePilot = async (variant: number) => {
  if (!sees('Select PilotRequired') && !(await press(/Remote Pilot$/))) return false;
  return variant % 2 ? press('Ann Lee') : addUnlisted(`Uma ${variant}`);
};

/**
 * Changes the notes as the office would. Only while the device has sent everything, because its unsent notes would
 * win.
 */
const noteByOffice = async (number: number, notes: string) => {
  if (!phone.isConnected() || !heldFlight(number)?.id) return false;
  await phone.refresh();
  if (result()?.dirty) return false;
  const { mission }: Sent = await phone.control('GET', `missions/${missionId}`);
  const modificationTime = new Date().toISOString();
  const sorties = mission.sorties.map((sortie) =>
    sortie.number === number ? { ...sortie, notes, modificationTime } : sortie,
  );
  await phone.control('PATCH', `missions/${missionId}`, { set: { sorties } });
  await phone.refresh();
  return { entered: notes };
};

const CONFIGURATION = 'Show 2 of 3';

const flight = (n: number): Record<string, FlightField> => ({
  [`pilot ${n}`]: flightField(
    n,
    CONFIGURATION,
    choosePilot,
    ({ pilotId, unlistedPilotId, unlistedPilot }) => pilotId ?? unlistedPilotId ?? unlistedPilot?.id,
  ),
  [`RPA ${n}`]: flightField(
    n,
    CONFIGURATION,
    pick(/RPA$/, ['Alpha', 'Bravo']),
    ({ craftId, unlistedRpaId, unlistedRpa }) => craftId ?? unlistedRpaId ?? unlistedRpa?.id,
    [`battery ${n}`, `checklist ${n}`, `RPA check ${n}`],
  ),
  [`battery ${n}`]: flightField(
    n,
    CONFIGURATION,
    pick(/Battery Set$/, ['Set A', 'Set B', 'Reconcile later']),
    // The server has no battery set for "Reconcile later".
    ({ batterySetId, unlistedBatterySetId, unlistedBatterySet }) =>
      batterySetId || (unlistedBatterySetId ?? unlistedBatterySet?.id),
  ),
  [`equipment ${n}`]: flightField(
    n,
    CONFIGURATION,
    async (variant) => (await press(/Equipment$/)) && (await addUnlisted(`Tether ${variant}`)) && press('Done'),
    ({ unlistedEquipmentIds, unlistedEquipment }) => unlistedEquipmentIds ?? unlistedEquipment?.map(({ id }) => id),
  ),
  [`duration ${n}`]: flightField(
    n,
    'Show 1 of 3',
    (variant) => press('Edit duration', String(1 + (variant % 9)), '0', '0', 'Save'),
    ({ manualDuration }) => manualDuration,
  ),
  [`note ${n}`]: flightField(
    n,
    'Show 3 of 3',
    async (variant) =>
      (await press(/^(Add a Flight Note|Edit flight note)$/)) &&
      (await phone.type('Flight Note', words(variant))) &&
      press('Save'),
    ({ notes }) => notes,
    [`the office's note ${n}`],
  ),
  [`the office's note ${n}`]: {
    set: (variant) => noteByOffice(n, `The office's ${variant}`),
    held: () => heldFlight(n)?.notes,
    sent: (record) => sentFlight(record, n)?.notes,
    brings: [`note ${n}`],
  },
  [`checklist ${n}`]: flightForm(n, { row: /^Checklist/, step: 'pre-flight', id: 904, stage: /^Pre-Flight/ }),
  [`RPA check ${n}`]: flightForm(n, { row: /^RPA check/, step: 'pre-flight', id: 907, stage: /^Pre-Flight/ }),
  [`landing report ${n}`]: flightForm(n, {
    row: /^Landing report/,
    step: 'post-flight',
    id: 905,
    stage: /^Post.Flight/,
  }),
});

const photo = (row: RegExp): FlightField => ({
  set: atMission(async () => (await press(row)) && phone.takePhoto()),
  held: () => getAttachmentList(phone.state()).filter(({ name }) => /IMG/.test(name)).length,
  sent: ({ mission: { attachments = [], flightAttachments = {} } }) =>
    [attachments, ...Object.values(flightAttachments)].flat().filter(({ name }) => /IMG/.test(name)).length,
});

/** The notes of the crew's maintenance records. The server must have each of them once. */
let maintenanceNotes: string[] = [];
const maintenance: FlightField = {
  set: atMission(async (variant) => {
    const note = words(variant);
    const isOpened =
      (await press(/Tap to Open$/, /^Show (\d) of \1$/, 'ADD MAINTENANCE ACTIVITY', 'Show the RPAs', 'Alpha')) &&
      (await press(/^Propeller/, 'Show 2 of 3', 'Inspect: Propeller Front left', 'Note: Propeller Front left'));
    if (!isOpened || !(await phone.type('Add More Information', note))) return false;
    await press('Save', 'Show 3 of 3', 'Serviceable', 'Save', 'Confirm', 'Back');
    maintenanceNotes = [...maintenanceNotes, note].toSorted();
    return { entered: maintenanceNotes };
  }),
  held: () => undefined,
  sent: ({ mission }) =>
    (mission.maintenanceLogs ?? [])
      .flatMap(({ activities }) => activities.flatMap(({ tasks }) => tasks.map(({ notes }) => notes)))
      .filter(Boolean) // the server also makes a log for a sign-off, without a note
      .toSorted(),
};

const STEPS = [
  'Next step',
  /^Slide (For|to) (?!Stop)/,
  /^Launch On Site/,
  'Start Flight Timer',
  'Slide to Stop Flight Timer',
];

const inOrder = (...names: string[]) => names.map((name) => ({ name }));
const flightRoad = (n: number) => [
  ...inOrder(`RPA ${n}`, `battery ${n}`, 'go on', `checklist ${n}`, `RPA check ${n}`, 'go on'),
  ...inOrder('go on', 'go on', `landing report ${n}`, 'photos', 'go on'),
];
const FLY_AGAIN = { name: 'go on', variant: 0 };
const END_ALL_FLYING = { name: 'go on', variant: 1 };
const ROAD = [
  ...inOrder('go on', 'departure', 'go on', 'go on', 'site check', 'checklist', 'photos'),
  ...[0, 1].map((variant) => ({ name: 'RPA check', variant })),
  ...[...inOrder('go on', 'go on'), ...flightRoad(1), ...inOrder('incident', 'note 1')],
  ...[FLY_AGAIN, ...flightRoad(2), END_ALL_FLYING, ...inOrder('debrief', 'photos', 'sign-off', 'go on')],
];

const fields: Record<string, FlightField> = {
  ...officeFields(() => missionId),
  departure: missionForm({ row: /^All controls/, step: 'pre-departure', id: 902, stage: /^Pre-Departure/ }),
  'site check': missionForm({ row: /^Site check/, step: 'pre-mission', id: 901, stage: /^Pre-Mission/ }),
  checklist: missionForm({ row: /^Checklist/, step: 'pre-mission', id: 904, stage: /^Pre-Mission/ }),
  'RPA check': missionForm({ row: /^RPA check/, step: 'pre-mission', id: 907, stage: /^Pre-Mission/ }),
  maintenance,
  incident: { ...incident, set: atMission(incident.set) },
  photos: photo(/photo(OPTIONAL)?$/),
  ...flight(1),
  ...flight(2),
  debrief: missionForm({ row: /^Debrief/, step: 'post-mission', id: 906, stage: /^Post.Mission/ }),
  'sign-off': {
    set: atMission(async (variant) => press(option(['Serviceable', 'Unserviceable'], variant), 'Confirm')),
    held: () => result()?.serviceabilitySignoff?.map(({ serviceability }) => serviceability),
    // They are sent only with the mission's end.
    sent: ({ mission: { status, serviceabilitySignoffs } }) =>
      status === MissionStatus.COMPLETED
        ? serviceabilitySignoffs.map(({ serviceability }) => serviceability)
        : undefined,
  },
};

export const world: World<Sent> = {
  fields,
  actions: {
    'previous step': atMission(() => press('Previous step')),
    'open a picker and leave it': atMission(
      async (variant) => (await press(variant % 2 ? /RPA$/ : /Battery Set$/)) && press('Cancel'),
    ),
    'open a form and leave it': atMission(
      async () => (await press(/^(Checklist|RPA check|Site check|Landing report|Debrief)/)) && press('Back'),
    ),
    'leave the mission': async () => (await openMission()) && press('Back'),
    'add a missing flight': atMission(
      async () =>
        (await press('Add a Missing Flight', 'Edit duration', '9', '0', '0', 'Save', 'Show 2 of 3')) &&
        press(/RPA$/, 'Alpha', /Battery Set$/, 'Reconcile later', 'Save', 'OK'),
    ),
    'open another mission': async () => {
      await goHome();
      return press('Missions', /Ridge line/);
    },
    'switch the organisation and back': async () => {
      await goHome();
      return (await phone.switchOrganisation('Harbour Works')) && phone.switchOrganisation('Ridge Survey');
    },
    'lend the phone': async () => {
      await goHome();
      const isLent = await phone.lendToBen(RIDGE_SURVEY);
      wasLent ||= isLent;
      return isLent;
    },
    restart: phone.restart,
    offline: () => phone.connect(false),
    online: () => phone.connect(true),
    refresh: phone.refresh,
    wait: () => phone.pass(20_000),
  },
  road: ROAD,
  goOn: atMission(async (variant) => {
    for (const step of STEPS) if (sees(step)) return press(step);
    const choice = [['Fly Again'], ['End All Flying', 'Yes']][variant % 6];
    return choice !== undefined && press(...choice); // there is much to do between two flights
  }),
  begin: async () => {
    wasLent = false;
    maintenanceNotes = [];
    forgetIncidents();
    await phone.begin(RIDGE_SURVEY);
    const missions: { id: number; name: string }[] = await phone.control('GET', 'missions');
    missionId = missions.find(({ name }) => name === NAME)?.id ?? 0;
  },
  finish: async () => {
    await phone.connect(true);
    await goHome(); // on a mission's screen only that mission's work is sent
    await phone.refresh();
    await phone.pass(20_000);
    return { ...(await phone.control('GET', `missions/${missionId}`)), reported: await getReported() };
  },
};
