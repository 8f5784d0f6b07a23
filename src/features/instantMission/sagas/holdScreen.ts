import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { startInstantMissionLoading, stopInstantMissionLoading } from '@/features/asyncState/actions';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';

/** Whether the crew still has to press "Finish Flying". A landing that was refused has kept its time and can wait. */
const getIsInFlight = (state: RootState) => {
  const running = getInstantMissionResult(state);
  return running?.status === MissionStatus.FLYING && !running.landingTime;
};

function* untilInFlight() {
  while (!(yield* select(getIsInFlight))) yield* take('*');
}

/**
 * Blocks the screen while a step is being sent. To be forked, and cancelled when the work has ended. Stops early if
 * the server is silent, and in flight: a pilot who lands must be able to press at once.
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
