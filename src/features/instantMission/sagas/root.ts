import { call, takeEvery, takeLatest, takeLeading } from 'typed-redux-saga';
import { showDocumentation } from '@/features/documentation/actions';
import type { MissionId } from '@/features/missions/types';
import { runOnce } from '@/store/sagas/runOnce';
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

/** Runs a flight step once per mission. The same step of an earlier mission, still being sent, does not block it. */
const flightStep = <A extends { payload: { missionId: MissionId } }>(named: {
  [name: string]: (action: A) => Generator;
}) => {
  const [name] = Object.keys(named);
  const step = userWorker(named);
  return (action: A) => runOnce(`${name} ${action.payload.missionId}`, () => call(step, action));
};

export function* instantMissionRoot() {
  // A refresh also restarts the checker if it has failed.
  yield* takeLeading(
    [actions.instantMissionStartAirspaceChecker, actions.refreshInstantMissionAirspaceCheck],
    userWorker({ doRunInstantMissionAirspaceChecker }),
  );
  yield* takeLeading(actions.startInstantMission, userWorker({ doStartInstantMission }));
  yield* takeLeading(actions.cancelInstantMission, userWorker({ doCancelInstantMission }));
  yield* takeEvery(actions.flyInstantMission, flightStep({ doFlyInstantMission }));
  yield* takeEvery(actions.finishFlyingInstantMission, flightStep({ doFinishFlyingInstantMission }));
  yield* takeLeading(actions.completeInstantMission, userWorker({ doCompleteInstantMission }));
  yield* takeLeading(actions.takeOverInstantMission, userWorker({ doTakeOverInstantMission }));
  yield* takeLatest(actions.updateInstantMissionBasedOnStatus, userWorker({ doUpdateInstantMissionBasedOnStatus }));
  yield* takeLatest(actions.initiateFetchNoticeInstantMission, worker({ doHandleFetchNoticesInstantMission }));
  yield* takeLatest(actions.completeAndWipeInstantMission, userWorker({ doCompleteAndWipeInstantMission }));
  yield* takeLatest(
    actions.initiateFetchRegisterStatusesInstantMission,
    userWorker({ doInitiateFetchRegisterStatusesInstantMission }),
  );
  yield* takeLatest(actions.initInstantMissionScreen, userWorker({ doInitInstantMissionScreen }));
  yield* takeLatest(showDocumentation, userWorker({ doRenewOpenedForm }));
  yield* takeLatest(actions.refreshInstantMission, userWorker({ doRefreshInstantMission }));
}
