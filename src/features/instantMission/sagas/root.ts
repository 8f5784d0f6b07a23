import type { UnknownAction } from '@reduxjs/toolkit';
import { takeLatest, takeLeading } from 'typed-redux-saga';
import { stopInstantMissionCalibrating } from '@/features/asyncState/actions';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import * as actions from '../actions';
import { doRunInstantMissionAirspaceChecker } from './checker/doRunInstantMissionAirspaceChecker';
import { doHandleFetchNoticesInstantMission } from './doHandleFetchNoticesInstantMission';
import { initCompleteAndWipeInstantMission } from './initCompleteAndWipeInstantMission';
import { doInitInstantMissionScreen, doRefreshInstantMission } from './screen/calibration';
import { doUpdateInstantMissionBasedOnStatus } from './screen/doUpdateInstantMissionBasedOnStatus';
import { doInitiateFetchRegisterStatusesInstantMission } from './start/doInitiateFetchRegisterStatusesInstantMission';
import { doStartInstantMission } from './start/doStartInstantMission';
import { doTakeOverInstantMission } from './steps/doTakeOverInstantMission';
import { doCancelInstantMission, doCompleteInstantMission } from './steps/end';
import { doFinishFlyingInstantMission, doFlyInstantMission } from './steps/flight';

const handle = <Args extends unknown[]>(name: string, handler: (...args: Args) => Generator, done?: UnknownAction) =>
  worker(name, withLogoutRace(handler), { done });

const doCompleteAndWipeInstantMission = ({ payload }: ReturnType<typeof actions.completeAndWipeInstantMission>) =>
  initCompleteAndWipeInstantMission(payload.missionId);

export function* instantMissionRoot() {
  // A refresh that finds the checker dead starts it again.
  yield* takeLeading(
    [actions.instantMissionStartAirspaceChecker, actions.refreshInstantMissionAirspaceCheck],
    handle('doRunInstantMissionAirspaceChecker', doRunInstantMissionAirspaceChecker),
  );
  yield* takeLeading(actions.startInstantMission, handle('doStartInstantMission', doStartInstantMission));
  yield* takeLeading(actions.cancelInstantMission, handle('doCancelInstantMission', doCancelInstantMission));
  yield* takeLeading(actions.flyInstantMission, handle('doFlyInstantMission', doFlyInstantMission));
  yield* takeLeading(
    actions.finishFlyingInstantMission,
    handle('doFinishFlyingInstantMission', doFinishFlyingInstantMission),
  );
  yield* takeLeading(actions.completeInstantMission, handle('doCompleteInstantMission', doCompleteInstantMission));
  yield* takeLeading(actions.takeOverInstantMission, handle('doTakeOverInstantMission', doTakeOverInstantMission));
  yield* takeLatest(
    actions.updateInstantMissionBasedOnStatus,
    handle('doUpdateInstantMissionBasedOnStatus', doUpdateInstantMissionBasedOnStatus),
  );
  yield* takeLatest(
    actions.initiateFetchNoticeInstantMission,
    worker('doHandleFetchNoticesInstantMission', doHandleFetchNoticesInstantMission),
  );
  yield* takeLatest(
    actions.completeAndWipeInstantMission,
    handle('doCompleteAndWipeInstantMission', doCompleteAndWipeInstantMission),
  );
  yield* takeLatest(
    actions.initiateFetchRegisterStatusesInstantMission,
    handle('doInitiateFetchRegisterStatusesInstantMission', doInitiateFetchRegisterStatusesInstantMission),
  );
  yield* takeLatest(
    actions.initInstantMissionScreen,
    handle('doInitInstantMissionScreen', doInitInstantMissionScreen, stopInstantMissionCalibrating()),
  );
  yield* takeLatest(
    actions.refreshInstantMission,
    handle('doRefreshInstantMission', doRefreshInstantMission, stopInstantMissionCalibrating()),
  );
}
