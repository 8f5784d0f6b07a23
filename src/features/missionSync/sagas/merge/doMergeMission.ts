import { call, put, select } from 'typed-redux-saga';
import { CustomErrorMessage, CustomErrorName } from '@/core/constants/errorNames';
import { BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED } from '@/core/constants/missions';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { updateMissionResult, updateMissionResultForBackup } from '@/features/missions/actions/copies';
import { forceTakeoverMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionHasBeenChanged } from '@/features/missions/rules/merge/changes';
import { mergeServerMission } from '@/features/missions/rules/merge/mergeMissionResult';
import { isUnsent } from '@/features/missions/rules/merge/unsent';
import { isClosedToPosts, isPastDraft, isPastReadyToFly } from '@/features/missions/rules/status';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { getOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { registeringMissionPrimaryDevice } from '../deviceRoles/registeringMissionPrimaryDevice';
import { doPrepareServerMissionForLocallyDoneMission } from '../offline/doPrepareServerMissionForLocallyDoneMission';

/** Gives the server's copy to merge, made ready where the crew has flown what the server still takes for a draft. */
function* compare(serverCopy: DisplayableMission, listCopy: DisplayableMission) {
  const { id, status } = serverCopy;
  const result = yield* select(getMissionResultById, id);
  if (!result || !isServerId(id)) return serverCopy;
  const hasWork = isPastReadyToFly(result.status) || (isPastDraft(result.status) && isUnsent(result));
  const isChanged = hasWork && getMissionHasBeenChanged(serverCopy, listCopy);
  if (isChanged) yield* put(updateMissionResultForBackup(id, true, BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED));
  // The office goes on planning what it has changed. The crew's work goes into a backup.
  if (isChanged || result.forBackup) return serverCopy;
  const isFlownDraft = status === MissionStatus.DRAFT && isPastDraft(result.status);
  if (!isFlownDraft || !(yield* select(getOrgOfflineMissionPlanningReady, serverCopy.organisationId)))
    return serverCopy;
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
  const mission = listCopy ? yield* call(compare, serverCopy, listCopy) : serverCopy;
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
 * Merges a server copy into the working copy. `listCopy` is the list's record from before the copy arrived: with it the
 * office's changes show. A draft on both sides is not for the sync of missions and fails.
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
