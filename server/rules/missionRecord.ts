import { randomUUID } from 'node:crypto';
import { isNotNil, pick, pickBy, uniq } from 'es-toolkit';
import { notams } from '../demo/notams';
import { personOf } from '../demo/people';
import type { LocationFeature, Notam, Time } from '../types';
import type { MissionRecord, OrganisationRecord } from '../world';
import { authoritiesOf } from './authorities';
import type { MissionFields } from './commands';
import { jurisdictionOf } from './jurisdictions';

type Origin = { id: number; locationId: number; creatorId: number; now: Time };

export const blankMission = (
  organisation: OrganisationRecord,
  { id, locationId, creatorId, now }: Origin,
): MissionRecord => ({
  id,
  uuid: randomUUID(),
  name: null,
  status: 'DRAFT',
  type: 'STANDARD',
  originalMissionType: null,
  originalMissionId: null,
  outcome: null,
  organisationId: organisation.id,
  featureLevel: 2,
  modelVersion: 2,
  isDummy: false,
  creationTime: now,
  modificationTime: now,
  readyTime: null,
  actualStartTime: null,
  actualEndTime: null,
  missionDate: now,
  missionEstimatedTime: 3600,
  timeZone: organisation.timeZone,
  timeOfDay: null,
  visualLineOfSight: null,
  maximumHeight: null,
  missionObjective: null,
  crewNotes: null,
  emergencyContacts: null,
  radioFrequencies: null,
  missionType: null,
  missionObjectiveType: null,
  project: null,
  workgroupId: null,
  missionContacts: [],
  missionRadioFrequencies: [],
  aerodromesOfInterest: [],
  missionWorkflowVersionId: null,
  missionWorkflowVersion: null,
  additionalAuthorities: [],
  missionCrewDetails: [],
  craftIds: [],
  locationId,
  location: {
    id: locationId,
    name: null,
    organisationId: organisation.id,
    type: 'MISSION',
    derivedFromId: null,
    timeZone: organisation.timeZone,
    creationTime: now,
    modificationTime: now,
    features: [],
    airspaceJurisdiction: null,
  },
  sorties: [],
  approvals: [],
  devices: [],
  serviceabilitySignoffs: [],
  unlistedPersonnel: [],
  unlistedRpas: [],
  unlistedBatterySets: [],
  unlistedEquipment: [],
  discussions: [],
  notams: [],
  noticeAcknowledgementList: [],
  airspaceAuthorisationList: [],
  attachments: [],
  flightAttachments: {},
  maintenanceLogs: [],
  kept: { creatorId, noAccessFor: [], equipmentIds: [], answers: {}, set: {} },
});

export const findNotam = (wanted: { id: string; location?: string | null }): Notam | undefined =>
  notams.find(({ id, location }) => id === wanted.id && (!wanted.location || location === wanted.location));

/**
 * Sets fields of a mission. Ids become records; unknown ones are dropped. A missing field stays as it is, null clears
 * it.
 */
export const applyFields = (mission: MissionRecord, fields: MissionFields, organisation: OrganisationRecord): void => {
  const { workflows, missionTypes, missionRoles, projects, missionObjectives, workgroups } = organisation;
  const find = <T extends { id: number }>(list: T[], id: number | null | undefined) =>
    list.find((one) => one.id === id) ?? null;
  const ref = (one: { id: number; name: string } | null) => one && pick(one, ['id', 'name']);

  const texts = pick(fields, [
    'name',
    'missionObjective',
    'crewNotes',
    'emergencyContacts',
    'radioFrequencies',
    'timeOfDay',
    'visualLineOfSight',
    'maximumHeight',
  ]);
  Object.assign(
    mission,
    pickBy(texts, (value) => value !== undefined),
  );
  Object.assign(mission, pickBy(pick(fields, ['missionDate', 'missionEstimatedTime', 'timeZone']), isNotNil));
  if (fields.isDummy !== undefined) mission.isDummy = fields.isDummy ?? false;
  for (const key of ['missionContacts', 'missionRadioFrequencies', 'aerodromesOfInterest'] as const)
    if (fields[key] !== undefined) mission[key] = fields[key] ?? [];

  if (fields.missionTypeId !== undefined) mission.missionType = ref(find(missionTypes, fields.missionTypeId));
  if (fields.missionObjectiveTypeId !== undefined)
    mission.missionObjectiveType = ref(find(missionObjectives, fields.missionObjectiveTypeId));
  if (fields.projectId !== undefined) mission.project = ref(find(projects, fields.projectId));
  if (fields.workgroupId !== undefined) mission.workgroupId = find(workgroups, fields.workgroupId)?.id ?? null;
  if (fields.missionWorkflowVersionId !== undefined) {
    mission.missionWorkflowVersion = find(workflows, fields.missionWorkflowVersionId);
    mission.missionWorkflowVersionId = mission.missionWorkflowVersion?.id ?? null;
  }
  if (fields.additionalAuthorityIds !== undefined) {
    const known = workflows.flatMap((version) => authoritiesOf(version));
    mission.additionalAuthorities = uniq(fields.additionalAuthorityIds ?? []).flatMap((id) => find(known, id) ?? []);
  }
  if (fields.missionCrew !== undefined)
    mission.missionCrewDetails = (fields.missionCrew ?? []).flatMap(({ personId, missionRoleId }) => {
      const person = organisation.personnel.some(({ id }) => id === personId) && personId ? personOf(personId) : null;
      const role = find(missionRoles, missionRoleId);
      return person && role ? [{ role, person }] : [];
    });
  if (fields.craftIds !== undefined)
    mission.craftIds = uniq(fields.craftIds ?? []).filter(
      (id): id is number => id !== null && organisation.craftIds.includes(id),
    );
  if (fields.equipmentIds !== undefined)
    mission.kept.equipmentIds = uniq(fields.equipmentIds ?? []).filter(
      (id): id is number => find(organisation.equipment, id) !== null,
    );
  if (fields.notams !== undefined) mission.notams = (fields.notams ?? []).flatMap((one) => findNotam(one) ?? []);
};

/** The location as the app sends it. Missing fields stay as they are. */
export type GivenLocation = {
  name?: string | null;
  derivedFromId?: number | null;
  features?: LocationFeature[] | null;
};

export const placeMission = ({ location, timeZone }: MissionRecord, place: GivenLocation): void => {
  if (place.name !== undefined) location.name = place.name;
  if (place.derivedFromId !== undefined) location.derivedFromId = place.derivedFromId;
  if (place.features) location.features = place.features;
  location.timeZone = timeZone;
  location.airspaceJurisdiction = jurisdictionOf(location.features);
};
