import { attempt } from 'es-toolkit';
import { getLocationCentre } from '@/features/map/rules/centres';
import { getBearing } from '@/features/missions/rules/noticePosition';
import type { DisplayableMission } from '@/features/missions/types';
import type { MissionNotam } from '../types';
import { NOTAM_SUBJECTS } from './subjects';

export const getNotamTitle = ({ id, fir, entity }: MissionNotam): string => `${id} ${fir ?? ''}${entity ?? ''}`;

export const getEntityLabel = ({ entity }: MissionNotam): string => NOTAM_SUBJECTS.get(entity ?? '') ?? '';

export const getNotamLabel = (notam: MissionNotam): string => `${getNotamTitle(notam)} ${getEntityLabel(notam)}`;

/** The distance and bearing from the NOTAM to the centre of the mission. */
export const getDistanceAndBearing = (notam: MissionNotam, mission: DisplayableMission | null | undefined): string => {
  const centre = getLocationCentre(mission?.location);
  // An unreadable position counts as missing.
  const [, way] = attempt(() => getBearing(notam.position, centre && [centre.longitude, centre.latitude]));
  return way && Number.isFinite(way.distance) ? `${way.distance.toFixed(2)}nm  ${Math.round(way.bearing)}°` : '0nm  0°';
};
