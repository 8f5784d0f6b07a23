import { pick } from 'es-toolkit';
import { INSTANT_MISSION_ERRORS } from '@/core/constants/errorNames';
import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { AerowyndError, ApiError } from '@/core/errors';
import { getLocationGeometryCenter } from '@/features/map/rules/centres';
import { extractLotamSearchGeometries } from '@/features/map/rules/geometry';
import { FLIGHT_AREA_FEATURE_NAME, type LocationFeature, LocationFeatureType } from '@/features/map/types';
import { getRefusal } from '@/features/missionSync/rules/refusals';
import {
  type DisplayableMission,
  type MissionLocation,
  type MissionNoticeAcknowledgement,
  type MissionResult,
  MissionStatus,
  MissionType,
} from '@/features/missions/types';
import { resolveAutomaticOperatingRequirement, resolveOfflineNoticeStatus } from '@/features/notices/rules/matching';
import type { Notice } from '@/features/notices/types';
import { CoreRole } from '@/features/organisations/types';
import { createFlightAreaLocationFeature } from '@/features/planMission/rules/flightArea';
import { calcOfflineMissionCrewDetails, createOfflineMissionDraft } from '@/features/planMission/rules/offlineDraft';
import type { MissionCrewEntry, MissionPlanningDetails, MissionWorkflow, Person } from '@/features/planMission/types';
import type { DraftInstantMissionCreateCommand, InstantAirspaceCheckParameters } from '../types';

/** A notice, with the time at which the user has acknowledged it, if at all. */
type PlannedNotice = Notice & { acknowledgementTime?: string };

const buildInstantMissionFlightAreaFeature = (parameters: InstantAirspaceCheckParameters): LocationFeature => {
  const { flightAreaCenter, flightArea, radius } = parameters;
  return (
    createFlightAreaLocationFeature(flightAreaCenter ?? getLocationGeometryCenter(flightArea), radius) ?? {
      name: FLIGHT_AREA_FEATURE_NAME,
      type: LocationFeatureType.FLIGHT_AREA,
      geometry: flightArea,
    }
  );
};

const toWireAcknowledgements = (entries: MissionNoticeAcknowledgement[]) =>
  entries.flatMap(({ id, noticeId = id, acknowledgementTime }) =>
    noticeId !== undefined && acknowledgementTime ? [{ noticeId, acknowledgementTime }] : [],
  );

/** The mission's name if the place has no known name. */
export const toFallbackName = (writtenTime: string) => `Instant Mission - ${writtenTime}`;

export const toCreateCommand = (
  organisationId: number,
  name: string,
  parameters: InstantAirspaceCheckParameters,
  notices: PlannedNotice[],
): DraftInstantMissionCreateCommand => ({
  organisationId,
  name,
  missionDate: parameters.startTime,
  missionEstimatedTime: parameters.duration,
  maximumHeight: parameters.maximumHeight,
  location: { features: [buildInstantMissionFlightAreaFeature(parameters)] },
  noticeAcknowledgementList: toWireAcknowledgements(notices),
});

/**
 * The command that creates a mission on the server after it was started offline. The acknowledgements come from the
 * working copy, as only that has those made after the start.
 */
export const toLaterCreateCommand = (mission: DisplayableMission, result: MissionResult) =>
  ({
    ...pick(mission, ['organisationId', 'name', 'missionDate', 'maximumHeight']),
    missionEstimatedTime: mission.missionEstimatedTime ?? SECONDS_IN_AN_HOUR,
    location: { features: mission.location?.features ?? [] },
    noticeAcknowledgementList: toWireAcknowledgements(
      result.noticeAcknowledgementList?.filter(({ acknowledged }) => acknowledged !== false) ?? [],
    ),
  }) as DraftInstantMissionCreateCommand;

type OfflineSources = {
  id: string;
  user: Person;
  crew: MissionCrewEntry[];
  details: MissionPlanningDetails | null;
  workflow: MissionWorkflow | undefined;
  notices: PlannedNotice[];
};

/**
 * The crew of a mission that is started offline. Always includes the user, by default as pilot in command, as on the
 * server: without the user in its crew, the running mission would be cleared.
 */
const toCrew = (user: Person, crew: MissionCrewEntry[], details: MissionPlanningDetails) => {
  const planned = calcOfflineMissionCrewDetails(crew, details);
  if (planned.some(({ person }) => person.id === user.id)) return planned;
  const role = details.missionRoles.find(({ coreRole }) => coreRole === CoreRole.PILOT_IN_COMMAND);
  return [{ person: pick(user, ['id', 'firstName', 'lastName']), role: { ...role } }, ...planned];
};

/** The list record of a mission that is started offline, until the server has created it. */
export const toOfflineInstantMission = (
  command: DraftInstantMissionCreateCommand,
  { id, user, crew, details, workflow, notices }: OfflineSources,
): DisplayableMission => {
  if (!details || !workflow) throw new AerowyndError(INSTANT_MISSION_ERRORS.ORG_SETUP_WORKFLOW);
  const { name, organisationId, missionDate, location } = command;
  const owner = { orgId: organisationId, personId: user.id, missionId: id };
  const geometries = extractLotamSearchGeometries(location.features);
  return {
    ...createOfflineMissionDraft({ unsavedMissionId: null, name }),
    ...command,
    id,
    uuid: id,
    type: MissionType.INSTANT_MISSION,
    status: MissionStatus.ON_SITE,
    locationName: name,
    location: location as MissionLocation,
    creationTime: missionDate,
    modificationTime: missionDate,
    checksumModificationTime: missionDate,
    readyTime: missionDate,
    missionWorkflowVersion: workflow,
    missionWorkflowVersionId: workflow.id,
    missionCrewDetails: toCrew(user, crew, details),
    missionNoticeList: notices.map((notice) => ({
      notice: { ...notice, ...owner, operatingRequirement: resolveAutomaticOperatingRequirement(notice, geometries) },
      status: resolveOfflineNoticeStatus(notice, geometries),
      acknowledgementList: notice.acknowledgementTime
        ? [{ personId: user.id, acknowledgementTime: notice.acknowledgementTime }]
        : [],
    })),
    noticeAcknowledgementList: command.noticeAcknowledgementList.map((entry) => ({
      ...entry,
      ...owner,
      acknowledged: true,
      forPlanMission: false,
    })),
    availableActions: { canCancel: true, canComplete: true, canDelete: true, canEdit: false },
    emergencyContacts: '',
    radioFrequencies: '',
    timeZone: '',
    rpaTypes: {},
    rpaTypeMaintenance: {},
    devices: [],
    discussions: [],
    notams: [],
    actualStartTime: null,
    actualEndTime: null,
    outcome: null,
    latestApproval: null,
  };
};

export const toStartFailureMessage = (failure: unknown): string => {
  const status = Number(getRefusal(failure) ?? (failure instanceof ApiError ? failure.status : undefined));
  if (status >= 500 || status === 408)
    return "Error on creating mission. There's a problem with the server. Please try again later.";
  if (status === 403)
    return 'Error on creating mission. Insufficient role or permission. Contact your system administrator.';
  return failure instanceof Error && failure.message.includes(INSTANT_MISSION_ERRORS.ORG_SETUP_WORKFLOW)
    ? failure.message
    : 'Error on creating mission. If this persists, use the Tamsell temporarily.';
};
