import { compact } from 'es-toolkit';
import { call, delay, put, select, spawn } from 'typed-redux-saga';
import { getSaveErrorMessage, SAVE_ERROR_MESSAGES } from '@/core/errors';
import { logException } from '@/core/logging';
import * as flags from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { clearClonedMissions } from '@/features/missions/actions/copies';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getPresentId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { recalculateWorkflow } from '@/features/planMission/actions/draft';
import type { saveDraftToMissionResult } from '@/features/planMission/actions/saving';
import { getIsOpenPlan } from '@/features/planMission/sagas/opening/openPlans';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { inTurn } from '../inTurn';
import type { ServerMission } from './doSaveDraftToServer';
import { saveUnsentDraft } from './saveUnsentDraft';
import { settleCutOffDraft } from './settleCutOffDraft';
import { uploadMissionPlanningAttachments } from './uploadMissionPlanningAttachments';

type Save = ReturnType<typeof saveDraftToMissionResult>['payload'];

/** Milliseconds in which the form takes over the draft's new id. */
const SETTLING_TIME = 250;

/** Returns the server's copy if all of the draft has arrived. */
function* send(
  draftId: MissionId,
  { noLoading, shouldStayInMissionPlanning: stays, isSavingMission, onSaveError }: Save,
) {
  if (!noLoading) yield* put(flags.startMissionResultsIsDraftSyncing());
  if (stays && isSavingMission) yield* put(flags.startMissionResultsIsSavingMissionInPlanning());
  else if (stays) yield* put(flags.startMissionResultsIsDraftSyncingInMissionPlanning());
  try {
    const saved = yield* inTurn(draftId, saveUnsentDraft);
    if (!saved) {
      if (!stays) yield* spawn(withLogoutRace(settleCutOffDraft), draftId);
      if (isServerId(draftId)) yield* call(uploadMissionPlanningAttachments, draftId);
      return undefined;
    }
    const { mission, answersFailure } = saved;
    if (noLoading) yield* call(startFetchServerDocumentation, mission.id, true);
    else yield* put(fetchServerDocumentation(mission.id));
    yield* call(uploadMissionPlanningAttachments, mission.id);
    if (answersFailure) throw answersFailure;
    return mission;
  } catch (failure) {
    const step = isServerId(draftId) ? 'doUpdateDraftMissionOnSync ' : 'doPostDraftMissionOnSync [doSaveDraftToServer]';
    yield* call(logException, failure, `SAGA:${step}- Failing to draft mission`);
    onSaveError?.(getSaveErrorMessage(failure));
    yield* call(handleErrorCode, failure);
    return undefined;
  } finally {
    yield* put(clearClonedMissions([draftId]));
    yield* put(flags.stopMissionResultsIsDraftSyncing());
    if (stays) {
      yield* put(flags.stopMissionResultsIsDraftSyncingInMissionPlanning());
      yield* put(flags.stopMissionResultsIsSavingMissionInPlanning());
    }
  }
}

function* goOnPlanning({ id }: ServerMission, { navigateFn }: Save) {
  yield* delay(SETTLING_TIME);
  if (!(yield* select(getIsOpenPlan, id))) return;
  const { missionWorkflowVersionId, craftIds } = yield* select(getNewMissionDetails);
  if (missionWorkflowVersionId && compact(craftIds).length > 0)
    yield* put(recalculateWorkflow(missionWorkflowVersionId));
  navigateFn?.(id);
}

function* doPostDraftMissionOnSync(unsavedId: MissionId, save: Save) {
  if (!(yield* select(getNetworkConnected))) {
    save.onSaveError?.(SAVE_ERROR_MESSAGES.network('mission'));
    return;
  }
  const isPosted = isServerId(yield* select(getPresentId, unsavedId));
  if (!isPosted && !save.shouldStayInMissionPlanning && !(yield* select(getIsAutoSync))) return;
  const mission = yield* call(send, unsavedId, save);
  if (mission && save.shouldStayInMissionPlanning) yield* call(goOnPlanning, mission, save);
}

/** The user goes on even if the update fails, because the server already has a copy of the draft. */
function* doUpdateDraftMissionOnSync(missionId: number, save: Save) {
  if (yield* select(getNetworkConnected)) yield* call(send, missionId, save);
  if (save.shouldStayInMissionPlanning && (yield* select(getIsOpenPlan, missionId))) save.navigateFn?.();
}

/** Sends a draft that has just been stored. In manual mode, only a new draft waits. */
export function* doSyncDraftMission({ payload }: ReturnType<typeof saveDraftToMissionResult>) {
  const draftId = toPlanId(payload.newMissionDetails);
  if (isServerId(draftId)) yield* call(doUpdateDraftMissionOnSync, draftId, payload);
  else if (draftId) yield* call(doPostDraftMissionOnSync, draftId, payload);
}
