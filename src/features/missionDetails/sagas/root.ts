import { put, takeEvery, takeLatest } from 'typed-redux-saga';
import { stopMissionDetailsLoadingBatterySets } from '@/features/asyncState/actions';
import {
  deleteMissionByMissionId,
  fetchMissionAdditionalNotams,
  navToMissionList,
  refreshMissions,
  showMissionDetails,
  updateMissions,
} from '@/features/missions/actions/list';
import { doFetchMissionAdditionalNotams } from '@/features/notams/sagas/doFetchMissionAdditionalNotams';
import { doHandleFetchNotices } from '@/features/notices/sagas/doHandleFetchNotices';
import { updateOrgBatterySets } from '@/features/organisations/actions';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import { updateFlightIssues } from '../actions/flights';
import { initiateFetchNotice, navToNoticeDetails } from '../actions/notices';
import {
  fetchBatterySets,
  loadCurrentMissionData,
  reportMissionStepsAnalytics,
  updateBatterySearchVisibility,
} from '../actions/screen';
import { checkCurrentMissionInList } from './checkCurrentMissionInList';
import { doLoadBatterySets, renewBatterySets } from './doLoadBatterySets';
import { doLoadCurrentMissionData } from './doLoadCurrentMissionData';
import { doShowMission } from './doShowMission';
import { doUploadMissionStepTime } from './doUploadMissionStepTime';
import { doNavToNoticeDetails, navToCompleteScreen, navToMissionListActions } from './navigation';

function* resetBatterySearchVisibility() {
  yield* put(updateBatterySearchVisibility(false));
}

export function* missionDetailsRoot() {
  yield* takeEvery(navToMissionList, worker({ navToMissionListActions }));
  yield* takeLatest(updateFlightIssues, worker({ navToCompleteScreen }));
  yield* takeLatest(refreshMissions, resetBatterySearchVisibility);
  yield* takeEvery(showMissionDetails, userWorker({ doShowMission }));
  yield* takeLatest(loadCurrentMissionData, worker({ doLoadCurrentMissionData }));
  yield* takeEvery(fetchBatterySets, worker({ doLoadBatterySets }, { done: stopMissionDetailsLoadingBatterySets() }));
  yield* takeEvery(updateOrgBatterySets, worker({ renewBatterySets }));
  yield* takeLatest(fetchMissionAdditionalNotams, worker({ doFetchMissionAdditionalNotams }));
  yield* takeEvery(reportMissionStepsAnalytics, worker({ doUploadMissionStepTime }));
  yield* takeLatest(navToNoticeDetails, worker({ doNavToNoticeDetails }));
  yield* takeLatest(initiateFetchNotice, worker({ doHandleFetchNotices }));
  yield* takeEvery([updateMissions, deleteMissionByMissionId], worker({ checkCurrentMissionInList }));
}
