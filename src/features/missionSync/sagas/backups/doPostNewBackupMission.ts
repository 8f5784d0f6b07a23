import { all, call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { postNewBackupMission } from '@/api/missionPlanning';
import { fetchMission } from '@/api/missions';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { AerowyndError, Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import { stopMissionResultsBackupLoading, stopMissionResultsLoading } from '@/features/asyncState/actions';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { updateInstantMissionBasedOnStatus, updateSetupInstantMission } from '@/features/instantMission/actions';
import { claimsPrimaryRoleOnOpening } from '@/features/missionDetails/rules/primaryRole';
import {
  insertMission,
  updateMissionForBackUpError,
  updateMissionResultById,
} from '@/features/missions/actions/copies';
import { updateMissionByMissionId, updateSingleMission } from '@/features/missions/actions/list';
import { postMissionData } from '@/features/missions/actions/sync';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { isServerId } from '@/features/missions/rules/ids';
import { isMissionAFlight } from '@/features/missions/rules/merge/instantEnds';
import { isUnsent } from '@/features/missions/rules/merge/unsent';
import { isFinalisedOrDeleted } from '@/features/missions/rules/status';
import { getIsForInstantMission, getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import { getNotamIds } from '@/features/notams/rules/toNotamIds';
import type { RootState } from '@/store/rootState';
import { callPlatform } from '@/store/sagas/callPlatform';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { toBackupCopy } from '../../rules/backupCopy';
import { toBackupCommand } from '../../rules/readyMissionCommands';
import { startRegisterMissionPrimaryDevice } from '../deviceRoles/startRegisterMissionPrimaryDevice';
import { FETCH_MISSION_LIMIT } from '../merge/fetchMissionById';
import { takeServerCopy } from '../merge/takeServerCopy';
import { getOfflineResources } from '../offline/getOfflineResources';
import { writeState } from '../writeState';
import { finishBackupMoves } from './finishBackupMoves';

const getRunningInstantMission = (state: RootState, missionId: number) => {
  const running = getInstantMissionResult(state);
  return getIsForInstantMission(state) && running?.id === missionId ? running : undefined;
};

const getMarkedCopy = (state: RootState, missionId: number) => {
  const copy = getRunningInstantMission(state, missionId) ?? getMissionResultById(state, missionId);
  return copy?.forBackup ? copy : undefined;
};

const getCommand = (state: RootState, originalMissionId: number) => {
  const copy = getMarkedCopy(state, originalMissionId);
  const listed = getMissionById(state, originalMissionId);
  const planned = copy?.draftDetails ? copy : listed && newRemoteMissionToMissionResult(listed, '');
  const plan = planned?.draftDetails;
  if (!copy || !plan) throw new AerowyndError(`There is no copy of mission ${originalMissionId} to back up`);
  return toBackupCommand({
    originalMissionId,
    plan: { ...plan, notams: getNotamIds(listed, plan) },
    location: planned.draftLocation,
    ...getOfflineResources(state, plan),
  });
};

/** Whether the mission still needs a backup. The server may take its posts again since the crew was asked. */
function* isStillNeeded(sourceId: number) {
  try {
    yield* call(takeServerCopy, sourceId);
  } catch {
    // `takeServerCopy` has already reported the failure.
  }
  const copy = yield* select(getMissionResultById, sourceId);
  return !copy || copy.forBackup;
}

function* create(sourceId: number): SagaGenerator<DisplayableMission> {
  const headers = yield* call(getRequestHeaders);
  yield* call(writeState);
  const command = yield* select(getCommand, sourceId);
  const backup = yield* callServer(() => postNewBackupMission(command, headers), {
    late: 'Post new backup mission timeout',
  });
  if (!isServerId(backup?.id)) throw new AerowyndError('The server sent no mission');
  return backup;
}

/**
 * Turns the marked copy into the backup's working copy, with all that was entered while the request ran. If the user
 * has deleted it in the meantime, it stays deleted.
 */
function* moveCopy(sourceId: number, backup: DisplayableMission) {
  const overtaken = yield* select(getMissionResultById, backup.id);
  if (overtaken && isUnsent(overtaken)) throw new AerowyndError('The backup has been worked on before its reply came');
  const copy = yield* select(getMarkedCopy, sourceId);
  const running = yield* select(getRunningInstantMission, sourceId);
  const deviceId = (yield* select(getDeviceUniqueId)) ?? '';
  // A running instant mission may have lost its working copy. The backup then gets one first, which is replaced below.
  const isHeld = Boolean(yield* select(getMissionResultById, sourceId));
  if (!copy || !isHeld) yield* put(insertMission(backup, deviceId));
  if (!copy) return;

  const answers = (yield* select(getServerDocumentation))[sourceId]?.missionDocumentation?.formResponses;
  const result = toBackupCopy(copy, sourceId, backup, answers ?? {});
  yield* put(updateMissionResultById(isHeld ? sourceId : backup.id, result));
  yield* put(updateMissionByMissionId(sourceId, backup));
  // If a refresh has already brought the backup, this leaves only one record of it.
  yield* put(updateSingleMission(backup));
  if (running) {
    const { step, nextStep } = running;
    yield* put(updateSetupInstantMission({ ...result, movingFrom: undefined, step, nextStep }));
  }
  // If another device had taken over the source, the copy holds no claim, so the backup is claimed here. The steps of
  // an instant mission make their own claims.
  if (claimsPrimaryRoleOnOpening(backup, result, deviceId) && !isMissionAFlight(backup, result))
    yield* call(startRegisterMissionPrimaryDevice, backup.id, { countsAtOnce: true, waits: true });
  yield* call(finishBackupMoves);
  yield* put(postMissionData(backup.id));
}

function* fetchSource(sourceId: number): SagaGenerator<DisplayableMission | undefined> {
  try {
    return yield* callPlatform((headers) => fetchMission(sourceId, headers), { limit: FETCH_MISSION_LIMIT });
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
    return undefined;
  }
}

/**
 * Fetches the source and stores it again. An old record of it would be offered for a second backup. If the fetch
 * fails, the next refresh brings it.
 */
function* bringSourceBack(sourceId: number) {
  const source = yield* call(fetchSource, sourceId);
  const held = yield* select(getMissionResultById, sourceId);
  if (!source || isFinalisedOrDeleted(source.status) || (held && isUnsent(held))) return;
  yield* put(insertMission(source, (yield* select(getDeviceUniqueId)) ?? ''));
}

function* resumeInstantMission(backupId: DisplayableMission['id']) {
  const running = isServerId(backupId) ? yield* select(getRunningInstantMission, backupId) : undefined;
  if (running && STATUS_PRIORITY.STARTED.includes(running.status))
    yield* put(updateInstantMissionBasedOnStatus(backupId));
}

/** Creates a new mission for a marked copy. The queue then sends the crew's work to it. Never throws. */
export function* doPostNewBackupMission(sourceId: number) {
  try {
    yield* put(updateMissionForBackUpError(null));
    if (!(yield* call(isStillNeeded, sourceId))) {
      yield* put(postMissionData(sourceId));
      return;
    }
    const backup = yield* call(create, sourceId);
    yield* call(moveCopy, sourceId, backup);
    yield* put(stopMissionResultsLoading());
    yield* call(resumeInstantMission, backup.id);
    // The crew can go on from here. Steps that still lack their documentation wait for it themselves.
    yield* put(stopMissionResultsBackupLoading());
    yield* all([call(startFetchServerDocumentation, backup.id, true), call(bringSourceBack, sourceId)]);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doPostNewBackupMission - Failing to post backup mission');
    yield* put(updateMissionForBackUpError('error'));
    yield* call(handleErrorCode, failure);
  }
}
