import { delay, put } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { startInstantMissionLoading, stopInstantMissionLoading } from '@/features/asyncState/actions';

/** To be forked, and cancelled when the work has ended. A silent server must not keep the next button from the crew. */
export function* holdScreen() {
  yield* put(startInstantMissionLoading());
  try {
    yield* delay(PATIENCE);
  } finally {
    yield* put(stopInstantMissionLoading());
  }
}
