import { call, put, select } from 'typed-redux-saga';
import { deleteDraftMission } from '@/api/missionPlanning';
import { cancelMission } from '@/api/missions';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { requestEnd } from '@/features/missionSync/sagas/drafts/doSaveDraftToServer';
import { inTurn } from '@/features/missionSync/sagas/inTurn';
import { takeServerCopy } from '@/features/missionSync/sagas/merge/takeServerCopy';
import { clearMissingMission } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { isSubmittedSince } from '@/features/missions/rules/merge/submission';
import { hasMissionEnded, isPastReadyToFly } from '@/features/missions/rules/status';
import { getMissionById, getSelectedOrg } from '@/features/missions/selectors/list';
import { getPresentId } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionId, MissionStatus } from '@/features/missions/types';
import { goBack } from '@/navigation/service/navigation';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { alerts } from '@/platform/alerts';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { clearUpCurrentPlanningDetails } from '../../actions/draft';
import {
  deleteAndNavigateBack,
  deleteDraftByMissionId,
  deleteDraftByUnsavedMissionId,
  type removeDraftMission,
  updateRemoveDraftStatus,
} from '../../actions/saving';
import { MISSION_CHANGED } from '../../rules/serverCopy';
import { getIsOpenPlan } from '../opening/openPlans';

type Ids = ReturnType<typeof deleteAndNavigateBack>['payload'];

const toDraftId = ({ missionId, unsavedMissionId }: Ids) =>
  isServerId(missionId) ? missionId : (unsavedMissionId ?? missionId ?? '');

function* doDeleteMission(missionId: number) {
  const { status } = yield* callPlatform((headers) => deleteDraftMission(missionId, headers));
  if (status !== 204) throw new AerowyndError(String(status));
}

function* doCancelMission(missionId: number) {
  yield* callPlatform((headers) => cancelMission(missionId, headers));
}

/**
 * Whether others have submitted, started or flown the mission since. The server would not refuse: it deletes a draft
 * that is being approved, and cancels a mission in the air.
 */
const isTakenUpElsewhere = (present: DisplayableMission, known: DisplayableMission, isDelete: boolean) =>
  isSubmittedSince(known, present) ||
  (isDelete
    ? ![known.status, MissionStatus.DELETED].includes(present.status)
    : isPastReadyToFly(present.status) && !hasMissionEnded(present.status));

/** Removes the draft. Returns false if it is no longer the draft that the user has seen. */
function* remove(draftId: MissionId, isDelete: boolean) {
  const listed = yield* select(getMissionById, draftId);
  const present = isServerId(draftId) ? yield* call(takeServerCopy, draftId) : undefined;
  if (present && isTakenUpElsewhere(present, listed ?? present, isDelete)) return false;
  // An earlier attempt may have deleted the draft although its reply was lost.
  if (present?.status !== MissionStatus.DELETED)
    yield* requestEnd(draftId, 'removal', function* () {
      if (isServerId(draftId)) yield* call(isDelete ? doDeleteMission : doCancelMission, draftId);
    });
  // The draft stays on the device until the user has read the alert. No sync may send it until then.
  yield* put(updateMissionDirty(draftId, false));
  return true;
}

export function* doRemoveDraftMission({ payload: { isDelete, ...ids } }: ReturnType<typeof removeDraftMission>) {
  yield* put(updateRemoveDraftStatus(true));
  try {
    const isRemoved = yield* inTurn(toDraftId(ids), (draftId) => remove(draftId, isDelete));
    if (!isRemoved) {
      alerts.show(...MISSION_CHANGED);
      return;
    }
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doRemoveDraftMission - Failing to remove a draft');
    alerts.show(
      isDelete ? 'Unable to Delete the Draft' : 'Unable to Cancel the Mission',
      "We're sorry, please try it again.",
    );
    yield* call(handleErrorCode, failure);
    return;
  } finally {
    yield* put(updateRemoveDraftStatus(false));
  }
  yield* call(() => alerts.show(isDelete ? 'Draft Deleted' : 'Mission Cancelled', ''));
  yield* put(deleteAndNavigateBack(ids.missionId, ids.unsavedMissionId));
}

export function* doDeleteAndNavigateBack({ payload }: ReturnType<typeof deleteAndNavigateBack>) {
  const id = yield* select(getPresentId, toDraftId(payload));
  // The user may have opened another plan or a mission in the meantime.
  if ((yield* select(getIsOpenPlan, id)) && (yield* select(getScreenIsInPlanning))) {
    const selected = yield* select(getSelectedOrg);
    yield* call(goBack);
    yield* put(clearUpCurrentPlanningDetails(typeof selected === 'number' ? selected : null));
    yield* put(selectMission(null));
    // If a refresh has found the draft missing while the alert was open, the app would ask about the next plan.
    yield* put(clearMissingMission());
  }
  yield* put(isServerId(id) ? deleteDraftByMissionId(id) : deleteDraftByUnsavedMissionId(id));
}
