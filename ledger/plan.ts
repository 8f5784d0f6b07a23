import { isEqual, maxBy, round } from 'es-toolkit';
import { getAttachmentList } from '@/features/attachments/selectors';
import { getMissionResponses } from '@/features/documentation/selectors';
import type { FormResponse, ServerDocumentation } from '@/features/documentation/types';
import { getMayStartClone } from '@/features/home/selectors/cloning';
import { findFlightAreaCentre } from '@/features/map/rules/centres';
import { clearClonedMissions, cloneMission } from '@/features/missions/actions/copies';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionById } from '@/features/missions/selectors/list';
import { getLocalNoticeAcknowledgementList, getMissionResultById } from '@/features/missions/selectors/results';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { getPlannedLocationRadius } from '@/features/planMission/rules/flightArea';
import { gatherPresubmitResponses, PRE_SUBMIT } from '@/features/planMission/rules/presubmit';
import { centreOf } from '@/features/planMission/rules/storedPlan';
import type { NewMissionDetails } from '@/features/planMission/types';
import { getCurrentRoute } from '@/navigation/service/navigation';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { Field, World } from './explore';
import { editCrew, editPlace } from './office';
import * as phone from './phone';

const { press, sees, type } = phone;
const RIDGE_SURVEY = 13;

let planName = '';
/**
 * Whether another person has used the phone. Until the plan is made ready, only the device knows what its user has
 * acknowledged.
 */
let wasLent = false;
const isOpen = () => getCurrentRoute()?.name === 'planMission';
const stored = () =>
  phone
    .state()
    .MissionResultsReducer.missionResults.find(({ draftDetails }) => draftDetails?.name?.startsWith(planName));
/** The plan as it is open, perhaps below another screen, or else as it is stored. */
const plan = () => {
  const { newMissionDetails: draftDetails, newMissionLocation: draftLocation } = phone.state().PlanMissionReducer;
  const isPlanned = getScreenIsInPlanning(phone.state()) && draftDetails.name?.startsWith(planName);
  return isPlanned ? { draftDetails, draftLocation } : stored();
};
const read =
  <T>(from: (draft: NewMissionDetails) => T) =>
  () => {
    const draft = plan()?.draftDetails;
    return draft && from(draft);
  };
const held = (field: keyof NewMissionDetails) => read((draft) => draft[field] ?? null);

const isHome = () => getCurrentRoute()?.name === 'home';
const goHome = async () => {
  for (let i = 0; i < 5 && !isHome(); i++) {
    await press('Back');
    for (const answer of ['Save', 'Complete', 'OK']) await press(answer);
  }
};
const isStarted = () => ![undefined, MissionStatus.DRAFT].includes(stored()?.status);
const openPlan = async () => {
  if (isOpen()) return true;
  if (isStarted()) return false;
  await goHome();
  await press('Drafts');
  await press(new RegExp(planName));
  return isOpen();
};
const whenOpen = (act: (variant: number) => Promise<boolean>) => async (variant: number) => {
  if (!(await openPlan())) return false;
  await press('Slide to Edit'); // needed once the plan has been submitted
  return act(variant);
};

/** The server's record of the plan, if there is one. */
const getRecord = async (): Promise<Sent | undefined> => {
  const own = await findPlans();
  return own.length === 1 ? phone.control('GET', `missions/${own[0]?.id}`) : undefined;
};
const findPlans = async (): Promise<{ id: number; name: string }[]> =>
  (await phone.control('GET', 'missions')).filter(({ name }: { name?: string }) => name?.startsWith(planName));

type Sent = { mission: DisplayableMission; documentation: ServerDocumentation };
type PlanField = Field<Sent> & {
  /** The office's edit of the field, for the control interface. */
  edit?: (variant: number) => object;
};
const newName = (variant: number) => `${planName} ${variant}`;
const words = (variant: number) => `Words ${variant}`;
const option = (options: readonly string[], variant: number) => options[variant % options.length] as string;

/** A row that shows one of these options, or opens a list of them. */
const list = (row: RegExp, options: readonly string[], rest: Omit<PlanField, 'set'>): PlanField => ({
  set: whenOpen(async (variant) => {
    const chosen = option(options, variant);
    return (sees(chosen) || (await press(row))) && press(chosen);
  }),
  ...rest,
});
/** A row that opens a field for a text. */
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

const setting =
  (field: string, values: (variant: number) => unknown) =>
  (variant: number): object => ({ set: { [field]: values(variant) } });
const oneOf =
  <T>(...values: T[]) =>
  (variant: number) =>
    values[variant % values.length] as T;

