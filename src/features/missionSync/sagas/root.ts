import { fork, takeEvery, takeLatest, takeLeading } from 'typed-redux-saga';
import { checkDeviceConnection } from '@/features/device/actions';
import { cloneMission, initMissionForBackUp } from '@/features/missions/actions/copies';
import { refreshMissions, retrySyncMission, updatePullRefreshStatus } from '@/features/missions/actions/list';
import { doRefreshOrganisations } from '@/features/organisations/sagas/doRefreshOrganisations';
import { loadDraftData, startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { saveDraftToMissionResult, saveDraftToMissionResultWithoutSync } from '@/features/planMission/actions/saving';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import { doAfterLoadDraftData } from './doAfterLoadDraftData';
import { doCloneMission } from './doCloneMission';
import { doConnectionDataSyncing } from './doConnectionDataSyncing';
import { doInitMissionForBackup } from './doInitMissionForBackup';
import { doRetrySyncMission } from './doRetrySyncMission';
import { doSaveDraftToMissionResultWithoutSync } from './doSaveDraftToMissionResultWithoutSync';
import { doStartLoadingDraftForPlanning } from './doStartLoadingDraftForPlanning';
import { doSyncDraftMission } from './doSyncDraftMission';
import { initPullToRefresh } from './initPullToRefresh';
import { postingWatchers } from './postingWatchers';
import { watchMissionListRefreshes } from './watchMissionListRefreshes';

export function* missionSyncRoot() {
  yield* fork(watchMissionListRefreshes);
  yield* takeLeading(refreshMissions, worker('doRefreshOrganisations', withLogoutRace(doRefreshOrganisations)));
  yield* takeLatest(checkDeviceConnection, worker('doConnectionDataSyncing', withLogoutRace(doConnectionDataSyncing)));
  yield* takeLatest(
    startLoadingDraftForPlanning,
    worker('doStartLoadingDraftForPlanning', doStartLoadingDraftForPlanning),
  );
  yield* takeLatest(loadDraftData, worker('doAfterLoadDraftData', doAfterLoadDraftData));
  yield* takeLatest(updatePullRefreshStatus, worker('initPullToRefresh', initPullToRefresh));
  yield* takeEvery(retrySyncMission, worker('doRetrySyncMission', doRetrySyncMission));

  yield* fork(postingWatchers);
  yield* takeLatest(initMissionForBackUp, worker('doInitMissionForBackup', doInitMissionForBackup));
  yield* takeEvery(saveDraftToMissionResult, worker('doSyncDraftMission', doSyncDraftMission));
  yield* takeLatest(
    saveDraftToMissionResultWithoutSync,
    worker('doSaveDraftToMissionResultWithoutSync', doSaveDraftToMissionResultWithoutSync),
  );
  yield* takeEvery(cloneMission, worker('doCloneMission', doCloneMission));
}
