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
import { userWorker } from '@/store/sagas/userWorker';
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

/** Stores the failure as JSON for the form, which shows it. */
function* failed(failure: unknown) {
  const record = failure instanceof Error ? { ...failure, message: failure.message, name: failure.name } : failure;
  yield* put(saving.createNewMissionFailed(JSON.stringify(record)));
}

/** The form can be used again after the request, whether it succeeds or fails. */
const SENDING = { failed, done: saving.newMissionDraft() };

function* watchNavigation() {
  yield* takeEvery(navigation.navToMissionPlanningView, userWorker({ doNavToMissionPlanningView }));
  yield* takeEvery(navigation.navToCrewSelectionScreen, () => navigate('crewSelection'));
  yield* takeEvery(navigation.navToCameraView, ({ payload }) =>
    navigate('cameraView', { missionPlanning: payload.unsavedMissionId ?? undefined }),
  );
  yield* takeEvery(navigation.navToMissionLocationView, ({ payload }) =>
    navigate('missionLocation', { ...payload.params }),
  );

  yield* takeLatest([changeOrganisation, setRouteBasedOnPermissions], worker({ doSetRouteBasedOnPermission }));
  yield* takeLatest(switchToStandardMission, worker({ doSwitchToStandardMission }));
  yield* takeLatest(switchToInstantMission, worker({ doSwitchToInstantMission }));
  yield* takeLatest(switchToMissionList, worker({ doSwitchToMissionList }));
}

function* watchEditing() {
  yield* takeLatest(draft.missionPlanningFetchJurisdiction, userWorker({ doMissionPlanningFetchJurisdiction }));
  yield* takeLatest(draft.recalculateWorkflow, userWorker({ doRecalculateWorkflow }));
  yield* takeLatest(draft.clearUpCurrentPlanningDetails, worker({ doMonitorClearingUpPlanMissionDetails }));
  yield* takeLatest(draft.updateMissionLocation, userWorker({ doUpdateMissionPlanningLocation }));
  yield* takeLatest(saving.refreshMissionInMissionPlanning, userWorker({ doRefreshMissionInMissionPlanning }));
  yield* takeEvery(completePlanningDocumentation, userWorker({ doUpdateNewMissionDocumentation }));
}

function* watchSaving() {
  yield* takeLatest(saving.initiateSaveDraftToMissionResult, worker({ doInitiateSaveDraftToMissionResult }));
  yield* takeEvery(saving.createNewMission, userWorker({ doCreateNewMission }, SENDING));
  yield* takeLatest(
    saving.updateDraftMissionWorkflow,
    userWorker(
      { 'doUpdateDraftMissionWorkflow - Failing to update mission workflow': doUpdateDraftMissionWorkflow },
      { failed },
    ),
  );
  yield* takeEvery(saving.updatePlanningMission, userWorker({ doUpdatePlanningMission }, SENDING));
  yield* takeLatest(saving.initiateMissionApprovalsResubmit, userWorker({ doResubmitDraftApprovals }));
  yield* takeLatest(saving.cancelMissionApprovalsResubmit, worker({ doCancelResubmitDraftApprovals }));
  yield* takeEvery(saving.removeDraftMission, userWorker({ doRemoveDraftMission }));
  yield* takeEvery(saving.deleteAndNavigateBack, worker({ doDeleteAndNavigateBack }));
}

export function* planMissionRoot() {
  for (const watcher of [planningSyncWatchers, watchNavigation, watchEditing, watchSaving, watchRegisters])
    yield* fork(watcher);
}