const membersOf = (crew: { personId?: number; missionRoleId?: number }[]) =>
  crew.map(({ personId, missionRoleId }) => `${personId} as ${missionRoleId}`).toSorted();
/** Sorts all but the first RPA, because the order of the others has no meaning. */
const primaryFirst = ([primary, ...others]: (number | null)[]) => [primary, ...others.toSorted()];
const roughly = (centre: readonly number[] | null | undefined) => centre?.map((degrees) => round(degrees, 3));
/**
 * The answer to a form that counts, which is the last one. An authority's form may be answered before there is an
 * approval, and again for that.
 */
const answerOf = (responses: FormResponse[] = [], id: number) => {
  const answers = responses.filter(({ formId }) => formId === id);
  return maxBy(answers, ({ submittedTime }) => Date.parse(submittedTime ?? '') || 0)?.values ?? {};
};

/**
 * Whether the answer waits on the device, because the office has replaced its workflow. It is sent when that is chosen
 * again.
 */
const isSetAside = (id: number) =>
  Boolean(stored()?.formResponses[PRE_SUBMIT]?.some((response) => response.formId === id && response.isSetAside));

/** A form that a workflow asks for before the plan is flown or submitted. */
const planningForm = (row: string, id: number): PlanField => ({
  set: whenOpen(async (variant) => (await press(new RegExp(`^${row}`))) && phone.fillForm(words(variant))),
  held: read((draft) => {
    const result = getMissionResultById(phone.state(), toPlanId(draft));
    const answer = answerOf(gatherPresubmitResponses(toPlanId(draft), result, getMissionResponses(phone.state())), id);
    // After the start of the mission only the server has the answers.
    return wasLent && isStarted() && isEqual(answer, {}) ? undefined : answer;
  }),
  sent: ({ documentation }) =>
    isSetAside(id) ? undefined : answerOf(documentation.missionDocumentation.formResponses?.[PRE_SUBMIT], id),
});

const findPlace = async (variant: number) => {
  if (!(await press('Search')) || !(await type('Search', 'Dam'))) return false;
  await phone.pass(1000);
  return phone.pressOneOf(/^Dam (wall|spillway)$/, variant);
};
const drawArea = async (variant: number) => {
  if (!(await press('Edit flight area'))) return false;
  window.device.map('Location map')?.moveTo({ center: [149 + variant / 5000, -35.3], zoom: 13 + (variant % 4) }, 0);
  await phone.pass(300);
  return press('Save');
};
const onMap = (act: (variant: number) => Promise<boolean>) =>
  whenOpen(async (variant) => {
    if (!(await press(/Location$/))) return false;
    const isDone = await act(variant);
    return (await press('Back')) && isDone;
  });
const place = {
  held: () => roughly(centreOf(plan()?.draftLocation)),
  sent: ({ mission: { location } }: Sent) => roughly(findFlightAreaCentre(location)?.geometry.coordinates),
};
const radius = {
  held: () => plan()?.draftLocation && getPlannedLocationRadius(plan()?.draftLocation as never),
  sent: ({ mission: { location } }: Sent) => getPlannedLocationRadius({ features: location?.features } as never),
};

const WORKFLOW = /Workflow(Required|Select to run.*)?$/;
const RPA = /RPA(Required|Status.*|Checking...)?$/;
const EQUIPMENT = /^(Equipment|Zoom camera|Field monitor|Ground controller).*Optional$/;

