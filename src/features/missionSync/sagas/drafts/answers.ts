import { isEqual } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { updateMissionPlanningDocumentation } from '@/api/missionPlanning';
import { AerowyndError } from '@/core/errors';
import { updateLocalIdInPrefill } from '@/features/documentation/actions';
import { getMissionResponses } from '@/features/documentation/selectors';
import type { FormResponse, FormResponsesByStep } from '@/features/documentation/types';
import { updateFormResponsesNeedsSync, writeBackFormResponses } from '@/features/missions/actions/sync';
import { formResponseKey } from '@/features/missions/rules/missionData';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { Approval, MissionId } from '@/features/missions/types';
import {
  gatherPresubmitResponses,
  PRE_SUBMIT,
  toApprovalKey,
  toApprovalKeys,
} from '@/features/planMission/rules/presubmit';
import type { RootState } from '@/store/rootState';
import { callServer } from '@/store/sagas/callServer';
import { cleanFormResponse } from '../../rules/cleanFormResponse';
import { cleanResponses } from '../../rules/cleanResponses';

export const getPresubmitResponses = (state: RootState, id: MissionId) =>
  gatherPresubmitResponses(id, getMissionResultById(state, id), getMissionResponses(state));

function* writeBack(missionId: MissionId, responses: FormResponse[], marks?: Pick<FormResponse, 'needsSync'>) {
  const others = (yield* select(getMissionResultById, missionId))?.formResponses;
  const marked = responses.map((response) => ({ ...response, ...marks }));
  if (marked.length > 0) yield* put(writeBackFormResponses(missionId, { ...others, [PRE_SUBMIT]: marked }));
}

/** Gathers the answers in the working copy, those for an authority under its approval. */
export function* rekeyPresubmitResponses(
  missionId: MissionId,
  approvals: Approval[],
  marks?: Pick<FormResponse, 'needsSync'>,
) {
  const responses = yield* select(getPresubmitResponses, missionId);
  // The server does not know yet what has been moved to an approval.
  const rekeyed = toApprovalKeys(responses, approvals).map((response) =>
    responses.includes(response) ? response : { ...response, needsSync: true },
  );
  yield* call(writeBack, missionId, rekeyed, marks);
  for (const response of responses) {
    const { localId } = toApprovalKey(response, approvals);
    if (localId !== response.localId) yield* put(updateLocalIdInPrefill(response.localId, localId));
  }
  return rekeyed;
}

export function* putPlanningDocumentation(missionId: number, responses: FormResponsesByStep) {
  const headers = yield* call(getRequestHeaders);
  const formResponses = cleanResponses(responses, cleanFormResponse);
  yield* callServer(() => updateMissionPlanningDocumentation(missionId, { formResponses }, headers));
}

const toContent = (responses: FormResponse[]) =>
  new Map(responses.map((response) => [formResponseKey(response), [response.completed, response.values]]));

/** Fails unless the server then holds the answers as they are. Until then they stay marked as unsent. */
export function* doUploadPresubmitFormResponses(missionId: number, approvals: Approval[]) {
  const answers = yield* call(rekeyPresubmitResponses, missionId, approvals);
  const unsent = answers.filter(({ needsSync }) => needsSync);
  if (unsent.length === 0) return;
  yield* call(putPlanningDocumentation, missionId, { [PRE_SUBMIT]: unsent });
  const now = toApprovalKeys(yield* select(getPresubmitResponses, missionId), approvals);
  if (!isEqual(toContent(now), toContent(answers)))
    throw new AerowyndError('A form was changed while it was being sent');
  yield* put(updateFormResponsesNeedsSync(missionId, false));
}
