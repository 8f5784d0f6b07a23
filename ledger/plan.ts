import { getMissionResponses } from '@/features/documentation/selectors';
import type { FormResponse, ServerDocumentation } from '@/features/documentation/types';
import { toPlanId } from '@/features/missions/rules/moves';
import { getLocalNoticeAcknowledgementList, getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import { getPlannedLocationRadius } from '@/features/planMission/rules/flightArea';
import { gatherPresubmitResponses, PRE_SUBMIT } from '@/features/planMission/rules/presubmit';
import type { NewMissionDetails } from '@/features/planMission/types';
import { getCurrentRoute } from '@/navigation/service/navigation';
import type { Field, World } from './explore';
import * as phone from './phone';

const { press, sees, type } = phone;
const RIDGE_SURVEY = 13;

const isOpen = () => getCurrentRoute()?.name === 'planMission';
const draft = () => phone.state().PlanMissionReducer.newMissionDetails;
const held = (field: keyof NewMissionDetails) => () => (isOpen() ? (draft()[field] ?? null) : undefined);

let planName = '';
const isHome = () => ['home', 'missionList'].includes(getCurrentRoute()?.name ?? '');
const goHome = async () => {
  for (let i = 0; i < 5 && !isHome(); i++) {
    await press('Back');
    for (const answer of ['Save', 'Complete', 'OK']) await press(answer);
  }
};
const openPlan = async () => {
  if (isOpen()) return true;
  await goHome();
  await press('Drafts');
  await press(new RegExp(planName));
  return isOpen();
};
const whenOpen = (act: (variant: number) => Promise<boolean>) => async (variant: number) =>
  (await openPlan()) && act(variant);

const findPlans = async (): Promise<{ id: number; name: string }[]> =>
  (await phone.control('GET', 'missions')).filter(({ name }: { name?: string }) => name?.startsWith(planName));

type Sent = { mission: DisplayableMission; documentation: ServerDocumentation };
type PlanField = Field<Sent>;
const option = (options: readonly string[], variant: number) => options[variant % options.length] as string;

/** A row that shows one of these, which its list offers. */
const list = (row: RegExp, options: readonly string[], rest: Omit<PlanField, 'set'>): PlanField => ({
  set: whenOpen(async (variant) => {
    const chosen = option(options, variant);
    return (sees(chosen) || (await press(row))) && press(chosen);
  }),
  ...rest,
});
/** A row that opens to take a text. */
const text = (title: string, values: (variant: number) => string, rest: Omit<PlanField, 'set'>): PlanField => ({
  set: whenOpen(async (variant) => {
    const write = () => type(title, values(variant));
    return (await write()) || ((await press(new RegExp(`${title}(Optional|Required)?$`))) && write());
  }),
  ...rest,
});
const ticks = (row: RegExp, names: readonly string[], rest: Omit<PlanField, 'set'>): PlanField => ({
  set: whenOpen(async (variant) => (await press(row)) && (await press(option(names, variant))) && press('Done')),
  ...rest,
});
const words = (variant: number) => `Words ${variant}`;

const whenShown =
  <T>(read: () => T) =>
  () =>
    isOpen() ? read() : undefined;
const membersOf = (crew: { personId?: number; missionRoleId?: number }[]) =>
  crew.map(({ personId, missionRoleId }) => `${personId} as ${missionRoleId}`).toSorted();
/** The newest stands first. */
const answerOf = (responses: FormResponse[] = [], id: number) =>
  responses.find(({ formId }) => formId === id)?.values ?? {};

/** A form that a workflow asks for before the plan is flown or submitted. */
const planningForm = (row: string, id: number): PlanField => ({
  set: whenOpen(async (variant) => (await press(new RegExp(`^${row}`))) && phone.fillForm(words(variant))),
  held: whenShown(() => {
    const result = getMissionResultById(phone.state(), toPlanId(draft()));
    return answerOf(gatherPresubmitResponses(toPlanId(draft()), result, getMissionResponses(phone.state())), id);
  }),
  sent: ({ documentation }) => answerOf(documentation.missionDocumentation.formResponses?.[PRE_SUBMIT], id),
});

const RPA = /RPA(Required|Status.*|Checking...)?$/;
const EQUIPMENT = /^(Equipment|Zoom camera|Field monitor|Ground controller).*Optional$/;

export const fields: Record<string, PlanField> = {
  name: text('Mission Name', (variant) => `Weir ${variant}`, {
    held: held('name'),
    sent: ({ mission: { name } }) => name,
  }),
  project: list(/Project(Optional)?$/, ['Coast map', 'Levee 2030', 'No Project'], {
    held: held('projectId'),
    sent: ({ mission: { project } }) => project?.id ?? null,
  }),
  workgroup: list(/Workgroup(Optional)?$/, ['North crew', 'Night crew', 'No Workgroup'], {
    held: held('workgroupId'),
    sent: ({ mission: { workgroupId } }) => workgroupId ?? null,
    brings: ['workflow', 'operationType', 'maximumHeight', 'planA', 'authorityRequest'],
  }),
  objective: list(/Mission Objectives(Optional)?$/, ['Mapping', 'Rescue', 'No Objective'], {
    held: held('missionObjectiveTypeId'),
    sent: ({ mission: { missionObjectiveType } }) => missionObjectiveType?.id ?? null,
  }),
  objectiveText: text('Mission Objective Description', words, {
    held: held('missionObjective'),
    sent: ({ mission: { missionObjective } }) => missionObjective,
  }),
  operationType: list(/Operation Type(Required)?$/, ['Survey', 'Inspection', 'Training'], {
    held: held('missionTypeId'),
    sent: ({ mission: { missionType } }) => missionType?.id ?? null,
  }),
  workflow: list(
    /Workflow(Required)?$/,
    ['Simple flight  (AUS-Ex)', 'Full paperwork  (AUS-Ex)', 'One approval  (AUS-In)'],
    {
      held: held('missionWorkflowVersionId'),
      sent: ({ mission: { missionWorkflowVersionId } }) => missionWorkflowVersionId,
      brings: ['planA', 'authorityRequest'],
    },
  ),
  rpa: ticks(RPA, ['Alpha', 'Bravo', 'Mule'], {
    held: held('craftIds'),
    sent: ({ mission: { craftIds } }) => craftIds,
  }),
  equipment: ticks(EQUIPMENT, ['Zoom camera', 'Field monitor', 'Ground controller'], {
    held: whenShown(() => draft().equipmentIds.toSorted()),
    sent: ({ mission: { equipment } }) => equipment?.map(({ id }) => id).toSorted(),
  }),
  radius: {
    set: whenOpen((variant) => press(/^Radius/, option(['30m', '50m', '200m', '500m'], variant), 'OK')),
    held: whenShown(() => getPlannedLocationRadius(phone.state().PlanMissionReducer.newMissionLocation)),
    sent: ({ mission: { location } }) => getPlannedLocationRadius({ features: location?.features } as never),
  },
  crew: {
    set: whenOpen(async (variant) => {
      const isChosen = await press(
        /^(Additional Crew.*|.*(Observer|Remote Pilot)(Status.*|Checking...)?)$/,
        /Crew Member(Required)?$/,
        option(['Ben Cole', 'Cara Diaz', 'Sam Ito'], variant),
        /Role(Required)?$/,
        option(['Remote Pilot', 'Observer'], variant),
        'Select',
      );
      if (!isChosen) await press('Cancel');
      return isChosen;
    }),
    held: whenShown(() => membersOf(draft().missionCrew as never)),
    sent: ({ mission: { missionCrewDetails } }) =>
      membersOf(
        missionCrewDetails.map(({ person, role }) => ({ personId: person?.id, missionRoleId: role?.id }) as never),
      ),
  },
  planA: planningForm('Plan A', 910),
  authorityRequest: planningForm('Authority request', 909),
  /** Sent when the plan is created, and again only before it is made ready. */
  notice: {
    set: whenOpen(() => press(/^New operations manual/, 'Acknowledge')),
    held: whenShown(() =>
      getLocalNoticeAcknowledgementList(phone.state(), toPlanId(draft()))?.map(({ noticeId }) => noticeId),
    ),
  },
  plannedTime: {
    set: whenOpen(async (variant) => {
      if (!(sees('Select') || (await press(/Planned Time(Optional)?$/)))) return false;
      if (!(await press('Select')) || !(await type('Date', `2027-02-${10 + (variant % 18)}`))) return false;
      return (await press('OK')) && (await type('Time', `${10 + (variant % 9)}:00`)) && press('OK');
    }),
    held: held('missionDate'),
    sent: ({ mission: { missionDate } }) => missionDate,
  },
  /** The office's. It edits a plan that nobody has open: a save sends the whole plan, and the last one wins. */
  crewNotes: {
    set: async (variant) => {
      await goHome();
      await phone.refresh();
      const [own] = await findPlans();
      if (!own || !phone.isConnected()) return false;
      await phone.control('PATCH', `missions/${own.id}`, { set: { crewNotes: words(variant) } });
      await phone.refresh();
      return { entered: words(variant) };
    },
    held: held('crewNotes'),
    sent: ({ mission: { crewNotes } }) => crewNotes,
  },
  timeZone: list(/Time Zone$/, ['UTC', 'Australia/Sydney'], {
    held: held('timeZone'),
    sent: ({ mission: { timeZone } }) => timeZone,
  }),
  duration: {
    set: whenOpen(async (variant) => {
      const write = () => type('Hours', String(1 + (variant % 9)));
      return (await write()) || ((await press(/Estimated Duration$/)) && write());
    }),
    held: held('missionEstimatedTime'),
    sent: ({ mission: { missionEstimatedTime } }) => missionEstimatedTime,
  },
  timeOfDay: list(/Time of Day(Required)?$/, ['Day', 'Night'], {
    held: held('timeOfDay'),
    sent: ({ mission: { timeOfDay } }) => timeOfDay,
  }),
  sight: list(/Visual Line of Sight(Required)?$/, ['VLOS', 'EVLOS', 'BVLOS'], {
    held: held('visualLineOfSight'),
    sent: ({ mission: { visualLineOfSight } }) => visualLineOfSight,
  }),
  maximumHeight: text('Expected Maximum Height', (variant) => String(30 + (variant % 60)), {
    held: held('maximumHeight'),
    sent: ({ mission: { maximumHeight } }) => maximumHeight,
  }),
  emergencyContacts: text('Emergency Contacts', words, {
    held: held('emergencyContacts'),
    sent: ({ mission: { emergencyContacts } }) => emergencyContacts,
  }),
  radioFrequencies: text('Radio Frequencies', words, {
    held: held('radioFrequencies'),
    sent: ({ mission: { radioFrequencies } }) => radioFrequencies,
  }),
};

const ROWS = [
  /Project(Optional)?$/,
  /Workgroup(Optional)?$/,
  /Operation Type$/,
  /Workflow$/,
  /Time Zone$/,
  /Crew Notes/,
];

export const world: World<Sent> = {
  fields,
  actions: {
    'open a row': whenOpen((variant) => press(ROWS[variant % ROWS.length] as RegExp)),
    'open a picker and leave it': whenOpen(
      async (variant) => (await press(variant % 2 ? RPA : EQUIPMENT)) && press('Cancel'),
    ),
    'look at the map': whenOpen(async () => (await press(/Location$/)) && press('Back')),
    submit: whenOpen(() => press('Submit')),
    unlock: whenOpen(() => press('Slide to Edit')),
    'the office asks for a revision': async () => {
      const [own] = await findPlans();
      const approval = { status: 'REVISION_REQUIRED', messageFromApprover: 'Fly lower' };
      return phone.control('PATCH', `missions/${own?.id}`, { approval }).then(
        () => true,
        () => false, // nobody has been asked
      );
    },
    'go back': async () => {
      if (!isOpen()) return false;
      await goHome();
      return true;
    },
    reopen: async () => !isOpen() && openPlan(),
    'switch the organisation and back': async () => {
      await goHome();
      return (await phone.switchOrganisation('Harbour Works')) && phone.switchOrganisation('Ridge Survey');
    },
    restart: phone.restart,
    offline: () => phone.connect(false),
    online: () => phone.connect(true),
    refresh: phone.refresh,
    wait: () => phone.pass(20_000),
    'open another plan': async () => {
      await goHome();
      await press('Drafts');
      return (await press(/Ridge permit/)) && press('Back');
    },
  },
  begin: async () => {
    await phone.begin(RIDGE_SURVEY);
    await press('Plan a mission');
    planName = 'Weir';
    await type('Mission Name', 'Weir 0');
    await press(RPA, 'Alpha', 'Done'); // opens the rows below it
  },
  finish: async () => {
    await phone.connect(true);
    await openPlan();
    await goHome();
    await phone.refresh();
    await phone.pass(20_000);
    const own = await findPlans();
    return own.length === 1 ? phone.control('GET', `missions/${own[0]?.id}`) : undefined;
  },
};