const planned: Record<string, PlanField> = {
  name: text('Mission Name', newName, {
    held: held('name'),
    sent: ({ mission: { name } }) => name,
    edit: setting('name', newName),
  }),
  project: list(/Project(Optional)?$/, ['Coast map', 'Levee 2030', 'No Project'], {
    held: held('projectId'),
    sent: ({ mission: { project } }) => project?.id ?? null,
    edit: setting('project', oneOf({ id: 1, name: 'Levee 2030' }, { id: 2, name: 'Coast map' })),
  }),
  workgroup: list(/Workgroup(Optional)?$/, ['North crew', 'Night crew', 'No Workgroup'], {
    held: held('workgroupId'),
    sent: ({ mission: { workgroupId } }) => workgroupId ?? null,
    edit: setting('workgroupId', oneOf(1, 2)),
    brings: ['workflow', 'operationType', 'maximumHeight', 'planA', 'authorityRequest'],
  }),
  objective: list(/Mission Objectives(Optional)?$/, ['Mapping', 'Rescue', 'No Objective'], {
    held: held('missionObjectiveTypeId'),
    sent: ({ mission: { missionObjectiveType } }) => missionObjectiveType?.id ?? null,
    edit: setting('missionObjectiveType', oneOf({ id: 1, name: 'Mapping' }, { id: 2, name: 'Rescue' })),
  }),
  objectiveText: text('Mission Objective Description', words, {
    held: held('missionObjective'),
    sent: ({ mission: { missionObjective } }) => missionObjective,
    edit: setting('missionObjective', words),
  }),
  operationType: list(/Operation Type(Required)?$/, ['Survey', 'Inspection', 'Training'], {
    held: held('missionTypeId'),
    sent: ({ mission: { missionType } }) => missionType?.id ?? null,
    edit: setting('missionType', oneOf({ id: 1, name: 'Survey' }, { id: 2, name: 'Inspection' })),
  }),
  workflow: list(WORKFLOW, ['Simple flight  (AUS-Ex)', 'Full paperwork  (AUS-Ex)', 'One approval  (AUS-In)'], {
    held: held('missionWorkflowVersionId'),
    sent: ({ mission: { missionWorkflowVersionId } }) => missionWorkflowVersionId,
    edit: (variant) => ({ missionWorkflowVersionId: oneOf(301, 302, 303)(variant) }),
    brings: ['planA', 'authorityRequest'],
  }),
  rpa: ticks(RPA, ['Alpha', 'Bravo', 'Mule'], {
    held: read(({ craftIds }) => primaryFirst(craftIds)),
    sent: ({ mission: { craftIds } }) => primaryFirst(craftIds ?? []),
    edit: (variant) => ({ craftIds: oneOf([51], [52], [51, 52])(variant) }),
  }),
  equipment: ticks(EQUIPMENT, ['Zoom camera', 'Field monitor', 'Ground controller'], {
    held: read(({ equipmentIds }) => equipmentIds.toSorted()),
    sent: ({ mission: { equipment } }) => equipment?.map(({ id }) => id).toSorted(),
  }),
  radius: {
    set: whenOpen(async (variant) => {
      const chosen = option(['30m', '50m', '200m', '500m'], variant);
      const isShown = chosen === `${radius.held()}m`;
      // Confirming the radius that is shown enters nothing.
      return (await press(/^Radius/, chosen, 'OK')) && !isShown;
    }),
    ...radius,
    brings: ['drawnArea'],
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
    held: read(({ missionCrew }) => membersOf(missionCrew as never)),
    sent: ({ mission: { missionCrewDetails } }) =>
      membersOf(
        missionCrewDetails.map(({ person, role }) => ({ personId: person?.id, missionRoleId: role?.id }) as never),
      ),
    edit: editCrew,
  },
  planA: planningForm('Plan A', 910),
  authorityRequest: planningForm('Authority request', 909),
  /** The acknowledgement of a notice is sent when the plan is created, and again only before it is made ready. */
  notice: {
    set: whenOpen(() => press(/^New operations manual/, 'Acknowledge')),
    held: read((draft) => {
      const held = getLocalNoticeAcknowledgementList(phone.state(), toPlanId(draft)).map(({ noticeId }) => noticeId);
      return wasLent && held.length === 0 ? undefined : held;
    }),
  },
  plannedTime: {
    set: whenOpen(async (variant) => {
      if (!(sees('Select') || (await press(/Planned Time(Optional)?$/)))) return false;
      if (!(await press('Select')) || !(await type('Date', `2027-02-${10 + (variant % 18)}`))) return false;
      return (await press('OK')) && (await type('Time', `${10 + (variant % 9)}:00`)) && press('OK');
    }),
    held: held('missionDate'),
    sent: ({ mission: { missionDate } }) => missionDate,
    edit: setting('missionDate', (variant) => `2027-03-${10 + (variant % 18)}T02:00:00.000Z`),
  },
  location: {
    set: onMap(findPlace),
    ...place,
    edit: editPlace,
    brings: ['drawnArea', 'radius', 'timeZone'],
  },
  drawnArea: {
    set: onMap(drawArea),
    held: () => plan() && [place.held(), radius.held()],
    sent: (record) => [place.sent(record), radius.sent(record)],
    brings: ['location', 'radius', 'timeZone'],
  },
  notams: {
    set: whenOpen(async (variant) => {
      if (!(await press('Search'))) return false;
      await phone.pass(3000); // a new plan is saved first
      if ((await type('Username', 'ann')) && (await type('Password', 'notam'))) await press('Login');
      await phone.pass(1000);
      await type('Search Aerodrome Code', 'YBBB');
      await phone.pass(2000);
      const isChosen = await phone.pressOneOf(/^(Add|Remove) [AC]\d/, variant);
      await press('Remove');
      await phone.pass(2000);
      return (await press('Close')) && isChosen;
    }),
    held: () => getMissionById(phone.state(), stored()?.id)?.notams?.map(({ id }) => id),
    sent: ({ mission: { notams } }) => notams?.map(({ id }) => id),
  },
  photos: {
    set: whenOpen(async () => (await press(/^Add Attachment/)) && phone.takePhoto()),
    held: read((draft) => {
      const id = toPlanId(draft);
      return getAttachmentList(phone.state()).filter(({ entityId, description }) =>
        [entityId, description].includes(id as string),
      ).length;
    }),
    sent: ({ mission: { attachments } }) => attachments?.length,
  },
  crewNotes: text('Crew Notes', words, {
    held: held('crewNotes'),
    sent: ({ mission: { crewNotes } }) => crewNotes,
    edit: setting('crewNotes', words),
  }),
  timeZone: list(/Time Zone$/, ['UTC', 'Australia/Sydney'], {
    held: held('timeZone'),
    sent: ({ mission: { timeZone } }) => timeZone,
    edit: setting('timeZone', oneOf('UTC', 'Australia/Perth')),
  }),
  duration: {
    set: whenOpen(async (variant) => {
      const write = () => type('Hours', String(1 + (variant % 9)));
      return (await write()) || ((await press(/Estimated Duration$/)) && write());
    }),
    held: held('missionEstimatedTime'),
    sent: ({ mission: { missionEstimatedTime } }) => missionEstimatedTime,
    edit: setting('missionEstimatedTime', (variant) => 3600 * (1 + (variant % 9))),
  },
  timeOfDay: list(/Time of Day(Required)?$/, ['Day', 'Night'], {
    held: held('timeOfDay'),
    sent: ({ mission: { timeOfDay } }) => timeOfDay,
    edit: setting('timeOfDay', oneOf('DAY', 'NIGHT')),
  }),
  sight: list(/Visual Line of Sight(Required)?$/, ['VLOS', 'EVLOS', 'BVLOS'], {
    held: held('visualLineOfSight'),
    sent: ({ mission: { visualLineOfSight } }) => visualLineOfSight,
    edit: setting('visualLineOfSight', oneOf('VLOS', 'EVLOS', 'BVLOS')),
  }),
  maximumHeight: text('Expected Maximum Height', (variant) => String(30 + (variant % 60)), {
    held: held('maximumHeight'),
    sent: ({ mission: { maximumHeight } }) => maximumHeight,
    edit: setting('maximumHeight', (variant) => 30 + (variant % 60)),
  }),
  emergencyContacts: text('Emergency Contacts', words, {
    held: held('emergencyContacts'),
    sent: ({ mission: { emergencyContacts } }) => emergencyContacts,
    edit: setting('emergencyContacts', words),
  }),
  radioFrequencies: text('Radio Frequencies', words, {
    held: held('radioFrequencies'),
    sent: ({ mission: { radioFrequencies } }) => radioFrequencies,
    edit: setting('radioFrequencies', words),
  }),
};

