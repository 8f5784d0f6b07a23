import { call, put, select } from 'typed-redux-saga';
import { startMissionResultsBackupLoading, stopMissionResultsBackupLoading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { type initMissionForBackUp, updateMissionForBackUpError } from '@/features/missions/actions/copies';
import { runOnce } from '@/store/sagas/runOnce';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { doPostNewBackupMission } from './doPostNewBackupMission';

/** Starts a backup, or waits for one that is already running: the server would create a second mission. */
export function* doInitMissionForBackup({ payload: { originalMissionId } }: ReturnType<typeof initMissionForBackUp>) {
  if (!(yield* select(getNetworkConnected))) {
    // The user can leave the mission's screen only through the message that this opens.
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
