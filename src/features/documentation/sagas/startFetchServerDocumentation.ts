import { isEqual } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { fetchServerDocumentation } from '@/api/documentation';
import { CustomErrorMessage, CustomErrorName } from '@/core/constants/errorNames';
import { AerowyndError } from '@/core/errors';
import { isServerRegisteredId } from '@/core/ids';
import { logException } from '@/core/logging';
import { sessionPart } from '@/core/session';
import { startServerDocumentationLoading, stopServerDocumentationLoading } from '@/features/asyncState/actions';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { isLateAnswer } from '@/features/planMission/rules/form/questions';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { getServerDocumentationSuccess } from '../actions';
import { withQuestion } from '../rules/outdated';
import { prepareLocalDocumentation } from '../rules/unsentAnswers';
import { getDocumentationQuestion, getServerDocumentation } from '../selectors';
import type { DocumentationQuestion, ServerDocumentation } from '../types';

type Request = { missionId: MissionId; question: DocumentationQuestion | undefined };
const getUnderWay = sessionPart(() => new Set<Request>());

export const isBeingFetched = (missionId: MissionId, question: DocumentationQuestion | undefined) =>
  [...getUnderWay()].some((request) => isEqual(request, { missionId, question }));

/**
 * Fetches and stores one mission's documentation; null when nothing was fetched. Unless `quiet`, a failure is thrown
 * as an error whose name is "timeout" or "other".
 */
export function* startFetchServerDocumentation(missionId: MissionId, quiet = false) {
  // Note the draft's present state: the draft may have changed by the time the reply arrives.
  const question = yield* select(getDocumentationQuestion, missionId);
  const request = { missionId, question };
  const mission = yield* select(getMissionById, missionId);
  const heldThen = (yield* select(getMissionResultById, missionId))?.formResponses ?? {};
  try {
    getUnderWay().add(request);
    yield* put(startServerDocumentationLoading());
    if (!isServerRegisteredId(missionId)) return null;
    const reply = yield* callPlatform((headers) => fetchServerDocumentation(missionId, headers));
    const documentation = withQuestion(prepareLocalDocumentation(reply, false) as ServerDocumentation, mission);
    const asked = { documentation: yield* select(getDocumentationQuestion, missionId) };
    const held = { documentation: (yield* select(getServerDocumentation))[missionId]?.question };
    if (!isLateAnswer({ documentation: question }, { asked, held }))
      yield* put(getServerDocumentationSuccess(missionId, documentation, heldThen));
    return documentation;
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:startFetchServerDocumentation');
    yield* call(handleErrorCode, failure);
    if (quiet) return null;
    const isLate = failure instanceof Error && failure.message === CustomErrorName.TIMEOUT;
    throw Object.assign(new AerowyndError(CustomErrorMessage.FETCH_SERVER_DOCUMENTATION), {
      name: isLate ? CustomErrorName.TIMEOUT : CustomErrorName.OTHER,
    });
  } finally {
    getUnderWay().delete(request);
    yield* put(stopServerDocumentationLoading());
  }
}
