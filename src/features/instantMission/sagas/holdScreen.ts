import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { startInstantMissionLoading, stopInstantMissionLoading } from '@/features/asyncState/actions';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';

/** A landing that was refused has its time, and may wait. */
const getIsInFlight = (state: RootState) => {
  const running = getInstantMissionResult(state);
  return running?.status === MissionStatus.FLYING && !running.landingTime;
};

function* untilInFlight() {
  while (!(yield* select(getIsInFlight))) yield* take('*');
}

/**
 * To be forked, and cancelled when the work has ended. A silent server must not keep the next button from the crew, and in
 * flight nothing does: a pilot who lands presses at once.
 */
export function* holdScreen() {
  if (yield* select(getIsInFlight)) return;
  yield* put(startInstantMissionLoading());
  try {
    yield* race([delay(PATIENCE), call(untilInFlight)]);
  } finally {
    yield* put(stopInstantMissionLoading());
  }
}
