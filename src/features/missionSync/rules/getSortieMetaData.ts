import { toTheSecond } from '@/features/missions/rules/instants';
import type { SortieUserTimePlace } from '@/features/missions/types';
import type { DevicePosition } from '@/platform/position/types';

export const getSortieMetaData = ({ coords, timestamp }: DevicePosition): SortieUserTimePlace => ({
  accuracy: coords.accuracy,
  altitude: coords.altitude,
  altitudeAccuracy: coords.altitudeAccuracy,
  heading: coords.heading,
  latitude: coords.latitude,
  longitude: coords.longitude,
  speed: coords.speed,
  time: toTheSecond(timestamp),
});
