import { fork, takeEvery, takeLatest, takeLeading } from 'typed-redux-saga';
import { getServerDocumentationSuccess, updateMultipleServerDocumentation } from '@/features/documentation/actions';
import { correctInstantDuration } from '@/features/instantMission/actions';
import * as flights from '@/features/missionDetails/actions/flights';
import { insertMission, updateMissionResult } from '@/features/missions/actions/copies';
import { updateMissions } from '@/features/missions/actions/list';
import * as run from '@/features/missions/actions/run';
import {
  postMissionData,
  registerMissionPrimaryDevice,
  sendMissionMessage,
  syncMissionDiscussions,
  takeUpMission,
  uploadMissionDone,
} from '@/features/missions/actions/sync';
import { takeInSequence } from '@/store/sagas/takeInSequence';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import { doRegisterMissionPrimaryDevice } from '../deviceRoles/doRegisterMissionPrimaryDevice';
import { doRegisterPrimaryDeviceBeforeSyncingMissionData } from '../deviceRoles/doRegisterPrimaryDeviceBeforeSyncingMissionData';
import { doTakeUpMission } from '../deviceRoles/doTakeUpMission';
import { tellOfOtherDevices } from '../deviceRoles/tellOfOtherDevices';
import { doSendMissionMessage } from '../messages/doSendMissionMessage';
import { doSyncMissionDiscussions } from '../messages/doSyncMissionDiscussions';
import { queryLastSortieMetaData } from '../positions/queryLastSortieMetaData';
import { watchFlightPositions } from '../positions/queryRegularSortieMetaData';
import { doDataSyncingInMissionSteps } from '../runs/doDataSyncingInMissionSteps';
import { doSendLanding, doSendSavedWork } from '../runs/sendSoon';
import { writeState } from '../writeState';
import { doPostMissionData } from './doPostMissionData';
import { doTryPost } from './doTryPost';
import { fetchAfterPost } from './fetchAfterPost';
import { followFlights } from './followFlights';

const activations = [
  run.activatePreDepartureMission,
  run.preparedPreDepartureMission,
  run.activateMission,
  run.startMission,
];
const steps = [
  run.backToFly,
  run.onPostMissionDocumentation,
  flights.newSortie,
  flights.updateSortieBasicConfiguration,
  flights.startSortie,
  flights.endSortie,
  flights.abortSortie,
  flights.skipSortie,
];

/** The actions with which the crew saves something between two steps. */
const saves = [
  flights.completeFlightDocumentation,
  flights.updateFlightIssues,
  flights.updateSortieDetails,
  flights.addMissingSortie,
  correctInstantDuration,
  run.updateRpaServiceabilitySignoff,
];

const answersArrive = [getServerDocumentationSuccess, updateMultipleServerDocumentation];

/** Starts the watchers that send the crew's work on a mission to the server. */
export function* postingWatchers() {
  yield* takeInSequence(postMissionData.type, doPostMissionData);
  yield* takeEvery(run.storeMission, worker({ doTryPost }));
  yield* takeEvery(activations, userWorker({ doRegisterPrimaryDeviceBeforeSyncingMissionData }));
  yield* takeEvery(steps, worker({ doDataSyncingInMissionSteps }));
  yield* takeEvery(saves, worker({ doSendSavedWork }));
  yield* takeEvery(insertMission, worker({ doSendLanding }));
  yield* takeLeading(takeUpMission, userWorker({ doTakeUpMission }));
  // `takeLeading`, because `tellOfOtherDevices` dispatches one of these actions itself.
  yield* takeLeading([updateMissions, updateMissionResult, ...answersArrive], worker({ tellOfOtherDevices }));
  yield* takeEvery(
    [updateMissions, updateMissionResult, uploadMissionDone, flights.clearSortieResponses],
    worker({ followFlights }),
  );
  yield* takeEvery(uploadMissionDone, userWorker({ fetchAfterPost }));
  yield* takeEvery([flights.startSortie, flights.endSortie], worker({ writeState }));
  yield* takeEvery(registerMissionPrimaryDevice, userWorker({ doRegisterMissionPrimaryDevice }));
  yield* takeEvery(sendMissionMessage, worker({ doSendMissionMessage }));
  yield* takeLatest(syncMissionDiscussions, worker({ doSyncMissionDiscussions }));
  yield* fork(watchFlightPositions);
  yield* takeLatest(flights.endSortie, worker({ queryLastSortieMetaData }));
}
