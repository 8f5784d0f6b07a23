import { fork, takeEvery, takeLatest, takeLeading } from 'typed-redux-saga';
import { checkDeviceConnection } from '@/features/device/actions';
import { cloneMission, initMissionForBackUp } from '@/features/missions/actions/copies';
import { refreshMissions, retrySyncMission, updatePullRefreshStatus } from '@/features/missions/actions/list';
import { doRefreshOrganisations } from '@/features/organisations/sagas/list/doRefreshOrganisations';
import { loadDraftData, startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { saveDraftToMissionResult, saveDraftToMissionResultWithoutSync } from '@/features/planMission/actions/saving';
import { doAfterLoadDraftData } from '@/features/planMission/sagas/opening/doAfterLoadDraftData';
import { doCloneMission } from '@/features/planMission/sagas/opening/doCloneMission';
import { doSaveDraftToMissionResultWithoutSync } from '@/features/planMission/sagas/opening/doSaveDraftToMissionResultWithoutSync';
import { doStartLoadingDraftForPlanning } from '@/features/planMission/sagas/opening/doStartLoadingDraftForPlanning';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import { doInitMissionForBackup } from './backups/doInitMissionForBackup';
import { finishBackupMoves } from './backups/finishBackupMoves';
import { doSyncDraftMission } from './drafts/doSyncDraftMission';
import { postingWatchers } from './posting/postingWatchers';
import { initPullToRefresh } from './refresh/initPullToRefresh';
import { watchMissionListRefreshes } from './refresh/watchMissionListRefreshes';
import { doConnectionDataSyncing } from './runs/doConnectionDataSyncing';
import { doRetrySyncMission } from './runs/doRetrySyncMission';

export function* missionSyncRoot() {
  yield* fork(watchMissionListRefreshes);
  yield* takeLeading(refreshMissions, userWorker({ doRefreshOrganisations }));
  yield* takeLatest(checkDeviceConnection, userWorker({ doConnectionDataSyncing }));
  yield* takeLatest(startLoadingDraftForPlanning, worker({ doStartLoadingDraftForPlanning }));
  yield* takeLatest(loadDraftData, worker({ doAfterLoadDraftData }));
  yield* takeLatest(updatePullRefreshStatus, worker({ initPullToRefresh }));
  yield* takeEvery(retrySyncMission, userWorker({ doRetrySyncMission }));

  yield* fork(postingWatchers);
  yield* fork(worker({ finishBackupMoves }));
  yield* takeEvery(
    initMissionForBackUp,
    worker({ 'doInitMissionForBackup - Failing to sync backup missions': doInitMissionForBackup }),
  );
  yield* takeEvery(saveDraftToMissionResult, userWorker({ doSyncDraftMission }));
  yield* takeLatest(saveDraftToMissionResultWithoutSync, worker({ doSaveDraftToMissionResultWithoutSync }));
  yield* takeEvery(cloneMission, worker({ doCloneMission }));
}
