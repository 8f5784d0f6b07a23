import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { getServerDocumentationLoading } from '@/features/asyncState/selectors';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { fetchMissionById } from '@/features/missionSync/sagas/merge/fetchMissionById';
import { isServerId } from '@/features/missions/rules/ids';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { isHeldElsewhere } from '@/features/missions/rules/primaryDevice';
import { getMissionList } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';
import { updateInstantMissionDetailsError } from '../../actions';
import { hasMissionTakenOff, secondsBetween, toRunningMission } from '../../rules/steps';
import { isInstantMission } from '../../selectors';
import { takeUpRunning } from './takeUpRunning';

/**
 * Shows a mission that has taken off as the running one. Skips missions that have ended on this device and only wait
 * to be sent and, while the pilot is preparing a mission here, flights of other devices.
 */
export function* takeUpFlownMission() {
  const current = yield* select(getInstantMissionResult);
  if (hasMissionTakenOff(current)) return;
  const isPreparing = current?.status === MissionStatus.ON_SITE;
  const deviceId = yield* select(getDeviceUniqueId);
  for (const mission of yield* select(getMissionList)) {
    if (!hasMissionTakenOff(mission) || !(yield* select(isInstantMission, mission))) continue;
    if (isPreparing && isHeldElsewhere(mission, deviceId)) continue;
    const result = yield* select(getMissionResultById, mission.id);
    const running = result && toRunningMission(result);
    if (!running) continue;
    const flown = secondsBetween(running.actualStartTime, running.flightEndTime || nowToTheSecond());
    yield* call(takeUpRunning, { ...running, duration: flown || running.duration }, mission);
    return;
  }
}

function* hydrate(isAsked: boolean) {
  yield* call(takeUpFlownMission);
  const running = yield* select(getInstantMissionResult);
  if (!running) return;
  const { id } = running;
  if (!isServerId(id)) return;
  // In manual mode nothing is fetched that the user has not asked for.
  if (hasMissionTakenOff(running) && (isAsked || (yield* select(getIsAutoSync)))) {
    try {
      yield* call(fetchMissionById, id);
    } catch (failure) {
      yield* call(logException, failure, 'SAGA:doHydrateInstantMission - fetchMissionById');
    }
  } else if ((yield* select(getServerDocumentation))[id]) return;
  if (!(yield* select(getServerDocumentationLoading))) yield* put(fetchServerDocumentation(id));
}

/** Looks for an instant mission that has taken off, shows it as the running one and fetches its latest state. */
export function* doHydrateInstantMission(isAsked = false) {
  try {
    yield* call(hydrate, isAsked);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doHydrateInstantMission');
    yield* put(updateInstantMissionDetailsError('Failed to recover an instant mission from the server'));
  }
}
