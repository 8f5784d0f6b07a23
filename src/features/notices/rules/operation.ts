import type { Geometry } from 'geojson';
import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { isValidCoordinate } from '@/core/general';
import type { InstantAirspaceCheckParameters } from '@/features/instantMission/types';
import {
  buildNoticeSearchArea,
  extractLotamSearchGeometries,
  getPolygonGeometry,
  joinFlightAreas,
} from '@/features/map/rules/geometry';
import { isServerId } from '@/features/missions/rules/ids';
import type { DisplayableMission, MissionId } from '@/features/missions/types';
import { initCircle, resolveFallbackFlightAreaRadius } from '@/features/planMission/rules/flightArea';
import type { NewMissionDetails, NewMissionLocation } from '@/features/planMission/types';
import type { NoticeCriteria } from '../types';

// These functions tell when and where an operation takes place, so that its notices can be found.

type NoticeWindow = { startTime: string; endTime?: string };

type Instant = Partial<InstantAirspaceCheckParameters> | null | undefined;

const after = (start: string, seconds: number) => new Date(Date.parse(start) + seconds * 1000).toISOString();

const circleAround = (centres: NewMissionLocation['centralCoordinate'][], radius: number | null) => {
  const centre = centres.find(isValidCoordinate);
  if (!centre) return null;
  const circle = initCircle([centre.longitude, centre.latitude], resolveFallbackFlightAreaRadius(radius));
  return getPolygonGeometry(circle.geometry);
};

const listOf = <T>(value: T | null | undefined): T[] => (value ? [value] : []);

/** The id under which the plan's acknowledgements are stored and looked up. */
export const toPlanningId = ({ missionId, unsavedMissionId }: NewMissionDetails): MissionId | null =>
  isServerId(missionId) ? missionId : (unsavedMissionId ?? missionId);

type Sources = {
  listed: DisplayableMission | undefined;
  /** Whether the mission is the open plan, whose edits are not in the list record yet. */
  isPlanned: boolean;
  /**
   * Whether an instant mission is being set up. Its place and time are those of its last check, not those of the plan.
   */
  isInstant?: boolean;
  location: NewMissionLocation;
  instant: Instant;
};

type Times = Omit<Sources, 'location'> & {
  missionDate: string | null | undefined;
  missionEstimatedTime: number | null | undefined;
};

/** The operation's time windows. A notice in force in any of them applies. `missionDate` is the open plan's. */
export const getOperationWindows = ({
  listed,
  isPlanned,
  isInstant,
  missionDate,
  missionEstimatedTime,
  instant,
}: Times): NoticeWindow[] => {
  const now = new Date().toISOString();
  const flownAt = (startTime: string, seconds?: number | null) => ({
    startTime,
    endTime: after(startTime, seconds || SECONDS_IN_AN_HOUR),
  });
  if (listed && !isPlanned) {
    // A mission that is not the open plan may be flown at its own time or, if it is early or late, now.
    const startTime = listed.missionDate;
    if (!startTime || Number.isNaN(Date.parse(startTime))) return [{ startTime: now }];
    return [startTime, now].flatMap((start) => [{ startTime: start }, flownAt(start, listed.missionEstimatedTime)]);
  }
  // The last check for an instant mission does not matter for a plan.
  if (!isInstant) return [flownAt(missionDate || now, missionEstimatedTime)];
  const startTime = instant?.startTime || now;
  const endTime =
    instant?.endTime ||
    (instant?.startTime && instant.duration ? after(instant.startTime, instant.duration) : undefined);
  // Ignore an end before the start. It belongs to an earlier instant mission and would hide all newer notices.
  return [endTime && Date.parse(endTime) >= Date.parse(startTime) ? { startTime, endTime } : { startTime }];
};

/** The places of the operation, from the first source that has any. */
export const getOperationGeometries = ({ listed, isPlanned, isInstant, location, instant }: Sources): Geometry[] => {
  const ofListed = extractLotamSearchGeometries(listed?.location?.features);
  const ofCheck = () => listOf(getPolygonGeometry(instant?.flightArea));
  const sources = [
    () => (isPlanned ? [] : ofListed),
    () => (isInstant ? ofCheck() : []),
    () => extractLotamSearchGeometries(location.featureCollection),
    () => extractLotamSearchGeometries(listOf(location.backendLocation)),
    () => ofListed,
    () => listOf(circleAround([location.centralCoordinate, location.backendLocationCenter], location.flightAreaRadius)),
    ofCheck,
  ];
  for (const source of sources) {
    const geometries = source();
    if (geometries.length > 0) return geometries;
  }
  return [];
};

export const buildPlanningNoticeCriteria = (
  organisationId: number,
  { missionDate, missionEstimatedTime }: Pick<NewMissionDetails, 'missionDate' | 'missionEstimatedTime'>,
  { featureCollection, backendLocation, centralCoordinate, flightAreaRadius }: NewMissionLocation,
): NoticeCriteria => {
  const drawn = joinFlightAreas([...(featureCollection ?? []), ...listOf(backendLocation)]);
  const start = new Date(missionDate || Date.now()).toISOString();
  return {
    organisationId,
    ...buildNoticeSearchArea(drawn ?? circleAround([centralCoordinate], flightAreaRadius)),
    time: { start, end: after(start, missionEstimatedTime || SECONDS_IN_AN_HOUR) },
  };
};

/** The question about the notices for an instant mission; undefined before its first airspace check. */
export const buildInstantNoticeCriteria = (organisationId: number, check: Instant): NoticeCriteria | undefined => {
  if (!check?.startTime) return undefined;
  const start = new Date(check.startTime).toISOString();
  const time = { start, end: after(start, check.duration ?? SECONDS_IN_AN_HOUR) };
  return { organisationId, ...buildNoticeSearchArea(check.flightArea), time };
};
