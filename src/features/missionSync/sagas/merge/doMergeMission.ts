import { call, put, select } from 'typed-redux-saga';
import { CustomErrorMessage, CustomErrorName } from '@/core/constants/errorNames';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { forceTakeoverMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { withBackupMark } from '@/features/missions/rules/merge/backupMark';
import { mergeServerMission } from '@/features/missions/rules/merge/mergeMissionResult';
import { isClosedToPosts, isPastDraft } from '@/features/missions/rules/status';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { getOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { registeringMissionPrimaryDevice } from '../deviceRoles/registeringMissionPrimaryDevice';
import { doPrepareServerMissionForLocallyDoneMission } from '../offline/doPrepareServerMissionForLocallyDoneMission';

/**
 * Returns the server's copy to merge. If it is still a draft although the crew has already flown the mission, it is
 * first made ready on the server.
 */
function* makeFlownDraftReady(serverCopy: DisplayableMission, listCopy: DisplayableMission) {
  const { id, status, organisationId } = serverCopy;
  const result = yield* select(getMissionResultById, id);
  if (!result || status !== MissionStatus.DRAFT || !isPastDraft(result.status)) return serverCopy;
  // If the office has changed the plan, it goes on with its planning, and the crew's work goes into a backup.
  if (withBackupMark(serverCopy, result, (yield* select(getDeviceUniqueId)) ?? '').forBackup) return serverCopy;
  if (!(yield* select(getOrgOfflineMissionPlanningReady, organisationId))) return serverCopy;
  yield* call(doPrepareServerMissionForLocallyDoneMission, listCopy, result);
  return (yield* select(getMissionById, id)) ?? serverCopy;
}

/** Sends a claim that waits. A copy marked for backup keeps its claim for the backup. */
function* renewClaim({ id, status }: DisplayableMission, { localPrimaryDeviceInfo: claim, forBackup }: MissionResult) {
  if (claim?.status !== 'REQUIRE_UPDATE' || forBackup || isClosedToPosts(status) || !isServerId(id)) return;
  const { deviceIdentifier, deviceName, role } = claim;
  const own = { deviceIdentifier, deviceName, role };
  const { isDenied } = yield* call(registeringMissionPrimaryDevice, id, own, claim);
  if (isDenied) yield* put(forceTakeoverMissionPrimaryDevice(id));
}

function* merge(serverCopy: DisplayableMission, listCopy: DisplayableMission | undefined, skipsDraftCheck: boolean) {
  const mission = listCopy ? yield* call(makeFlownDraftReady, serverCopy, listCopy) : serverCopy;
  const result = yield* select(getMissionResultById, serverCopy.id);
  if (!result) throw new AerowyndError(`There is no working copy of mission ${serverCopy.id}`);
  const merged = mergeServerMission(mission, result, (yield* select(getDeviceUniqueId)) ?? '');
  yield* put(updateMissionResult(merged));
  yield* call(renewClaim, serverCopy, merged);
  if (!skipsDraftCheck && serverCopy.status === MissionStatus.DRAFT && merged.status === MissionStatus.DRAFT)
    throw Object.assign(new AerowyndError(CustomErrorMessage.SYNC_MISSION_BY_ID), {
      name: CustomErrorName.PROCESS_DRAFT_MISSION,
    });
}

/**
 * Merges a server copy into the working copy. With `listCopy`, the list record from before the fetch, a draft that the
 * crew has already flown is made ready. Without `skipsDraftCheck` this fails if both copies are drafts.
 */
export function* doMergeMission(
  serverCopy?: DisplayableMission,
  listCopy?: DisplayableMission,
  skipsDraftCheck = false,
) {
  if (!serverCopy) return;
  try {
    yield* call(merge, serverCopy, listCopy, skipsDraftCheck);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doMergeMission');
    throw failure;
  }
}

/** Merges a server copy into the working copy, even if both are drafts. */
export function* mergeMissionOrDraft(serverCopy?: DisplayableMission) {
  yield* call(doMergeMission, serverCopy, undefined, true);
}
