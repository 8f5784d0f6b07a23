import { compact, pick } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { updateMissionPlanningReadyToFly } from '@/api/missionPlanning';
import { logException } from '@/core/logging';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { updateSingleMission } from '@/features/missions/actions/list';
import { updateMissionResultDraftRecords } from '@/features/missions/rules/conversion';
import { isServerId } from '@/features/missions/rules/ids';
import { isPastDraft } from '@/features/missions/rules/status';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { toNotamIds } from '@/features/notams/rules/toNotamIds';
import { toCrewCommand } from '@/features/planMission/rules/commands';
import { listEditsSince, markUnsent, toOpenPlan } from '@/features/planMission/rules/storedPlan';
import { getPlanRequiresApproval } from '@/features/planMission/selectors';
import type { DraftMissionUpdateCommand } from '@/features/planMission/types';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { getRefusal, isAnswered } from '../../rules/refusals';
import { sendPlan } from '../drafts/sendPlan';
import { inTurn } from '../inTurn';

const COMMON_FIELDS = [
  'missionDate',
  'missionWorkflowVersionId',
  'name',
  'timeZone',
  'crewNotes',
  'timeOfDay',
  'visualLineOfSight',
  'maximumHeight',
  'emergencyContacts',
  'radioFrequencies',
  'isDummy',
] as const;

/** Makes the plan that is sent. If the crew has edited the plan on the device, it has flown by that one. */
const toPlanningUpdate = (
  listCopy: DisplayableMission,
  { draftDetails, editedFields }: MissionResult,
  { notams } = listCopy,
): DraftMissionUpdateCommand['updatingMissionCommand'] => ({
  ...(draftDetails && editedFields
    ? {
        ...pick(draftDetails, [...COMMON_FIELDS, 'projectId', 'missionObjectiveTypeId']),
        craftIds: compact(draftDetails.craftIds),
      }
    : { ...pick(listCopy, COMMON_FIELDS), craftIds: listCopy.craftIds ?? [] }),
  locationId: listCopy.locationId,
  missionCrew: draftDetails && toCrewCommand(draftDetails.missionCrew),
  missionEstimatedTime: draftDetails?.missionEstimatedTime,
  missionObjective: draftDetails?.missionObjective,
  missionTypeId: draftDetails?.missionTypeId,
  equipmentIds: draftDetails?.equipmentIds,
  workgroupId: draftDetails?.workgroupId,
  notams: toNotamIds(notams),
  aerodromesOfInterest: [],
  missionContacts: [],
  missionRadioFrequencies: [],
});

/**
 * Removes the marks of the edits that were sent. If they stayed and the office took the mission back into planning,
 * the old plan would overwrite the office's.
 */
function* clearPlanMarks(sent: MissionResult) {
  const result = yield* select(getMissionResultById, sent.id);
  if (result) yield* put(updateMissionResult(markUnsent(result, listEditsSince(sent, result))));
}

function* makeReady(missionId: number, listCopy: DisplayableMission, result: MissionResult) {
  const headers = yield* call(getRequestHeaders);
  const listed = yield* select(getMissionById, missionId);
  const present = listed ? updateMissionResultDraftRecords(listed, result) : result;
  yield* call(sendPlan, missionId, toOpenPlan(present), toPlanningUpdate(listCopy, present, listed));
  const mission = yield* callServer(() => updateMissionPlanningReadyToFly(missionId, headers));
  yield* put(updateSingleMission(mission));
  yield* call(clearPlanMarks, result);
}

/**
 * Makes a mission ready on the server that the crew has flown offline while it was still a draft there. Never fails.
 */
export function* doPrepareServerMissionForLocallyDoneMission(listCopy: DisplayableMission, result: MissionResult) {
  const { id } = result;
  if (!isServerId(id)) return;
  try {
    yield* inTurn(id, function* () {
      const latest = (yield* select(getMissionResultById, id)) ?? result;
      const listed = yield* select(getMissionById, id);
      // An earlier run has already made the mission ready, with a later plan than that in `listCopy`.
      if (!latest.editedFields && listed && listed.status !== MissionStatus.DRAFT) return;
      yield* call(makeReady, id, listCopy, latest);
    });
  } catch (failure) {
    yield* call(logException, failure, `SAGA:doPrepareServerMissionForLocallyDoneMission::MissionID=${id}`);
    yield* call(handleErrorCode, failure);
  }
}

function* sendUnsentPlan(missionId: number) {
  const result = yield* select(getMissionResultById, missionId);
  const listed = yield* select(getMissionById, missionId);
  if (!listed || !result?.draftDetails || !result.editedFields || !isPastDraft(result.status)) return;
  // The fetch before this post has shown that the office has changed the mission.
  if (result.forBackup) return;
  // A plan that has approvals, or needs one, must not be changed afterwards.
  if (listed.approvals.length > 0 || (yield* select(getPlanRequiresApproval, result.draftDetails))) return;
  try {
    yield* call(makeReady, missionId, listed, result);
  } catch (failure) {
    if (!isAnswered(failure)) throw failure;
    if (getRefusal(failure) === 409) yield* call(clearPlanMarks, result);
  }
}

/**
 * Sends the edited plan of a draft that was started offline. After the mission's first post the server takes no plan
 * any more. Fails if no answer comes, but a refused plan does not hold back the flights.
 */
export function* sendPlanOfStartedDraft(missionId: number) {
  if ((yield* select(getMissionResultById, missionId))?.editedFields)
    yield* inTurn(missionId, () => call(sendUnsentPlan, missionId));
}
