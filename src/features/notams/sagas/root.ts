import { call, put } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { takeInSequence } from '@/store/sagas/takeInSequence';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { changeMissionNotam, notamChangeFailed } from '../actions';
import { NotamFailure } from '../types';
import { doChangeMissionNotam } from './doChangeMissionNotam';

/** Marks a change as failed after any error. A row that stayed busy would delay every update of its mission. */
function* changeOrFail(action: ReturnType<typeof changeMissionNotam>) {
  try {
    yield* call(doChangeMissionNotam, action);
  } catch (failure) {
    const { missionId, change, notam } = action.payload;
    yield* call(logException, failure, 'SAGA:missionNotamsSaga');
    yield* put(notamChangeFailed(missionId, change, notam, NotamFailure.SERVER));
  }
}

/**
 * Sends the changes of all missions one after the other. Those that still wait when the user signs out are never sent.
 */
const missionNotamsSaga = withLogoutRace(function* () {
  yield* takeInSequence(changeMissionNotam.type, changeOrFail);
});

export function* missionNotamsRoot() {
  while (true) yield* call(missionNotamsSaga);
}
