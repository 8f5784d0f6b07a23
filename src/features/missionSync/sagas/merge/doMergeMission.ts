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

/** Gives the server's copy to merge, made ready where the crew has flown what the server still takes for a draft. */
function* makeFlownDraftReady(serverCopy: DisplayableMission, listCopy: DisplayableMission) {
  const { id, status, organisationId } = serverCopy;
  const result = yield* select(getMissionResultById, id);
  if (!result || status !== MissionStatus.DRAFT || !isPastDraft(result.status)) return serverCopy;
  // The office goes on planning what it has changed. The crew's work goes into a backup.
  if (withBackupMark(serverCopy, result, (yield* select(getDeviceUniqueId)) ?? '').forBackup) return serverCopy;
  if (!(yield* select(getOrgOfflineMissionPlanningReady, organisationId))) return serverCopy;
  yield* call(doPrepareServerMissionForLocallyDoneMission, listCopy, result);
  return (yield* select(getMissionById, id)) ?? serverCopy;
}

/** A copy marked for backup takes its claim along. */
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
 * Merges a server copy into the working copy. `listCopy` is the list's record from before the copy arrived: with its plan a
 * draft that the crew has flown is made ready. A draft on both sides is not for the sync of missions and fails.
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
