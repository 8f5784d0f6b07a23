import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { AerowyndError, normalizeError } from '@/core/errors';
import { updateSetupInstantMission } from '@/features/instantMission/actions';
import { getAuthUser } from '@/features/login/selectors';
import { updateSingleMission } from '@/features/missions/actions/list';
import { postMissionDataFailed, uploadMissionDone } from '@/features/missions/actions/sync';
import { hasArrived } from '@/features/missions/rules/merge/allOnServer';
import { laterRecord } from '@/features/missions/rules/merge/changes';
import { getMissionById } from '@/features/missions/selectors/list';
import {
  getInstantMissionResult,
  getIsRunningInstantMission,
  getMissionResultById,
} from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { beforeLastStep } from '../../rules/instantCopies';
import { getBackupMessage } from '../../rules/refusals';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';
import { recordRefusal } from '../merge/recordRefusal';
import { writeState } from '../writeState';
import { undoInstantCompletion } from './undoInstantCompletion';

type Upload = {
  missionId: number;
  send: (headers: RequestHeaders) => Promise<DisplayableMission>;
  /** The message of the failure when no answer comes. */
  late: string;
  /** The working copy from which the body was built. */
  sent?: MissionResult;
  /** Runs once the server's reply has been stored. */
  finish: (mission: DisplayableMission) => Generator;
  report: (failure: unknown) => void;
};

/**
 * Handles a refused post. If the server already holds it, only the reply was lost, and the fetched mission counts as
 * the reply. If others have completed the mission, that is merged, and the next post completes it again.
 */
function* settleRefusal({ missionId, sent }: Upload, refusal: unknown) {
  if (!(yield* select(getMissionResultById, missionId))) throw refusal; // the user has left
  const mission = yield* call(fetchMissionById, missionId);
  const result = yield* select(getMissionResultById, missionId);
  if (!result || hasArrived(mission, result)) return mission;
  if (mission.status !== MissionStatus.COMPLETED || sent?.status === MissionStatus.COMPLETED) {
    yield* call(recordRefusal, missionId, refusal, mission.modificationTime);
    throw refusal;
  }
  yield* call(doMergeMission, mission);
  throw new AerowyndError('The mission has been completed elsewhere');
}

function* ask(upload: Upload): SagaGenerator<DisplayableMission> {
  const headers = yield* call(getRequestHeaders);
  yield* call(writeState);
  try {
    const mission = yield* callServer(() => upload.send(headers), { late: upload.late });
    if (!mission) throw new AerowyndError('The server sent no mission');
    return mission;
  } catch (failure) {
    if (!getBackupMessage(failure)) throw failure;
    return yield* call(settleRefusal, upload, failure);
  }
}

/** Takes the running instant mission back one step, from which a backup can go on. */
function* setBackInstantMission(missionId: number) {
  const running = yield* select(getInstantMissionResult);
  if (!running) return;
  const before = beforeLastStep(running, yield* select(getMissionResultById, missionId)) ?? running;
  const { previousCopy } = running;
  const { flightEndTime = '', duration = 0 } = before;
  yield* put(updateSetupInstantMission({ ...before, flightEndTime, duration, previousCopy }));
}

/** Whether the reply is still wanted. After a logout or a change of user it must not be stored. */
function* isWanted(missionId: number, userId: number | undefined) {
  return (yield* select(getAuthUser))?.id === userId && Boolean(yield* select(getMissionResultById, missionId));
}

function* recordFailure(missionId: number, failure: unknown, isAccepted: boolean) {
  // A failure after the server has accepted the post does not mean that the mission was refused.
  const isRefused = !isAccepted && getBackupMessage(failure);
  yield* put(postMissionDataFailed(missionId, JSON.stringify(normalizeError(failure))));
  // This is checked only now, because the crew may have begun its next mission since the post was sent.
  const isInstant = yield* select(getIsRunningInstantMission, missionId);
  if (isInstant && isRefused) yield* call(setBackInstantMission, missionId);
  else if (isInstant && !isAccepted) yield* call(undoInstantCompletion, true);
  yield* call(handleErrorCode, failure);
}

/** Uploads a mission's progress or completion. Never fails. Returns whether the server has accepted it. */
export function* uploadMission(upload: Upload) {
  const { missionId, sent, finish, report } = upload;
  const userId = (yield* select(getAuthUser))?.id;
  const atRequest = yield* select(getMissionById, missionId);
  let isAccepted = false;
  try {
    const mission = yield* call(ask, upload);
    if (!(yield* call(isWanted, missionId, userId))) return false;
    isAccepted = true;
    yield* put(uploadMissionDone(mission, sent));
    yield* put(updateSingleMission(laterRecord(yield* select(getMissionById, missionId), mission, atRequest)));
    yield* call(finish, mission);
  } catch (failure) {
    yield* call(report, failure);
    if (yield* call(isWanted, missionId, userId)) yield* call(recordFailure, missionId, failure, isAccepted);
  }
  return isAccepted;
}
