import { call, fork, takeLatest } from 'typed-redux-saga';
import { stopAirspaceLoadingMissionData } from '@/features/asyncState/actions';
import { navigate } from '@/navigation/service/navigation';
import { userWorker } from '@/store/sagas/userWorker';
import * as actions from '../actions';
import { watchChecks } from './check/watchChecks';
import { doApplyAirspaceCheckDataToMissionPlanning } from './doApplyAirspaceCheckDataToMissionPlanning';
import { doFetchValidDatasets } from './doFetchValidDatasets';
import { doFlightAreaRelocationAirspaceCheck } from './doFlightAreaRelocationAirspaceCheck';
import { doInitFetchNoticesAirspace } from './doHandleFetchNoticesAirspace';
import { dropOutdatedResult } from './dropOutdatedResult';

const doNavToAirspaceView = () => navigate('airspace');

export function* airspaceRoot() {
  yield* takeLatest(actions.navToAirspaceView, doNavToAirspaceView);
  yield* fork(watchChecks);
  yield* takeLatest(
    actions.applyAirspaceCheckDataToMissionPlanning,
    userWorker(
      {
        'doApplyAirspaceCheckDataToMissionPlanning - Failing to load new mission data from airspace check  ':
          doApplyAirspaceCheckDataToMissionPlanning,
      },
      { done: stopAirspaceLoadingMissionData() },
    ),
  );
  yield* takeLatest(actions.flightAreaRelocationAirspaceCheck, doFlightAreaRelocationAirspaceCheck);
  yield* takeLatest(actions.fetchValidDatasets, userWorker({ doFetchValidDatasets }));
  yield* takeLatest(actions.initiateFetchNoticeAirspace, doInitFetchNoticesAirspace);
  // If the app ended in the middle of a check, the stored result may be out of date.
  yield* call(dropOutdatedResult);
}
