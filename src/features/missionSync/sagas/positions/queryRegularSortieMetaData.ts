import { call, cancel, fork, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { app } from '@/core/app';
import { isLocationError } from '@/features/device/actions';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { abortSortie, endSortie, skipSortie, startSortie } from '@/features/missionDetails/actions/flights';
import { storeCompletedMission, storeMission } from '@/features/missions/actions/run';
import { isInTheAir } from '@/features/missions/rules/flights/flightStatus';
import { sameInstant } from '@/features/missions/rules/instants';
import { isMissionCompletedOrCancelled } from '@/features/missions/rules/status';
import { getMissionResultById, getMissionResultList, getPresentId } from '@/features/missions/selectors/results';
import type { MissionId, MissionResult } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import { keyValue } from '@/platform/keyValue';
import { position } from '@/platform/position';
import { userWorker } from '@/store/sagas/userWorker';
import { setupRegularPositionListener } from './setupRegularPositionListener';
import { getCurrentFlightStart, storeSortieSample } from './storeSortieSample';

/**
 * The key of the tracked flight's start time. After a restart it distinguishes this device's flight from one that
 * another device has in the air.
 */
const TRACKED_FLIGHT = 'trackedFlight';

const noteTracked = (startTime?: string) => {
  (startTime ? keyValue.set(TRACKED_FLIGHT, startTime) : keyValue.remove(TRACKED_FLIGHT)).catch(() => {});
};

/** Waits for the end of the mission, which may be cancelled while its flight is in the air. */
function* waitForMissionEnd(missionId: MissionId) {
  while (true) {
    const { payload } = yield* take<ReturnType<typeof storeMission>>([storeMission.type, storeCompletedMission.type]);
    const isMeant = payload.missionId === (yield* select(getPresentId, missionId));
    if (isMeant && isMissionCompletedOrCancelled(payload.status)) return;
  }
}

function* waitForBackup(missionId: MissionId) {
  while (true) {
    const { payload } = yield* take(updateFlightLogOnBackup);
    // If the backup has already replaced the working copy, the text id now leads to the backup.
    const id = yield* select(getPresentId, missionId);
    if (id === payload.originalMissionId || id === payload.id) return payload.id;
  }
}

/** Whether a merge has shown that another crew has landed the flight. Nobody stops the timer on this device then. */
function* isLandedElsewhere(missionId: MissionId) {
  const result = yield* select(getMissionResultById, yield* select(getPresentId, missionId));
  return result !== undefined && !result.sorties.some((flight) => flight.takeOff && isInTheAir(flight));
}

function* storeSamples(missionId: MissionId, startTime: string) {
  const positions = yield* call(setupRegularPositionListener);
  noteTracked(startTime);
  try {
    while (true) {
      const sample = yield* take(positions);
      if (yield* call(isLandedElsewhere, missionId)) return;
      if (isLocationError(sample)) continue;
      yield* call(storeSortieSample, missionId, startTime, sample);
      // The state is written at once, because in the background the timer of the usual write may not run. The usual
      // write also reports failures.
      app.flush().catch(() => {});
    }
  } finally {
    positions.close();
    noteTracked(undefined);
  }
}

/** Stores the device's positions during a flight, even if the flight goes on in a backup of its mission. */
function* queryRegularSortieMetaData(missionId: MissionId): SagaGenerator<void> {
  const startTime = yield* call(getCurrentFlightStart, missionId);
  if (!startTime) return;
  const { backupId } = yield* race({
    samples: call(storeSamples, missionId, startTime),
    flightEnded: take([endSortie.type, abortSortie.type, skipSortie.type]),
    missionEnded: call(waitForMissionEnd, missionId),
    backupId: call(waitForBackup, missionId),
  });
  if (backupId) yield* call(queryRegularSortieMetaData, backupId);
}

const isStillFlown = ({ status, sorties }: MissionResult, startTime: string) => {
  const flight = sorties.at(-1);
  return (
    flight?.status === SortieStatus.STARTED &&
    sameInstant(flight.startTime, startTime) &&
    !isMissionCompletedOrCancelled(status)
  );
};

/** Goes on recording after a restart: the system may have closed the app in flight, in favour of the drone's. */
function* resumeRegularSortieMetaData() {
  const startTime = yield* call(() => keyValue.get(TRACKED_FLIGHT).catch(() => null));
  const mission = startTime && (yield* select(getMissionResultList)).find((one) => isStillFlown(one, startTime));
  if (mission) yield* call(queryRegularSortieMetaData, mission.id);
  else yield* call(position.endLeftTrack);
}

/** Records the positions of one flight at a time: the one that was started last. */
export function* watchFlightPositions() {
  const follow = userWorker({ queryRegularSortieMetaData });
  let following = yield* fork(userWorker({ resumeRegularSortieMetaData }));
  while (true) {
    const { payload } = yield* take(startSortie);
    yield* cancel(following);
    following = yield* fork(follow, payload.missionId);
  }
}