const officeEdit = (field: string) => `office: ${field}`;
/** The values that the office has set, while the phone may still show others. */
const unseen = new Map<string, unknown>();
const isOld = (name: string, { held }: Pick<PlanField, 'held'>) => {
  // Another choice of the crew may have brought the same value by chance.
  const isBrought = hasUnsentEdits() && [...unsent].some((other) => planned[other]?.brings?.includes(name));
  if (unseen.has(name) && (isBrought || !isEqual(held(), unseen.get(name)))) return true;
  unseen.delete(name);
  return false;
};

/** The fields that the crew has set since all its edits were sent. One with its old value again is sent too. */
const unsent = new Set<string>();
const hasUnsentEdits = () =>
  [stored()?.editedFields, phone.state().PlanMissionReducer.editedFields].some((fields) => fields?.length);

/** Whether the crew's edits of the field, and of those that change it too, have been sent. */
const isSent = (name: string, record: Sent) => {
  if (!hasUnsentEdits()) unsent.clear();
  return Object.entries(planned).every(
    ([other, { held, sent, brings }]) =>
      (other !== name && !brings?.includes(name)) || (!unsent.has(other) && isEqual(held(), sent?.(record) ?? null)),
  );
};

/**
 * A field that the crew edits, unless the phone still shows the value from before an edit by the office. If two people
 * edit a field at the same time, the last one wins, which no walk plays.
 */
