import { call, put, select } from 'typed-redux-saga';
import { conditionsOfApprovals } from '@/features/missionSync/rules/postingCopy';
import { updateMissionResultApprovalConditions } from '@/features/missions/actions/approvals';
import { markMissionAwaitingSync } from '@/features/missions/actions/list';
import { storeCompletedMission } from '@/features/missions/actions/run';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { type MissionId, MissionOutcome, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import {
  finishFlyingInstantMissionNotification,
  flyInstantMissionNotification,
  updateInstantMissionDetailsError,
} from '../../actions';
import { getEndOfFlight } from '../../rules/steps';
import { wipeInstantMission } from '../initCompleteAndWipeInstantMission';
import { requireResult } from './runningMission';

// These sagas record a step on the device only. The sync sends it later.

export function* prepareInstantMissionWithoutSyncing(missionId: MissionId) {
  const { approvalConditions } = yield* call(requireResult, missionId);
  const mission = yield* select(getMissionById, missionId);
  if (mission && !approvalConditions)
    yield* put(updateMissionResultApprovalConditions(missionId, conditionsOfApprovals(mission)));
}

export function* storeCompletion(missionId: MissionId) {
  const result = yield* call(requireResult, missionId);
  const running = yield* select(getInstantMissionResult);
  // If the landing was refused while the completion waited, only `landingTime` tells when the flight ended.
  const end = getEndOfFlight(result, running) ?? running?.landingTime ?? nowToTheSecond();
  const step = WorkflowStep.WFS_POST_MISSION;
  yield* put(storeCompletedMission(missionId, MissionStatus.COMPLETED, MissionOutcome.COMPLETED, step, [], end));
}

/** Stores the cancellation. A stored one keeps its time, by which the device recognises it in the server's copy. */
export function* storeCancellation(missionId: MissionId, time: string) {
  const { status } = yield* call(requireResult, missionId);
  if (status === MissionStatus.CANCELLED) return;
  const step = status === MissionStatus.FLYING ? WorkflowStep.WFS_FLYING : WorkflowStep.WFS_POST_MISSION;
  const end = (yield* select(getInstantMissionResult))?.landingTime ?? time;
  yield* put(storeCompletedMission(missionId, MissionStatus.CANCELLED, MissionOutcome.INCOMPLETE, step, [], end));
}

export function* flyInstantMissionWithoutSyncing(missionId: MissionId) {
  yield* put(flyInstantMissionNotification(missionId));
  yield* put(updateInstantMissionDetailsError(null));
}

export function* finishFlyingInstantMissionWithoutSyncing(missionId: MissionId) {
  yield* put(finishFlyingInstantMissionNotification(missionId));
  yield* put(updateInstantMissionDetailsError(null));
}

export function* cancelInstantMissionWithoutSyncing(missionId: MissionId, time: string) {
  yield* put(markMissionAwaitingSync(missionId));
  yield* call(storeCancellation, missionId, time);
  yield* call(wipeInstantMission, missionId);
  yield* put(updateInstantMissionDetailsError(null));
}

export function* completeInstantMissionWithoutSyncing(missionId: MissionId) {
  yield* put(markMissionAwaitingSync(missionId));
  yield* call(storeCompletion, missionId);
  yield* call(wipeInstantMission, missionId);
  yield* put(
    updateInstantMissionDetailsError(
      'Mission has been completed in the device. Pull to refresh to sync to the server.',
    ),
  );
}
