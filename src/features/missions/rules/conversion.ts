import { isEqual, pick } from 'es-toolkit';
import { toSentAnswers } from '@/features/documentation/rules/unsentAnswers';
import { type ServerSignoff, Serviceability, type ServiceabilitySignoff } from '@/features/maintenance/types';
import { findFlightAreaCentre } from '@/features/map/rules/centres';
import { locationFeaturesToPolygons } from '@/features/map/rules/mapFeatures';
import { keepUnsentEdits } from '@/features/planMission/rules/storedPlan';
import { ApprovalStatus, type NewMissionDetails, type NewMissionLocation } from '@/features/planMission/types';
import type { ApprovalCondition, DisplayableMission, MissionResult, ServerSortie, Sortie } from '../types';
import { toKnownPlan } from './merge/changes';
import { calcLocalPrimaryDeviceInfo } from './primaryDevice';

/** The approvals whose conditions the crew has to accept. */
export const toApprovalConditions = ({ approvals }: DisplayableMission): ApprovalCondition[] =>
  approvals
    .filter(({ status }) => status === ApprovalStatus.APPROVED || status === ApprovalStatus.ACCEPTED)
    .map(({ id, status, acceptTime }) => {
      const isAccepted = status === ApprovalStatus.ACCEPTED;
      return {
        id,
        approvalConditionsAccepted: isAccepted,
        isApprovalConditionsViewOnly: false,
        acceptApproval: isAccepted ? { acceptTime, missionApprovalId: id } : { missionApprovalId: id },
      };
    });

const toSignoff = (signoff: ServerSignoff): ServiceabilitySignoff => ({
  maintenanceLogId: signoff.maintenanceLogId || null,
  rpaId: signoff.rpaId || null,
  signoffTime: signoff.signoffTime || null,
  unlistedRpaId: signoff.unlistedRpaId || null,
  serviceability: signoff.serviceability ?? Serviceability.SERVICEABLE,
  unserviceablePresetIssuesIndex: [],
});

/** The mission's unlisted people and equipment, and the sign-offs of its RPAs. */
export const toCrewRecords = (mission: DisplayableMission) => ({
  unlistedPersonnel: mission.unlistedPersonnel?.map((entry) => pick(entry, ['id', 'firstName', 'lastName'])),
  unlistedRpas: mission.unlistedRpas?.map((entry) => pick(entry, ['id', 'name'])),
  unlistedBatterySets: mission.unlistedBatterySets?.map((entry) => pick(entry, ['id', 'name'])),
  unlistedEquipment: (mission.unlistedEquipment ?? []).map((entry) => pick(entry, ['id', 'name', 'category'])),
  serviceabilitySignoff: mission.serviceabilitySignoffs.map(toSignoff),
});

/** Converts a flight from the server's form to the device's, which holds ids instead of whole unlisted records. */
export const prepareSortie = ({
  unlistedPilot,
  unlistedRpa,
  unlistedBatterySet,
  unlistedEquipment,
  ...sortie
}: ServerSortie): Sortie => ({
  ...sortie,
  unsavedId: sortie.unsavedId ?? undefined,
  equipmentIds: sortie.equipmentIds ?? [],
  formResponses: toSentAnswers(sortie.formResponses),
  dirty: false,
  unlistedPilotId: unlistedPilot?.id ?? null,
  unlistedRpaId: unlistedRpa?.id ?? null,
  unlistedBatterySetId: unlistedBatterySet?.id ?? null,
  unlistedEquipmentIds: (unlistedEquipment ?? []).map(({ id }) => id),
});

/** The fields that a plan and the server's mission have in common, with the same name and format. */
export const PLAN_FIELDS = [
  'crewNotes',
  'emergencyContacts',
  'isDummy',
  'maximumHeight',
  'missionContacts',
  'missionDate',
  'missionEstimatedTime',
  'missionObjective',
  'missionRadioFrequencies',
  'missionWorkflowVersionId',
  'name',
  'organisationId',
  'radioFrequencies',
  'timeOfDay',
  'timeZone',
  'visualLineOfSight',
  'workgroupId',
] as const;

