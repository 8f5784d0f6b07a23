import { takeLatest, takeLeading } from 'typed-redux-saga';
import { showDocumentation } from '@/features/documentation/actions';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import * as actions from '../actions';
import { doRunInstantMissionAirspaceChecker } from './checker/doRunInstantMissionAirspaceChecker';
import { doHandleFetchNoticesInstantMission } from './doHandleFetchNoticesInstantMission';
import { initCompleteAndWipeInstantMission } from './initCompleteAndWipeInstantMission';
import { doRenewOpenedForm } from './screen/doRenewOpenedForm';
import { doUpdateInstantMissionBasedOnStatus } from './screen/doUpdateInstantMissionBasedOnStatus';
import { doInitInstantMissionScreen, doRefreshInstantMission } from './screen/opening';
import { doInitiateFetchRegisterStatusesInstantMission } from './start/doInitiateFetchRegisterStatusesInstantMission';
import { doStartInstantMission } from './start/doStartInstantMission';
import { doTakeOverInstantMission } from './steps/doTakeOverInstantMission';
import { doCancelInstantMission, doCompleteInstantMission } from './steps/end';
import { doFinishFlyingInstantMission, doFlyInstantMission } from './steps/flight';

const doCompleteAndWipeInstantMission = ({ payload }: ReturnType<typeof actions.completeAndWipeInstantMission>) =>
  initCompleteAndWipeInstantMission(payload.missionId, payload.isChosen);

export function* instantMissionRoot() {
  // A refresh that finds the checker dead starts it again.
  yield* takeLeading(
    [actions.instantMissionStartAirspaceChecker, actions.refreshInstantMissionAirspaceCheck],
    userWorker('doRunInstantMissionAirspaceChecker', doRunInstantMissionAirspaceChecker),
  );
  yield* takeLeading(actions.startInstantMission, userWorker('doStartInstantMission', doStartInstantMission));
  yield* takeLeading(actions.cancelInstantMission, userWorker('doCancelInstantMission', doCancelInstantMission));
  yield* takeLeading(actions.flyInstantMission, userWorker('doFlyInstantMission', doFlyInstantMission));
  yield* takeLeading(
    actions.finishFlyingInstantMission,
    userWorker('doFinishFlyingInstantMission', doFinishFlyingInstantMission),
  );
  yield* takeLeading(actions.completeInstantMission, userWorker('doCompleteInstantMission', doCompleteInstantMission));
  yield* takeLeading(actions.takeOverInstantMission, userWorker('doTakeOverInstantMission', doTakeOverInstantMission));
  yield* takeLatest(
    actions.updateInstantMissionBasedOnStatus,
    userWorker('doUpdateInstantMissionBasedOnStatus', doUpdateInstantMissionBasedOnStatus),
  );
  yield* takeLatest(
    actions.initiateFetchNoticeInstantMission,
    worker('doHandleFetchNoticesInstantMission', doHandleFetchNoticesInstantMission),
  );
  yield* takeLatest(
    actions.completeAndWipeInstantMission,
    userWorker('doCompleteAndWipeInstantMission', doCompleteAndWipeInstantMission),
  );
  yield* takeLatest(
    actions.initiateFetchRegisterStatusesInstantMission,
    userWorker('doInitiateFetchRegisterStatusesInstantMission', doInitiateFetchRegisterStatusesInstantMission),
  );
  yield* takeLatest(
    actions.initInstantMissionScreen,
    userWorker('doInitInstantMissionScreen', doInitInstantMissionScreen),
  );
  yield* takeLatest(showDocumentation, userWorker('doRenewOpenedForm', doRenewOpenedForm));
  yield* takeLatest(actions.refreshInstantMission, userWorker('doRefreshInstantMission', doRefreshInstantMission));
}
