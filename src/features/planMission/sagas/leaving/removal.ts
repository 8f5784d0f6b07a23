import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { deleteDraftMission } from '@/api/missionPlanning';
import { cancelMission } from '@/api/missions';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { requestEnd } from '@/features/missionSync/sagas/drafts/doSaveDraftToServer';
import { inTurn } from '@/features/missionSync/sagas/inTurn';
import { selectMission } from '@/features/missions/actions/list';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getPresentId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { goBack } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { clearUpCurrentPlanningDetails } from '../../actions/draft';
import {
  deleteAndNavigateBack,
  deleteDraftByMissionId,
  deleteDraftByUnsavedMissionId,
  type removeDraftMission,
  updateRemoveDraftStatus,
} from '../../actions/saving';

type Ids = ReturnType<typeof deleteAndNavigateBack>['payload'];

const toDraftId = ({ missionId, unsavedMissionId }: Ids) =>
  isServerId(missionId) ? missionId : (unsavedMissionId ?? missionId ?? '');

function* doDeleteMission(missionId: number) {
  const headers = yield* call(getRequestHeaders);
  const { status } = yield* callServer(() => deleteDraftMission(missionId, headers));
  if (status !== 204) throw new AerowyndError(String(status));
}

function* doCancelMission(missionId: number) {
  const headers = yield* call(getRequestHeaders);
  yield* callServer(() => cancelMission(missionId, headers));
}

function* remove(draftId: MissionId, isDelete: boolean) {
  yield* requestEnd(draftId, 'removal', function* () {
    if (isServerId(draftId)) yield* call(isDelete ? doDeleteMission : doCancelMission, draftId);
  });
  // It stays on the device until the user has read the alert, and no sync may send it meanwhile.
  yield* put(updateMissionDirty(draftId, false));
}

export function* doRemoveDraftMission({ payload: { isDelete, ...ids } }: ReturnType<typeof removeDraftMission>) {
  yield* put(updateRemoveDraftStatus(true));
  try {
    yield* inTurn(toDraftId(ids), (draftId) => remove(draftId, isDelete));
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
  const selected = yield* select(getSelectedOrg);
  yield* call(goBack);
  yield* put(clearUpCurrentPlanningDetails(typeof selected === 'number' ? selected : null));
  yield* put(selectMission(null));
  yield* put(isServerId(id) ? deleteDraftByMissionId(id) : deleteDraftByUnsavedMissionId(id));
}
