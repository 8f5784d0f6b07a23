import type { Geometry, GeometryCollection } from 'geojson';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { getLotamSearchGeometry, getPolygonGeometry } from '@/features/map/rules/geometry';
import { type LocationFeature, LocationFeatureType } from '@/features/map/types';
import {
  Audience,
  type Notice,
  type NoticeCriteria,
  NoticeRelevance,
  NoticeStatus,
  OperatingRequirement,
} from '../types';
import { intersects, overlaps } from './intersections';

export type LotamCriteria = {
  startTime: string;
  endTime?: string | null;
  audience?: Audience;
  /** Absent or empty: anywhere. */
  searchGeometries?: Geometry[];
};

/** The criteria of a request to the platform, as the device applies them. */
export const toLotamCriteria = ({ searchArea, time }: NoticeCriteria): LotamCriteria => ({
  startTime: time?.start ?? '',
  endTime: time?.end,
  audience: Audience.FLIGHT_OPERATIONS,
  searchGeometries: searchArea && [searchArea],
});

const DAY = 24 * 60 * 60 * 1000;

const meetsAny = (shape: Geometry, searchGeometries: Geometry[]) =>
  searchGeometries.map(getLotamSearchGeometry).some((searched) => searched && intersects(shape, searched));

/** Whether the notice is in force in the window. An unreadable time never hides a notice. */
const isInWindow = ({ startTime, endTime }: Notice, window: LotamCriteria) => {
  if (!startTime) return false;
  const [begins, from] = [Date.parse(startTime), Date.parse(window.startTime)];
  if (endTime && Date.parse(endTime) < from) return false;
  // A window without an end reaches to the end of its day in UTC.
  const beginsLater = window.endTime ? begins > Date.parse(window.endTime) : Math.floor(begins / DAY) * DAY > from;
  return !beginsLater;
};

export const matchesLotamCriteria = (notice: Notice, criteria: LotamCriteria): boolean => {
  const { audience, searchGeometries } = criteria;
  if (notice.status !== NoticeStatus.ACTIVE || !isInWindow(notice, criteria)) return false;
  if (audience && notice.audience !== audience) return false;
  if (!searchGeometries?.length || !notice.location?.length) return true;
  try {
    // Without any area, a notice is in force everywhere. With one, its points and lines count too, where they lie.
    const areas = notice.location.flatMap(({ geometry }) => getPolygonGeometry(geometry) ?? []);
    const shapes = [...areas, ...notice.location.flatMap(({ geometry }) => geometry ?? [])];
    return areas.length === 0 || shapes.some((shape) => meetsAny(shape, searchGeometries));
  } catch (failure) {
    logMessage(
      `matchesLotamCriteria: unexpected geometry error for notice ${notice.id}. The notice is excluded. Error: ${failure}`,
      Severity.Error,
    );
    return false;
  }
};

const { NO_FLY, OFFSET_NO_FLY_AREA, CIRCLE_NO_FLY_AREA } = LocationFeatureType;
const { DANGER, OFFSET_DANGER_AREA, CIRCLE_DANGER_AREA } = LocationFeatureType;
const BLOCKING = [NO_FLY, OFFSET_NO_FLY_AREA, CIRCLE_NO_FLY_AREA];
const DANGEROUS = [DANGER, OFFSET_DANGER_AREA, CIRCLE_DANGER_AREA];

export const resolveAutomaticOperatingRequirement = (
  { id, operatingRequirement, location }: Notice,
  searchGeometries: Geometry[] = [],
): OperatingRequirement => {
  if (operatingRequirement !== OperatingRequirement.AUTOMATIC) return operatingRequirement;
  const counts = (entry: LocationFeature) => {
    try {
      const area = getPolygonGeometry(entry.geometry);
      return area !== null && meetsAny(area, searchGeometries);
    } catch (failure) {
      logMessage(
        `resolveAutomaticOperatingRequirement: geometry error for notice ${id}, location type "${entry?.type}". Feature excluded from intersecting types. Error: ${failure}`,
        Severity.Error,
      );
      return false;
    }
  };
  const types = (location ?? [])
    .filter((entry) => !searchGeometries.length || counts(entry))
    .map((entry) => entry?.type);
  if (types.some((type) => BLOCKING.includes(type))) return OperatingRequirement.BLOCK;
  return types.some((type) => DANGEROUS.includes(type)) ? OperatingRequirement.ACKNOWLEDGE : OperatingRequirement.NONE;
};

/** The relevance of a notice for a mission that the server has not checked yet. */
export const resolveOfflineNoticeStatus = (notice: Notice, searchGeometries?: Geometry[]): NoticeRelevance =>
  resolveAutomaticOperatingRequirement(notice, searchGeometries) === OperatingRequirement.BLOCK
    ? NoticeRelevance.BLOCK
    : NoticeRelevance.APPLICABLE;

/** Whether the map draws the notice within these bounds, whatever its time. */
export const isNoticeOnMap = ({ id, status, location }: Notice, bounds: Geometry): boolean => {
  if (status !== NoticeStatus.ACTIVE) return false;
  if (!location?.length) return true;
  try {
    const visible = getPolygonGeometry(bounds);
    return location.some(({ geometry }) => {
      const area = getPolygonGeometry(geometry);
      return visible && area && overlaps(area, visible);
    });
  } catch (failure) {
    logMessage(
      `getNoticesForMapDisplay: geometry error for notice ${id} — excluded from map. Error: ${failure}`,
      Severity.Error,
    );
    return false;
  }
};

/** Whether the notice is in the checked area. True if its location is unreadable. */
export const isNoticeInCheckedArea = (
  { location }: Notice,
  checked: Exclude<Geometry, GeometryCollection>,
): boolean => {
  try {
    return !location?.length || location.some(({ geometry }) => geometry && intersects(geometry, checked));
  } catch {
    return true;
  }
};
