import { call, delay, race, select, take } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { isServerId } from '@/features/missions/rules/ids';
import type { MissionId } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { missionUpdateFinished, notamChangeFailed, notamChangeSucceeded } from '../actions';
import { getHasBusyNotamChange, getIsMissionUpdateInFlight } from '../selectors';

// A planning update replaces the mission's NOTAMs, so it must not be sent at the same time as a change of them.

const WAIT_LIMIT = 30_000;

function* waitWhile(isHeld: (state: RootState) => boolean, news: string[], warning: string) {
  const deadline = Date.now() + WAIT_LIMIT;
  while (yield* select(isHeld)) {
    const { late } = yield* race({ news: take(news), late: delay(Math.min(deadline - Date.now(), WAIT_LIMIT)) });
    if (!late) continue;
    yield* call(logMessage, warning, Severity.Warning);
    return;
  }
}

export function* waitForMissionUpdates(missionId: number) {
  yield* waitWhile(
    (state) => getIsMissionUpdateInFlight(state, missionId),
    [missionUpdateFinished.type],
    `NOTAM change on mission ${missionId} sent while a mission update was still being sent`,
  );
}

export function* waitForMissionNotamChanges(missionId: MissionId) {
  if (!isServerId(missionId)) return;
  yield* waitWhile(
    (state) => getHasBusyNotamChange(state, missionId),
    [notamChangeSucceeded.type, notamChangeFailed.type],
    `Mission ${missionId} update sent while NOTAM changes were still being sent`,
  );
}
