import { fork, put, takeEvery, takeLatest } from 'typed-redux-saga';
import {
  changeOrganisation,
  switchToInstantMission,
  switchToMissionList,
  switchToStandardMission,
} from '@/features/missions/actions/list';
import { completePlanningDocumentation } from '@/features/missions/actions/run';
import { setRouteBasedOnPermissions } from '@/features/organisations/actions';
import { planningSyncWatchers } from '@/features/organisations/sagas/root';
import { navigate } from '@/navigation/service/navigation';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import * as draft from '../actions/draft';
import * as navigation from '../actions/navigation';
import * as saving from '../actions/saving';
import { doNavToMissionPlanningView } from './doNavToMissionPlanningView';
import {
  doRefreshMissionInMissionPlanning,
  doUpdateMissionPlanningLocation,
  doUpdateNewMissionDocumentation,
} from './editing/betweenSaves';
import { doMissionPlanningFetchJurisdiction } from './editing/doMissionPlanningFetchJurisdiction';
import { doRecalculateWorkflow } from './editing/doRecalculateWorkflow';
import {
  doMonitorClearingUpPlanMissionDetails,
  doSetRouteBasedOnPermission,
  doSwitchToInstantMission,
  doSwitchToMissionList,
  doSwitchToStandardMission,
} from './leaving/missionType';
import { doDeleteAndNavigateBack, doRemoveDraftMission } from './leaving/removal';
import { watchRegisters } from './registers/watchRegisters';
import { doCreateNewMission } from './saving/doCreateNewMission';
import { doUpdateDraftMissionWorkflow } from './saving/doUpdateDraftMissionWorkflow';
import { doUpdatePlanningMission } from './saving/doUpdatePlanningMission';
import { doInitiateSaveDraftToMissionResult } from './saving/openPlan';
import { doCancelResubmitDraftApprovals, doResubmitDraftApprovals } from './saving/submitApprovals';

/** Nothing here outlives its user. */
const handler = <Args extends unknown[]>(...args: Parameters<typeof worker<Args>>) => withLogoutRace(worker(...args));

/** The form shows the failure, which it reads as JSON. */
function* failed(failure: unknown) {
  const record = failure instanceof Error ? { ...failure, message: failure.message, name: failure.name } : failure;
  yield* put(saving.createNewMissionFailed(JSON.stringify(record)));
}

/** However it ends, the form is free again. */
const SENDING = { failed, done: saving.newMissionDraft() };

function* watchNavigation() {
  yield* takeEvery(
    navigation.navToMissionPlanningView,
    handler('doNavToMissionPlanningView', doNavToMissionPlanningView),
  );
  yield* takeEvery(navigation.navToCrewSelectionScreen, () => navigate('crewSelection'));
  yield* takeEvery(navigation.navToCameraView, ({ payload }) =>
    navigate('cameraView', { missionPlanning: payload.unsavedMissionId ?? undefined }),
  );
  yield* takeEvery(navigation.navToMissionLocationView, ({ payload }) =>
    navigate('missionLocation', { ...payload.params }),
  );

  yield* takeLatest(
    [changeOrganisation, setRouteBasedOnPermissions],
    worker('doSetRouteBasedOnPermission', doSetRouteBasedOnPermission),
  );
  yield* takeLatest(switchToStandardMission, worker('doSwitchToStandardMission', doSwitchToStandardMission));
  yield* takeLatest(switchToInstantMission, worker('doSwitchToInstantMission', doSwitchToInstantMission));
  yield* takeLatest(switchToMissionList, worker('doSwitchToMissionList', doSwitchToMissionList));
}

function* watchEditing() {
  yield* takeLatest(
    draft.missionPlanningFetchJurisdiction,
    handler('doMissionPlanningFetchJurisdiction', doMissionPlanningFetchJurisdiction),
  );
  yield* takeLatest(draft.recalculateWorkflow, handler('doRecalculateWorkflow', doRecalculateWorkflow));
  yield* takeLatest(
    draft.clearUpCurrentPlanningDetails,
    worker('doMonitorClearingUpPlanMissionDetails', doMonitorClearingUpPlanMissionDetails),
  );
  yield* takeLatest(
    draft.updateMissionLocation,
    handler('doUpdateMissionPlanningLocation', doUpdateMissionPlanningLocation),
  );
  yield* takeLatest(
    saving.refreshMissionInMissionPlanning,
    handler('doRefreshMissionInMissionPlanning', doRefreshMissionInMissionPlanning),
  );
  yield* takeEvery(
    completePlanningDocumentation,
    handler('doUpdateNewMissionDocumentation', doUpdateNewMissionDocumentation),
  );
}

function* watchSaving() {
  yield* takeLatest(
    saving.initiateSaveDraftToMissionResult,
    worker('doInitiateSaveDraftToMissionResult', doInitiateSaveDraftToMissionResult),
  );
  yield* takeEvery(saving.createNewMission, handler('doCreateNewMission', doCreateNewMission, SENDING));
  yield* takeLatest(
    saving.updateDraftMissionWorkflow,
    handler('doUpdateDraftMissionWorkflow - Failing to update mission workflow', doUpdateDraftMissionWorkflow, {
      failed,
    }),
  );
  yield* takeEvery(saving.updatePlanningMission, handler('doUpdatePlanningMission', doUpdatePlanningMission, SENDING));
  yield* takeLatest(
    saving.initiateMissionApprovalsResubmit,
    handler('doResubmitDraftApprovals', doResubmitDraftApprovals),
  );
  yield* takeLatest(
    saving.cancelMissionApprovalsResubmit,
    worker('doCancelResubmitDraftApprovals', doCancelResubmitDraftApprovals),
  );
  yield* takeEvery(saving.removeDraftMission, handler('doRemoveDraftMission', doRemoveDraftMission));
  yield* takeEvery(saving.deleteAndNavigateBack, worker('doDeleteAndNavigateBack', doDeleteAndNavigateBack));
}

export function* planMissionRoot() {
  for (const watcher of [planningSyncWatchers, watchNavigation, watchEditing, watchSaving, watchRegisters])
    yield* fork(watcher);
}
