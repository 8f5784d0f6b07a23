import { call, put, select } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { startPendingUploads } from '@/features/attachments/sagas/startPendingUploads';
import { syncFlightLogs } from '@/features/flightLogs/actions';
import { doSyncDirtyInstantMissions } from '@/features/instantMission/sagas/doSyncDirtyInstantMissions';
import { doUploadPendingInFieldMaintenance } from '@/features/maintenance/sagas/doUploadPendingInFieldMaintenance';
import { isServerId } from '@/features/missions/rules/ids';
import { messagesToSendAgain } from '@/features/missions/rules/merge/messages';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { runOnce } from '@/store/sagas/runOnce';
import { untilUserLeaves } from '@/store/sagas/withLogoutRace';
import { doSyncDirtyDraftMissions } from '../drafts/doSyncDirtyDraftMissions';
import { syncCurrentMissionPendingDiscussions } from '../messages/syncCurrentMissionPendingDiscussions';
import { doSyncOfflineMissions } from '../offline/doSyncOfflineMissions';
import { doSyncDirtyMissions } from './doSyncDirtyMissions';

function* sendPendingMessages() {
  for (const { id, discussions } of yield* select(getMissionResultList))
    if (isServerId(id) && messagesToSendAgain(discussions).length > 0)
      yield* call(syncCurrentMissionPendingDiscussions, id);
}

/** Drafts and missions made on the device come first: the other steps need their server ids. */
const STEPS: (() => Generator)[] = [
  doSyncDirtyDraftMissions,
  doSyncOfflineMissions,
  doSyncDirtyMissions,
  sendPendingMessages,
  startPendingUploads,
  doUploadPendingInFieldMaintenance,
  doSyncDirtyInstantMissions,
];

function* syncAll() {
  for (const step of STEPS) {
    try {
      yield* call(step);
    } catch (failure) {
      yield* call(logMessage, failure, Severity.Warning);
    }
  }
  yield* put(syncFlightLogs());
}

function* syncUntilUserLeaves() {
  const { userLeft } = yield* untilUserLeaves(syncAll);
  return { hasUserLeft: Boolean(userLeft) };
}

function* leavesWork({ hasUserLeft }: { hasUserLeft: boolean }) {
  return !hasUserLeft && (yield* select(getHasPendingUploads));
}

/** Sends everything that waits on the device. Never throws. */
export function* startSyncAllMissions() {
  yield* runOnce('syncAllMissions', syncUntilUserLeaves, leavesWork);
}