const byCrew = (name: string, field: PlanField): PlanField => ({
  ...field,
  set: async (variant) => {
    const isSet = !((await openPlan()) && isOld(name, field)) && (await field.set(variant));
    if (isSet) unsent.add(name);
    return isSet;
  },
  brings: [officeEdit(name), ...(field.brings ?? []).flatMap((other) => [other, officeEdit(other)])],
});
const byOffice = (name: string, field: PlanField): PlanField => ({
  set: async (variant) => {
    const before = await getRecord();
    if (!before || !isSent(name, before)) return false;
    await phone.control('PATCH', `missions/${before.mission.id}`, field.edit?.(variant));
    const entered = field.sent?.((await getRecord()) as Sent);
    unseen.set(name, entered);
    return { entered };
  },
  held: () => (isOld(name, field) ? undefined : field.held()),
  sent: field.sent,
  brings: [name, ...(field.brings ?? [])],
});

/** Clones the mission. The walk continues with the clone. */
const clone = {
  set: async (variant: number) => {
    await goHome();
    const ready = isStarted() && variant % 2 ? await getRecord() : undefined;
    if (ready) await phone.control('PATCH', `missions/${ready.mission.id}`, { set: { status: 'COMPLETED' } });
    if (ready) await phone.refresh();
    const source = stored();
    if (!source || !isHome() || !getMayStartClone(phone.state())) return false;
    phone.dispatch(clearClonedMissions([])); // like a swipe over the mission's card
    phone.dispatch(cloneMission(source.id));
    await phone.pass(3000);
    if (!isOpen()) return false;
    planName = `${planName}s`;
    return planned.name?.set(variant) ?? false;
  },
  held: () => undefined,
  brings: [
    'name',
    'plannedTime',
    'photos',
    'notice',
    'planA',
    'authorityRequest',
    ...Object.keys(planned).map(officeEdit),
  ],
};

export const fields: Record<string, Field<Sent>> = { clone };
for (const [name, field] of Object.entries(planned)) {
  fields[name] = byCrew(name, field);
  if (field.edit) fields[officeEdit(name)] = byOffice(name, field);
}

const ROWS = [/Project(Optional)?$/, /Workgroup(Optional)?$/, /Operation Type$/, WORKFLOW, /Time Zone$/, /Crew Notes/];

export const world: World<Sent> = {
  fields,
  road: [{ name: 'workflow', variant: 2 }, { name: 'authorityRequest' }, { name: 'fly or submit' }],
  actions: {
    'open a row': whenOpen((variant) => press(ROWS[variant % ROWS.length] as RegExp)),
    'open a picker and leave it': whenOpen(
      async (variant) => (await press(variant % 2 ? RPA : EQUIPMENT)) && press('Cancel'),
    ),
    'turn to an instant mission and back': whenOpen(async () => {
      if (!stored()) return false; // a plan that was never saved would be lost
      const isDone = (await press('Instant Mission')) && (await press('Standard Mission'));
      await goHome();
      return isDone;
    }),
    'look at the map': onMap(async () => true),
    'save the area as it was': onMap(async () => (await press('Edit flight area')) && press('Save')),
    'fly or submit': whenOpen(async () => {
      await phone.pass(3000); // wait for the airspace check
      if (!sees(/^(Fly|Submit)$/)) await press(/^New operations manual/, 'Acknowledge');
      const isPressed = await press(/^(Fly|Submit)$/);
      if (isPressed) await phone.pass(5000);
      return isPressed;
    }),
    'the office asks for a revision': async () => {
      const [own] = await findPlans();
      const approval = { status: 'REVISION_REQUIRED', messageFromApprover: 'Fly lower' };
      return phone.control('PATCH', `missions/${own?.id}`, { approval }).then(
        () => true,
        () => false, // no authority has been asked yet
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
    'edit a plan of another organisation': async (variant) => {
      await goHome();
      if (!(await phone.switchOrganisation('Harbour Works'))) return false;
      const isEdited =
        (await press('Drafts', /Roof draft/, /Emergency Contacts(Optional)?$/)) &&
        (await type('Emergency Contacts', words(variant)));
      await goHome();
      return (await phone.switchOrganisation('Ridge Survey')) && isEdited;
    },
    'another person signs in meanwhile': async () => {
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
    'open another plan': async () => {
      await goHome();
      await press('Drafts');
      return (await press(/Ridge permit/)) && press('Back');
    },
  },
  begin: async () => {
    wasLent = false;
    unseen.clear();
    unsent.clear();
    await phone.begin(RIDGE_SURVEY);
    await press('Plan a mission');
    planName = 'Weir';
    await type('Mission Name', newName(0));
    await press(RPA, 'Alpha', 'Done'); // this opens the rows below
  },
  finish: async () => {
    await phone.connect(true);
    await openPlan();
    await goHome();
    await phone.refresh();
    await phone.pass(20_000);
    return getRecord();
  },
};