/** The fields that a draft takes from the server's copy, at first and again whenever that copy changes. */
const toDraftFields = (mission: DisplayableMission) => ({
  ...pick(mission, [...PLAN_FIELDS, 'locationId']),
  craftIds: mission.craftIds ?? [],
  unsavedMissionId: null,
  missionId: mission.id,
  equipmentIds: mission.equipment?.map(({ id }) => id),
  missionCrew: mission.missionCrewDetails?.map(({ role, person }) => ({ missionRoleId: role.id, personId: person.id })),
  missionObjectiveTypeId: mission.missionObjectiveType?.id,
  projectId: mission.project?.id,
  notams: mission.notams?.map((notam) => pick(notam, ['id', 'location', 'fir'])),
  declareNoRelevantNotam: false,
});

const toDraftLocation = ({ location }: DisplayableMission): NewMissionLocation => {
  const [longitude, latitude] = findFlightAreaCentre(location)?.geometry.coordinates ?? [];
  const features = location?.features ?? [];
  return {
    centralCoordinate: longitude === undefined || latitude === undefined ? null : { longitude, latitude },
    featureCollection: locationFeaturesToPolygons(features),
    features,
    name: location?.name ?? null,
    organisationId: location?.organisationId ?? null,
    flightAreaRadius: null,
    backendLocationCenter: null,
    backendLocation: null,
    dirty: false,
  };
};

/** Makes the first working copy of a mission that has come from the server. */
export const newRemoteMissionToMissionResult = (
  mission: DisplayableMission,
  deviceIdentifier: string,
): MissionResult => ({
  id: mission.id,
  status: mission.status,
  outcome: mission.outcome,
  sorties: mission.sorties.map(prepareSortie),
  formResponses: {},
  syncing: false,
  dirty: false,
  localPrimaryDeviceInfo: calcLocalPrimaryDeviceInfo(mission.devices, deviceIdentifier),
  approvalConditions: toApprovalConditions(mission),
  airspaceAuthorisationApproval: {},
  ...toCrewRecords(mission),
  approvals: mission.approvals,
  latestApproval: mission.latestApproval,
  discussions: mission.discussions,
  missionWorkflowVersion: mission.missionWorkflowVersion,
  knownPlan: toKnownPlan(mission),
  draftDetails: {
    ...toDraftFields(mission),
    additionalAuthorityIds: [],
    aerodromesOfInterest: [],
    missionTypeId: mission.missionType?.id ?? null,
    isLegal: true,
    modelVersion: 2,
    noticeAcknowledgementList: mission.noticeAcknowledgementList ?? [],
  } as NewMissionDetails,
  draftLocation: toDraftLocation(mission),
  noticeAcknowledgementList: mission.noticeAcknowledgementList ?? [],
});

/**
 * Follows the place in the server's copy. If its area has changed, everything is replaced: the name, the centre and
 * the radius belong to that area.
 */
const followPlace = (held: NewMissionLocation | undefined, mission: DisplayableMission) => {
  const place = toDraftLocation(mission);
  if (!held || !isEqual(held.features, place.features)) return place;
  return held.name === place.name ? held : { ...held, name: place.name };
};

/** Takes the office's changes of a plan. What was edited on the device and not sent yet stays. */
export const updateMissionResultDraftRecords = <R extends MissionResult>(mission: DisplayableMission, local: R): R => {
  const { draftDetails, draftLocation } = local;
  const present = {
    draftDetails: {
      ...draftDetails,
      ...toDraftFields(mission),
      additionalAuthorityIds: (mission.additionalAuthorities ?? []).map(({ id }) => id),
      missionTypeId: mission.missionType?.id ?? draftDetails?.missionTypeId ?? null,
    } as NewMissionDetails,
    draftLocation: followPlace(draftLocation, mission),
  };
  return keepUnsentEdits({ ...local, ...present }, local, toKnownPlan(mission).pilotId);
};
