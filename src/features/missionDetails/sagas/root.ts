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
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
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
  yield* takeEvery(navToMissionList, worker('navToMissionListActions', navToMissionListActions));
  yield* takeLatest(updateFlightIssues, worker('navToCompleteScreen', navToCompleteScreen));
  yield* takeLatest(refreshMissions, resetBatterySearchVisibility);
  yield* takeEvery(showMissionDetails, worker('doShowMission', withLogoutRace(doShowMission)));
  yield* takeLatest(loadCurrentMissionData, worker('doLoadCurrentMissionData', doLoadCurrentMissionData));
  yield* takeEvery(
    fetchBatterySets,
    worker('doLoadBatterySets', doLoadBatterySets, { done: stopMissionDetailsLoadingBatterySets() }),
  );
  yield* takeEvery(updateOrgBatterySets, worker('renewBatterySets', renewBatterySets));
  yield* takeLatest(
    fetchMissionAdditionalNotams,
    worker('doFetchMissionAdditionalNotams', doFetchMissionAdditionalNotams),
  );
  yield* takeEvery(reportMissionStepsAnalytics, worker('doUploadMissionStepTime', doUploadMissionStepTime));
  yield* takeLatest(navToNoticeDetails, worker('doNavToNoticeDetails', doNavToNoticeDetails));
  yield* takeLatest(initiateFetchNotice, worker('doHandleFetchNotices', doHandleFetchNotices));
  yield* takeEvery(
    [updateMissions, deleteMissionByMissionId],
    worker('checkCurrentMissionInList', checkCurrentMissionInList),
  );
}
