import type { Geometry } from 'geojson';
import {
  anyRecord,
  anything,
  type Check,
  flag,
  listOf,
  mapOf,
  nullable,
  number,
  oneOf,
  record,
  text,
  time,
} from '../body';
import type { LocationFeature, WireResponse } from '../types';

export const geometry: Check<Geometry> = (value, name) => {
  const given = anyRecord(value, name);
  if (given.type === 'GeometryCollection') listOf(geometry)(given.geometries, `${name}.geometries`);
  else listOf(anything)(given.coordinates, `${name}.coordinates`);
  return given as unknown as Geometry;
};

const feature: Check<LocationFeature> = (value, name) => {
  const given = record({ name: text, type: text, geometry, properties: anyRecord }, 'type', 'geometry')(value, name);
  return { ...given, name: given.name ?? '' };
};

export const locationCommand = record({
  name: text,
  organisationId: number,
  derivedFromId: number,
  features: listOf(feature),
});

export const acknowledgement = record({ noticeId: number, acknowledgementTime: time }, 'noticeId');
export type Acknowledgement = ReturnType<typeof acknowledgement>;
export const acknowledgements = listOf(acknowledgement);

const response: Check<
  Partial<WireResponse> & Pick<WireResponse, 'formId' | 'requiringEntityId' | 'requiringEntityType' | 'values'>
> = (value, name) => {
  const known = record(
    {
      formId: number,
      formVersionId: number,
      requiringEntityType: text,
      requiringEntityId: number,
      relatedEntityType: oneOf('Craft'),
      relatedEntityId: number,
      completed: flag,
      values: mapOf(listOf(text)),
      sections: listOf(anything),
    },
    'formId',
    'requiringEntityType',
    'requiringEntityId',
    'values',
  )(value, name);
  return {
    ...known,
    formVersionId: known.formVersionId ?? undefined,
    completed: known.completed ?? false,
    sections: known.sections ?? [],
  };
};
export type GivenResponse = ReturnType<typeof response>;
export const responses = listOf(response);

/**
 * The answers by step. Some versions of the app put the record into itself or send a step without a list: those keys
 * are skipped.
 */
export const responsesByStep: Check<{ [step: string]: GivenResponse[] }> = (value, name) =>
  Object.fromEntries(
    Object.entries(anyRecord(value, name))
      .filter(([step, list]) => step !== 'formResponses' && Array.isArray(list))
      .map(([step, list]) => [step, responses(list, `${name}.${step}`)]),
  );

const sortie = record(
  {
    id: number,
    unsavedId: text,
    number,
    status: oneOf('NOT_STARTED', 'STARTED', 'COMPLETED', 'ABORTED'),
    craftId: number,
    pilotId: number,
    batterySetId: number,
    equipmentIds: listOf(number),
    unlistedPilotId: text,
    unlistedRpaId: text,
    unlistedBatterySetId: text,
    unlistedEquipmentIds: listOf(text),
    startTime: time,
    endTime: time,
    duration: number,
    manualDuration: number,
    manualStartTime: time,
    durationSource: oneOf('TIMER', 'MANUAL', 'LOGS'),
    notes: text,
    policyId: anything,
    interruptions: anything,
    flightIssueStatus: oneOf('NO_ISSUES', 'INTERRUPTIONS', 'INCIDENTS_OR_ACCIDENTS'),
    formResponses: responsesByStep,
    metaData: listOf(anyRecord),
  },
  'number',
  'status',
);
export type GivenSortie = ReturnType<typeof sortie>;

const unlisted = record({ id: text, name: text }, 'id');
const unlistedLists = {
  unlistedPersonnel: listOf(record({ id: text, firstName: text, lastName: text }, 'id')),
  unlistedRpas: listOf(unlisted),
  unlistedBatterySets: listOf(unlisted),
  unlistedEquipment: listOf(record({ id: text, name: text, category: text }, 'id')),
};

const progress = {
  actualStartTime: time,
  actualEndTime: time,
  sorties: listOf(sortie),
  formResponses: responsesByStep,
  ...unlistedLists,
};

export const flyingCommand = record(
  {
    ...progress,
    status: oneOf(
      'DRAFT',
      'READY_TO_FLY',
      'ACTIVATED',
      'PREPARED',
      'ON_SITE',
      'FLYING',
      'DONE_FLYING',
      'CANCELLED',
      'COMPLETED',
    ),
    approvalAcceptanceList: listOf(record({ acceptTime: time, missionApprovalId: number })),
    noticeAcknowledgementList: acknowledgements,
  },
  'status',
);
export type FlyingCommand = ReturnType<typeof flyingCommand>;

export const completeCommand = record({
  ...progress,
  outcome: oneOf('COMPLETED', 'PARTIALLY_COMPLETED', 'INCOMPLETE'),
  serviceabilitySignoff: listOf(
    record({ rpaId: number, unlistedRpaId: text, serviceability: oneOf('SERVICEABLE', 'UNSERVICEABLE'), reason: text }),
  ),
});
export type CompleteCommand = ReturnType<typeof completeCommand>;

const missionFields = {
  name: text,
  organisationId: number,
  craftIds: listOf(nullable(number)),
  missionCrew: listOf(record({ personId: number, missionRoleId: number })),
  missionTypeId: number,
  missionWorkflowVersionId: number,
  missionObjective: text,
  missionObjectiveTypeId: number,
  projectId: number,
  workgroupId: number,
  crewNotes: text,
  isDummy: flag,
  missionDate: time,
  missionEstimatedTime: number,
  timeZone: text,
  timeOfDay: oneOf('DAY', 'NIGHT', 'DAY_NIGHT'),
  visualLineOfSight: oneOf('VLOS', 'EVLOS', 'BVLOS'),
  maximumHeight: number,
  emergencyContacts: text,
  radioFrequencies: text,
  aerodromesOfInterest: listOf(anything),
  missionContacts: listOf(anything),
  missionRadioFrequencies: listOf(anything),
  equipmentIds: listOf(nullable(number)),
  notams: listOf(record({ id: text, location: text, fir: text }, 'id')),
  locationId: number,
  additionalAuthorityIds: listOf(number),
  readyTime: time,
  originalMissionId: number,
  // These fields are checked like the others, but this server does not use them.
  isLegal: flag,
  declareNoRelevantNotam: flag,
  additionalAuthorityWorkflowVersionIds: listOf(number),
  rpaTypeWorkflowVersionIds: mapOf(nullable(number)),
};

const missionCommand = record(missionFields, 'organisationId');
export const missionUpdate = record({ ...missionFields, formResponses: responsesByStep });
export type MissionFields = ReturnType<typeof missionUpdate>;

export const creationCommand = record(
  { mission: missionCommand, location: locationCommand, noticeAcknowledgementList: acknowledgements },
  'mission',
);

export const instantCommand = record(
  {
    organisationId: number,
    name: text,
    missionDate: time,
    missionEstimatedTime: number,
    maximumHeight: number,
    location: locationCommand,
    noticeAcknowledgementList: acknowledgements,
  },
  'organisationId',
);
