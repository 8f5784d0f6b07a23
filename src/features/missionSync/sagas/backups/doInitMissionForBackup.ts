import { call, put, select } from 'typed-redux-saga';
import { startMissionResultsBackupLoading, stopMissionResultsBackupLoading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { type initMissionForBackUp, updateMissionForBackUpError } from '@/features/missions/actions/copies';
import { runOnce } from '@/store/sagas/runOnce';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { doPostNewBackupMission } from './doPostNewBackupMission';

/** Who asks again while a backup runs waits for that one: the server would make a second mission. */
export function* doInitMissionForBackup({ payload: { originalMissionId } }: ReturnType<typeof initMissionForBackUp>) {
  if (!(yield* select(getNetworkConnected))) {
    // The mission's screen has no other way out than the one that this opens.
    yield* put(updateMissionForBackUpError('error'));
    return;
  }
  yield* put(startMissionResultsBackupLoading());
  try {
    yield* runOnce(`backup ${originalMissionId}`, function* () {
      yield* call(withLogoutRace(doPostNewBackupMission), originalMissionId);
    });
  } finally {
    yield* put(stopMissionResultsBackupLoading());
  }
}
