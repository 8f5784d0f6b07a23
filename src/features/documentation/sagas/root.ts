import { call, select, takeEvery, takeLatest } from 'typed-redux-saga';
import { isServerRegisteredId } from '@/core/ids';
import { clearSortieResponses } from '@/features/missionDetails/actions/flights';
import { updateMissions } from '@/features/missions/actions/list';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import {
  fetchServerDocumentation,
  fetchServerDocumentationWithNewMissionDetailsId,
  showDocumentation,
} from '../actions';
import { getDocumentationQuestion } from '../selectors';
import { doForgetFlightForms } from './doForgetFlightForms';
import { doRenewSavedMissionDocumentation } from './doRenewSavedMissionDocumentation';
import { doShowDocumentation } from './doShowDocumentation';
import { isBeingFetched, startFetchServerDocumentation } from './startFetchServerDocumentation';

function* doGetServerDocumentation({ payload }: ReturnType<typeof fetchServerDocumentation>) {
  yield* call(startFetchServerDocumentation, payload.missionId);
}

function* doGetServerDocumentationWithMissionDetailsId() {
  const { missionId } = yield* select(getNewMissionDetails);
  if (!isServerRegisteredId(missionId)) return;
  const isAsked = isBeingFetched(missionId, yield* select(getDocumentationQuestion, missionId));
  if (!isAsked) yield* call(startFetchServerDocumentation, missionId, true);
}

export function* documentationRoot() {
  yield* takeEvery(showDocumentation, worker({ doShowDocumentation }));
  yield* takeEvery(clearSortieResponses, worker({ doForgetFlightForms }));
}

export function* serverDocumentationRoot() {
  yield* takeEvery(fetchServerDocumentation, userWorker({ doGetServerDocumentation }));
  yield* takeEvery(
    fetchServerDocumentationWithNewMissionDetailsId,
    userWorker({ doGetServerDocumentation: doGetServerDocumentationWithMissionDetailsId }),
  );
  yield* takeLatest(updateMissions, userWorker({ doRenewSavedMissionDocumentation }));
}
