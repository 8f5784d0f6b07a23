import { createSelector } from '@reduxjs/toolkit';
import { KEEP_EQUAL } from '@/core/selecting';
import {
  getAirspaceCheckParameters,
  getAirspaceCheckResult,
  getAirspaceQueryFeatures,
  getLastLotamSearchGeometry,
} from '@/features/airspace/selectors';
import { FlightStatus } from '@/features/airspace/types';
import { getInstantMission, getInstantMissionAirspaceCheckParameters } from '@/features/instantMission/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { extractLotamSearchGeometries, getLotamSearchGeometry } from '@/features/map/rules/geometry';
import {
  getCurrentMission,
  getIsForInstantMission,
  getMissionById,
  getSelectedOrg,
} from '@/features/missions/selectors/list';
import { getLocalNoticeAcknowledgementList } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { getNewMissionDetails, getNewMissionLocation } from '@/features/planMission/selectors';
import type { RootState } from '@/store/rootState';
import {
  asUnacknowledged,
  relevantOf,
  toMissionNotice,
  withBindingRequirement,
  withResolvedRequirement,
} from './rules/entries';
import { findOwnAcknowledgement } from './rules/findOwnAcknowledgement';
import { isLotamAcknowledgedOnServer } from './rules/isLotamAcknowledgedOnServer';
import { isNoticeInCheckedArea, isNoticeOnMap, matchesLotamCriteria } from './rules/matching';
import {
  buildInstantNoticeCriteria,
  buildPlanningNoticeCriteria,
  getOperationGeometries,
  getOperationWindows,
  toPlanningId,
} from './rules/operation';
import { sortLotams, sortMissionLotams } from './rules/ranking';
import {
  Audience,
  type NoticeContainer,
  NoticeContainerTypes,
  type NoticeListEntry,
  NoticeStatus,
  OperatingRequirement,
} from './types';

// These lists use the current time when they are computed, but are not computed again just because time has passed.

export const getAllLotams = (state: RootState) => state.LotamStoreReducer.notices;

/** Sorted by id, because an object orders whole-number keys. */
const getOrgLotams = createSelector([getAllLotams, getSelectedOrg], (lotams, orgId) =>
  Object.values(lotams).filter(({ _orgId }) => _orgId === orgId),
);

const getPersonId = (state: RootState) => getAuthUser(state)?.id;

const toContainer = (type: NoticeContainerTypes, notices: NoticeListEntry[]): NoticeContainer => ({
  type,
  notices,
  updatedAt: new Date().toISOString(),
});

// ---- notices of a mission

/** The id under which notices are acknowledged for the open plan. Everything that looks them up has to use it. */
export const getPlanningMissionId = (state: RootState) => toPlanningId(getNewMissionDetails(state));

/** The question about the open plan's notices. Stays the same object until they have to be fetched again. */
export const getPlannedNoticeCriteria = createSelector(
  [
    (state: RootState) => getNewMissionDetails(state).organisationId,
    (state: RootState) => getNewMissionDetails(state).missionDate,
    (state: RootState) => getNewMissionDetails(state).missionEstimatedTime,
    getNewMissionLocation,
  ],
  (organisationId, missionDate, missionEstimatedTime, location) =>
    organisationId
      ? buildPlanningNoticeCriteria(organisationId, { missionDate, missionEstimatedTime }, location)
      : undefined,
  KEEP_EQUAL,
);

/** The question about the notices at the place and time of an instant mission's last airspace check. */
export const getInstantNoticeCriteria = createSelector(
  [getSelectedOrg, getInstantMissionAirspaceCheckParameters],
  (organisationId, check) =>
    typeof organisationId === 'number' ? buildInstantNoticeCriteria(organisationId, check) : undefined,
  KEEP_EQUAL,
);

const getIsPlanned = (state: RootState, missionId?: MissionId | null) => {
  const plan = getNewMissionDetails(state);
  return missionId === plan.missionId || missionId === plan.unsavedMissionId;
};

export const getNoticeListForMissionPlanningByMissionId = createSelector(
  [
    getOrgLotams,
    (state: RootState) => getNewMissionDetails(state).missionDate,
    (state: RootState) => getNewMissionDetails(state).missionEstimatedTime,
    getIsPlanned,
    getIsForInstantMission,
    getNewMissionLocation,
    getInstantMissionAirspaceCheckParameters,
    (_: RootState, missionId?: MissionId | null) => missionId ?? undefined,
    getLocalNoticeAcknowledgementList,
    getMissionById,
    getPersonId,
  ],
  (
    lotams,
    missionDate,
    missionEstimatedTime,
    isPlanned,
    isInstant,
    location,
    instant,
    missionId,
    acknowledgements,
    listed,
    personId,
  ): NoticeContainer => {
    const operation = { listed, isPlanned, isInstant, missionDate, missionEstimatedTime, location, instant };
    const searchGeometries = getOperationGeometries(operation);
    const criteria = getOperationWindows(operation).map((window) => ({
      ...window,
      audience: Audience.FLIGHT_OPERATIONS,
      searchGeometries,
    }));
    const entries = lotams
      .filter((lotam) => criteria.some((wanted) => matchesLotamCriteria(lotam, wanted)))
      .map((lotam) => {
        const local = findOwnAcknowledgement(acknowledgements, lotam.id, personId);
        const acknowledgedOnServer = isLotamAcknowledgedOnServer(listed?.missionNoticeList, lotam.id, personId);
        return {
          ...withResolvedRequirement(lotam, searchGeometries),
          noticeId: lotam.id,
          acknowledgedOnServer,
          acknowledged: local?.acknowledged ?? acknowledgedOnServer,
          acknowledgementTime: local?.acknowledgementTime ?? '',
        };
      });
    return { ...toContainer(NoticeContainerTypes.mission, sortLotams(entries)), missionId };
  },
);

