import { compact, omit, uniqBy } from 'es-toolkit';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import type { Coordinate } from '@/features/map/types';
import type { DisplayableMission, MissionNoticeAcknowledgement } from '@/features/missions/types';
import { toNotamIds } from '@/features/notams/rules/toNotamIds';
import type {
  DraftMissionCreateCommand,
  DraftMissionUpdateCommand,
  MissionCrewEntry,
  NewMissionDetails,
} from '../types';
import { isSelected, uniqueCrew } from './draftEdits';
import { getLocationCommandFeatures } from './flightArea';
import type { Plan } from './storedPlan';

/** Replaces a flight area that has not been drawn: the device's position and the radius of the last check. */
export type Surroundings = { deviceLocation?: { position: Coordinate | null } | null; checkRadius?: number | null };

export const toCrewCommand = (crew: MissionCrewEntry[] | undefined) =>
  (crew ?? [])
    .filter(({ personId, missionRoleId }) => isSelected(personId) && isSelected(missionRoleId))
    .reduce(uniqueCrew, []);

const toMissionCommand = (details: NewMissionDetails) => ({
  ...omit(details, ['unsavedMissionId', 'missionId', 'noticeAcknowledgementList']),
  craftIds: compact(details.craftIds),
  missionCrew: toCrewCommand(details.missionCrew),
});

/**
 * The plan's location as it is sent. A missing flight area is put around the plan's own centre before the device's
 * position, because a plan may be sent much later and from elsewhere.
 */
const toFeatures = ({ newMissionLocation: location }: Plan, name: string | null, around: Surroundings) =>
  getLocationCommandFeatures(
    location.features.length > 0 ? location.features : featuresToLocationFeatures(location.featureCollection),
    location.centralCoordinate ? { position: location.centralCoordinate } : around.deviceLocation,
    name ?? undefined,
    location.flightAreaRadius,
    around.checkRadius,
  );

export const toNewLocation = (plan: Plan, around: Surroundings) => {
  const name = plan.newMissionDetails.name ?? plan.newMissionLocation.name;
  return { features: toFeatures(plan, name, around), name, organisationId: plan.newMissionDetails.organisationId };
};

/** The user's own acknowledgements, one for each notice. */
export const toAcknowledgementCommands = (
  list: MissionNoticeAcknowledgement[] | undefined,
  userId: number | undefined,
) =>
  uniqBy(
    (list ?? []).flatMap(({ noticeId, acknowledgementTime, acknowledged, personId }) =>
      noticeId && acknowledgementTime && acknowledged && personId === userId ? [{ noticeId, acknowledgementTime }] : [],
    ),
    ({ noticeId }) => noticeId,
  );

export const setupDraftMissionCreateCommand = (
  plan: Plan,
  around: Surroundings,
  noticeAcknowledgementList: DraftMissionCreateCommand['noticeAcknowledgementList'],
): DraftMissionCreateCommand => {
  const { locationId, declareNoRelevantNotam } = plan.newMissionDetails;
  const copiesLocation = isSelected(locationId) && !plan.newMissionLocation.dirty;
  return {
    mission: {
      ...toMissionCommand(plan.newMissionDetails),
      locationId: copiesLocation ? locationId : null,
      declareNoRelevantNotam: declareNoRelevantNotam ?? false,
    },
    location: copiesLocation ? null : toNewLocation(plan, around),
    noticeAcknowledgementList,
  };
};

/** NOTAMs, the location's id and additional authorities stay as they are on the server. */
export const setupDraftMissionUpdateCommand = (
  plan: Plan,
  around: Surroundings,
  serverCopy: DisplayableMission | undefined,
): DraftMissionUpdateCommand => {
  const { newMissionDetails: details, newMissionLocation: location } = plan;
  const name = location.name ?? details.name;
  return {
    updatingMissionCommand: {
      ...omit(toMissionCommand(details), ['modelVersion', 'additionalAuthorityIds']),
      locationId: serverCopy?.locationId ?? details.locationId,
      notams: toNotamIds((serverCopy ?? details).notams),
    },
    updatingLocation: { features: toFeatures(plan, name, around), name, derivedFromId: location.derivedFromId },
  };
};
