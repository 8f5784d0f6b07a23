import { isEqual, pick } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { getNetworkConnected } from '@/features/device/selectors';
import { showDocumentation } from '@/features/documentation/actions';
import { combineFormResponses } from '@/features/documentation/rules/responses';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import {
  getIsDocumentationUpToDate,
  getServerDocumentation,
  getShownResponse,
} from '@/features/documentation/selectors';
import { getWorkingAnswers } from '@/features/documentation/service/workingAnswers';
import type { FormResponse } from '@/features/documentation/types';
import { fetchMissionById } from '@/features/missionSync/sagas/merge/fetchMissionById';
import { isServerId } from '@/features/missions/rules/ids';
import { formResponseKey } from '@/features/missions/rules/missionData';
import { getInstantMissionResult, getMissionResultById } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionId } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';
import { getCurrentRoute } from '@/navigation/service/navigation';
import type { RootState } from '@/store/rootState';

/** The opened form with its latest answer, which may come from another device. */
const withPresentAnswer = (state: RootState, missionId: MissionId, opened: FormResponse): FormResponse => {
  const ofServer = getServerDocumentation(state)[missionId]?.missionDocumentation?.formResponses;
  const answers = combineFormResponses(getMissionResultById(state, missionId)?.formResponses, ofServer, null);
  const present = answers[opened.formId]?.find(
    (answer) => formResponseKey(answer) === formResponseKey(opened) && answer.formVersionId === opened.formVersionId,
  );
  return { ...opened, ...pick(present ?? opened, ['values', 'completed', 'submittedTime', 'needsSync']) };
};

/**
 * Updates a form that has just been opened with what others have entered, unless the crew has begun to type. Several
 * devices may prepare an instant mission, as none of them has the primary role yet.
 */
export function* doRenewOpenedForm({ payload }: ReturnType<typeof showDocumentation>) {
  const missionId = (yield* select(getInstantMissionResult))?.id;
  const mayAsk = (yield* select(getNetworkConnected)) && (yield* select(getIsAutoSync));
  if (!mayAsk || !isServerId(missionId) || payload.viewingMode) return;
  // The form may belong to another mission that is open above the instant mission's screen.
  if ((yield* select(getCurrentMissionId)) !== missionId) return;
  yield* call(fetchMissionById, missionId);
  if (yield* select(getIsDocumentationUpToDate, missionId)) return;
  yield* call(startFetchServerDocumentation, missionId, true);
  const opened = yield* select(getShownResponse);
  const hasTyped = Boolean((yield* select(getWorkingAnswers))?.values);
  if (!opened || hasTyped || getCurrentRoute()?.name !== 'documentation') return;
  const renewed = yield* select(withPresentAnswer, missionId, opened);
  const { documentationTitle, forms, onDocumentationCompletedAction: action, currentIx, prefill } = payload;
  if (!isEqual(renewed.values, opened.values))
    yield* put(showDocumentation(documentationTitle, forms, [renewed], action, currentIx, prefill, false));
}
