import { call, put } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { takeInSequence } from '@/store/sagas/takeInSequence';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { changeMissionNotam, notamChangeFailed } from '../actions';
import { NotamFailure } from '../types';
import { doChangeMissionNotam } from './doChangeMissionNotam';

/** No row may stay busy: it would hold up every update of its mission. */
function* changeOrFail(action: ReturnType<typeof changeMissionNotam>) {
  try {
    yield* call(doChangeMissionNotam, action);
  } catch (failure) {
    const { missionId, change, notam } = action.payload;
    yield* call(logException, failure, 'SAGA:missionNotamsSaga');
    yield* put(notamChangeFailed(missionId, change, notam, NotamFailure.SERVER));
  }
}

/** One queue for all missions. What still waits in it when the user leaves is never sent. */
const missionNotamsSaga = withLogoutRace(function* () {
  yield* takeInSequence(changeMissionNotam.type, changeOrFail);
});

export function* missionNotamsRoot() {
  while (true) yield* call(missionNotamsSaga);
}
