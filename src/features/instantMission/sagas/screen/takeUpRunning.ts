import { put } from 'typed-redux-saga';
import { getRadiusFromFlightArea } from '@/features/map/rules/centres';
import type { DisplayableMission } from '@/features/missions/types';
import {
  refreshInstantMissionAirspaceCheck,
  updateInstantMissionAirspaceCheckSettingMaxHeight,
  updateInstantMissionAirspaceCheckSettingRadius,
  updateSetupInstantMission,
} from '../../actions';
import type { InstantMissionResult } from '../../types';

/**
 * Makes a mission the running one. Its airspace is checked with its own height and radius, which may have been chosen
 * on another device.
 */
export function* takeUpRunning(running: InstantMissionResult, mission: DisplayableMission | undefined) {
  yield* put(updateSetupInstantMission(running));
  const radius = getRadiusFromFlightArea(mission?.location?.features ?? []);
  if (mission?.maximumHeight) yield* put(updateInstantMissionAirspaceCheckSettingMaxHeight(mission.maximumHeight));
  if (radius) yield* put(updateInstantMissionAirspaceCheckSettingRadius(radius));
  yield* put(refreshInstantMissionAirspaceCheck({ isBackground: true }));
}
