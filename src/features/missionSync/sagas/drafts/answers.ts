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
import { getOrgOfflineMissionPlanningDetails } from '@/features/offlineMode/selectors';
import {
  gatherPresubmitResponses,
  PRE_SUBMIT,
  splitByWorkflow,
  toApprovalKey,
  toApprovalKeys,
} from '@/features/planMission/rules/presubmit';
import type { RootState } from '@/store/rootState';
import { callServer } from '@/store/sagas/callServer';
import { cleanFormResponse } from '../../rules/cleanFormResponse';
import { cleanResponses } from '../../rules/cleanResponses';

export const getPresubmitResponses = (state: RootState, id: MissionId) =>
  gatherPresubmitResponses(id, getMissionResultById(state, id), getMissionResponses(state));

function* gatherAnswers(missionId: MissionId, approvals: Approval[]) {
  const responses = yield* select(getPresubmitResponses, missionId);
  // An answer that has been moved to an approval is sent again, because the server does not know that yet.
  const rekeyed = toApprovalKeys(responses, approvals).map((response) =>
    responses.includes(response) || response.requiringEntityType !== 'MissionApproval'
      ? response
      : { ...response, needsSync: true },
  );
  const plan = (yield* select(getMissionResultById, missionId))?.draftDetails;
  const offline = yield* select(getOrgOfflineMissionPlanningDetails, plan?.organisationId);
  return splitByWorkflow(rekeyed, plan?.missionWorkflowVersionId, offline?.workflowDocumentations ?? [], approvals);
}

/**
 * Stores all answers of the plan in the working copy, and returns those that the plan's workflow asks for. An answer
 * for an authority is stored under that authority's approval.
 */
export function* rekeyPresubmitResponses(
  missionId: MissionId,
  approvals: Approval[],
  marks?: Pick<FormResponse, 'needsSync'>,
) {
  const responses = yield* select(getPresubmitResponses, missionId);
  const { asked, others } = yield* call(gatherAnswers, missionId, approvals);
  const planning = [...asked.map((response) => ({ ...response, ...marks })), ...others];
  const held = (yield* select(getMissionResultById, missionId))?.formResponses;
  if (planning.length > 0) yield* put(writeBackFormResponses(missionId, { ...held, [PRE_SUBMIT]: planning }));
  for (const response of responses) {
    const { localId } = toApprovalKey(response, approvals);
    if (localId !== response.localId) yield* put(updateLocalIdInPrefill(response.localId, localId));
  }
  return asked;
}

function* putPlanningDocumentation(missionId: number, responses: FormResponsesByStep) {
  const headers = yield* call(getRequestHeaders);
  const formResponses = cleanResponses(responses, cleanFormResponse);
  yield* callServer(() => updateMissionPlanningDocumentation(missionId, { formResponses }, headers));
}

const toContent = (responses: FormResponse[]) =>
  new Map(responses.map((response) => [formResponseKey(response), [response.completed, response.values]]));

/** Sends the plan's unsent answers. Fails if one is changed in the meantime: all then stay marked as unsent. */
export function* doUploadPresubmitFormResponses(missionId: number, approvals: Approval[]) {
  const answers = yield* call(rekeyPresubmitResponses, missionId, approvals);
  const unsent = answers.filter(({ needsSync }) => needsSync);
  if (unsent.length === 0) return;
  yield* call(putPlanningDocumentation, missionId, { [PRE_SUBMIT]: unsent });
  const now = yield* call(gatherAnswers, missionId, approvals);
  if (!isEqual(toContent(now.asked), toContent(answers)))
    throw new AerowyndError('A form was changed while it was being sent');
  yield* put(updateFormResponsesNeedsSync(missionId, false));
}
