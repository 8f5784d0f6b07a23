import { getAttachmentList } from '@/features/attachments/selectors';
import type { ServerDocumentation } from '@/features/documentation/types';
import type { DisplayableMission } from '@/features/missions/types';
import { getCurrentRoute } from '@/navigation/service/navigation';
import { answersIn, getServerAnswers } from './answers';
import type { Field, World } from './explore';
import * as phone from './phone';

const { press, sees } = phone;
const RIDGE_SURVEY = 13;
const NAME = 'Ridge forms';
let missionId = 0;

type Sent = { mission: DisplayableMission; documentation: ServerDocumentation };
type FlightField = Field<Sent>;

const result = () => phone.state().MissionResultsReducer.missionResults.find(({ id }) => id === missionId);
const heldFlight = (number: number) => result()?.sorties.find((sortie) => sortie.number === number);
const sentFlight = ({ mission }: Sent, number: number) => mission.sorties.find((sortie) => sortie.number === number);
const isInFlight = (number: number) => result()?.sorties.at(-1)?.number === number;

const isOpen = () =>
  ['missionDetail', 'flightRecords'].includes(getCurrentRoute()?.name ?? '') &&
  phone.state().MissionSelectionReducer.currentMissionId === missionId;
const isHome = () => getCurrentRoute()?.name === 'home';
const goBack = async () => {
  await press('Back');
  for (const answer of ["Don't Save", 'OK']) await press(answer);
};
const goHome = async () => {
  for (let i = 0; i < 5 && !isHome(); i++) await goBack();
};
const openMission = async () => {
  for (let i = 0; i < 5 && !isOpen(); i++) {
    if (isHome()) await press('Missions', new RegExp(NAME));
    else await goBack();
    await phone.pass(1000); // while a mission opens, a card takes the place of its step
  }
  return isOpen();
};
const atMission = (act: (variant: number) => Promise<boolean>) => async (variant: number) =>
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
  held: () => answersIn(heldFlight(number)?.formResponses, form.step, form.id),
  sent: (record) => answersIn(sentFlight(record, number)?.formResponses, form.step, form.id),
});

const choice = (
  number: number,
  row: RegExp,
  options: readonly string[],
  read: (flight: { pilotId?: unknown; craftId?: unknown; batterySetId?: unknown; equipmentIds?: unknown }) => unknown,
  brings: readonly string[] = [],
): FlightField => ({
  set: atMission(async (variant) => {
    if (!isInFlight(number) || !(await press(row))) return false;
    const isChosen = await press(option(options, variant));
    await press(isChosen ? 'Done' : 'Cancel');
    return isChosen;
  }),
  held: () => read(heldFlight(number) ?? {}) ?? null,
  sent: (record) => read(sentFlight(record, number) ?? {}) ?? null,
  brings,
});

const flight = (n: number): Record<string, FlightField> => ({
  [`pilot ${n}`]: choice(n, /Remote Pilot$/, ['Ann Lee', 'Ben Cole'], ({ pilotId }) => pilotId),
  [`RPA ${n}`]: choice(n, /RPA$/, ['Alpha', 'Bravo'], ({ craftId }) => craftId, [
    `battery ${n}`,
    `checklist ${n}`,
    `RPA check ${n}`,
  ]),
  [`battery ${n}`]: choice(n, /Battery Set$/, ['Set A', 'Set B'], ({ batterySetId }) => batterySetId),
  [`equipment ${n}`]: choice(n, /Equipment$/, ['Zoom camera', 'Field monitor'], ({ equipmentIds }) => equipmentIds),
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
});

const STEPS = [
  'Next step',
  /^Slide (For|to) (?!Stop)/,
  /^Launch On Site/,
  'Start Flight Timer',
  'Slide to Stop Flight Timer',
];

export const fields: Record<string, FlightField> = {
  departure: missionForm({ row: /^All controls/, step: 'pre-departure', id: 902, stage: /^Pre-Departure/ }),
  'site check': missionForm({ row: /^Site check/, step: 'pre-mission', id: 901, stage: /^Pre-Mission/ }),
  checklist: missionForm({ row: /^Checklist/, step: 'pre-mission', id: 904, stage: /^Pre-Mission/ }),
  'RPA check': missionForm({ row: /^RPA check/, step: 'pre-mission', id: 907, stage: /^Pre-Mission/ }),
  photos: photo(/photo(OPTIONAL)?$/),
  ...flight(1),
  ...flight(2),
  debrief: missionForm({ row: /^Debrief/, step: 'post-mission', id: 906, stage: /^Post.Mission/ }),
  'sign-off': {
    set: atMission(async (variant) => press(option(['Serviceable', 'Unserviceable'], variant), 'Confirm')),
    held: () => result()?.serviceabilitySignoff?.map(({ serviceability }) => serviceability),
    sent: ({ mission }) => mission.serviceabilitySignoffs.map(({ serviceability }) => serviceability),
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
    'open another mission': async () => {
      await goHome();
      return press('Missions', /Ridge line/);
    },
    'switch the organisation and back': async () => {
      await goHome();
      return (await phone.switchOrganisation('Harbour Works')) && phone.switchOrganisation('Ridge Survey');
    },
    restart: phone.restart,
    offline: () => phone.connect(false),
    online: () => phone.connect(true),
    refresh: phone.refresh,
    wait: () => phone.pass(20_000),
    'the office edits': async (variant) => {
      await phone.control('PATCH', `missions/${missionId}`, { set: { missionObjective: words(variant) } });
    },
  },
  goOn: atMission(async (variant) => {
    for (const step of STEPS) if (sees(step)) return press(step);
    return press(...(variant % 3 ? ['End All Flying', 'Yes'] : ['Fly Again']));
  }),
  begin: async () => {
    await phone.begin(RIDGE_SURVEY);
    const missions: { id: number; name: string }[] = await phone.control('GET', 'missions');
    missionId = missions.find(({ name }) => name === NAME)?.id ?? 0;
  },
  finish: async () => {
    await phone.connect(true);
    await phone.refresh();
    await phone.pass(20_000);
    return phone.control('GET', `missions/${missionId}`);
  },
};