/** The active notices for the open plan. The form's rows and the gate before "Fly" both read this list. */
export const getActiveNoticesForMissionPlanning = createSelector(
  [(state: RootState) => getNoticeListForMissionPlanningByMissionId(state, getPlanningMissionId(state)).notices],
  (notices) => notices.filter(({ status }) => status === NoticeStatus.ACTIVE),
);

/**
 * The notices that the server has listed on the open mission. In an instant mission, which has no approval, they can
 * stop the flight, so they get the requirements that apply to its area.
 */
export const getCurrentMissionNotices = createSelector(
  [
    (state: RootState) => getCurrentMission(state)?.missionNoticeList,
    (state: RootState) => Boolean(getInstantMission(state)),
    (state: RootState) => getInstantMission(state)?.location?.features,
  ],
  (entries, isInstant, features) => {
    const relevant = relevantOf(entries);
    if (!isInstant) return sortMissionLotams(relevant);
    const geometries = extractLotamSearchGeometries(features);
    return sortMissionLotams(relevant.map((entry) => withBindingRequirement(entry, geometries)));
  },
);

/** The open mission's notices. If the server has listed none, the device looks for them among its stored ones. */
export const getCurrentMissionLotams = createSelector(
  [
    getCurrentMissionNotices,
    (state: RootState) => getNoticeListForMissionPlanningByMissionId(state, getCurrentMission(state)?.id).notices,
    (state: RootState) => getCurrentMission(state)?.location?.features,
    getPersonId,
  ],
  (listed, matched, features, personId) => {
    if (listed.length > 0) return listed;
    const geometries = extractLotamSearchGeometries(features);
    return sortMissionLotams(matched.map((entry) => toMissionNotice(entry, geometries, personId)));
  },
);

// ---- notices of the airspace map

export const getNoticesForMapDisplay = createSelector([getOrgLotams, getLastLotamSearchGeometry], (lotams, bounds) =>
  toContainer(
    NoticeContainerTypes.airspace,
    bounds ? lotams.filter((lotam) => isNoticeOnMap(lotam, bounds)).map(asUnacknowledged) : [],
  ),
);

/**
 * The areas and lines that the airspace check covers. For an open mission it checks only a point, which becomes a line
 * without length.
 */
const getCheckedShapes = createSelector([getAirspaceQueryFeatures], (queryFeatures) =>
  queryFeatures.flatMap(({ geometry }) =>
    geometry?.type === 'Point'
      ? { type: 'LineString' as const, coordinates: [geometry.coordinates, geometry.coordinates] }
      : (getLotamSearchGeometry(geometry) ?? []),
  ),
);

/** The notices in the visible map and the checked area. The checked area decides what an automatic notice requires. */
export const getNoticeListForAirspaceCheck = createSelector(
  [getOrgLotams, getAirspaceCheckParameters, getLastLotamSearchGeometry, getCheckedShapes],
  (lotams, parameters, bounds, checked) => {
    const criteria = {
      startTime: parameters?.startTime || new Date().toISOString(),
      endTime: parameters?.endTime,
      audience: Audience.FLIGHT_OPERATIONS,
      searchGeometries: bounds ? [bounds, ...checked] : [],
    };
    const entries = lotams
      .filter((lotam) => matchesLotamCriteria(lotam, criteria))
      .map((lotam) => asUnacknowledged(withResolvedRequirement(lotam, checked)));
    return toContainer(NoticeContainerTypes.airspace, sortLotams(entries));
  },
);

export const getNoticesInCheckedArea = createSelector(
  [getNoticeListForAirspaceCheck, getCheckedShapes],
  ({ notices }, shapes) => {
    const checked = shapes.find(({ type }) => type === 'Polygon' || type === 'MultiPolygon') ?? shapes[0];
    return checked ? notices.filter((notice) => isNoticeInCheckedArea(notice, checked)) : notices;
  },
);

/** The result of the airspace check, for the map and its card. A notice that forbids flying there takes precedence. */
export const getShownFlightStatus = (state: RootState): FlightStatus | null | undefined => {
  const result = getAirspaceCheckResult(state);
  if (!result) return result;
  const isForbidden = getNoticesInCheckedArea(state).some(
    ({ operatingRequirement }) => operatingRequirement === OperatingRequirement.BLOCK,
  );
  return isForbidden ? FlightStatus.CANNOT_FLY : result.flightStatus;
};
