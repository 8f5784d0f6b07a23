import { intersection } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { updateMissionPlanningLocation } from '@/api/missionPlanning';
import { CustomErrorMessage } from '@/core/constants/errorNames';
import { AerowyndError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { flightAreaLocationFeatures } from '@/features/map/rules/locationFeatures';
import { tellOfSubmission } from '@/features/missionSync/sagas/deviceRoles/tellOfOtherDevices';
import { doUploadPresubmitFormResponses, rekeyPresubmitResponses } from '@/features/missionSync/sagas/drafts/answers';
import { storeServerCopy } from '@/features/missionSync/sagas/drafts/doSaveDraftToServer';
import { getIsToBeSent } from '@/features/missionSync/sagas/drafts/saveUnsentDraft';
import { inTurn } from '@/features/missionSync/sagas/inTurn';
import { mergeMissionOrDraft } from '@/features/missionSync/sagas/merge/doMergeMission';
import { takeServerCopy } from '@/features/missionSync/sagas/merge/takeServerCopy';
import { doFetchSpecificMissions } from '@/features/missionSync/sagas/refresh/doFetchSpecificMissions';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { updateSingleMission } from '@/features/missions/actions/list';
import type { completePlanningDocumentation } from '@/features/missions/actions/run';
import { isServerId } from '@/features/missions/rules/ids';
import { isBeingReviewed, isClosedToEdits } from '@/features/missions/rules/merge/submission';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionId } from '@/features/missions/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import type { updateMissionLocation } from '../../actions/draft';
import { type refreshMissionInMissionPlanning, updateSyncingInMissionPlanning } from '../../actions/saving';
import { PRE_SUBMIT } from '../../rules/presubmit';
import { isMissionDraft } from '../../rules/serverCopy';
import { getUnsentPlanFields, replaceFields } from '../../rules/storedPlan';
import { getCurrentDraftLockStatus, getNewMissionLocation } from '../../selectors';
import type { NewMissionLocation, PlanField } from '../../types';
import { updateOpenPlanFromCopy, updateOpenPlanFromReply } from '../opening/openPlans';

// These sagas keep a saved draft and the server's copy alike between two saves.

/** Runs `work` in the mission's turn while the form shows that it syncs. Needs a connection and a server id. */
function* whileSyncing(missionId: MissionId | null | undefined, work: (id: number) => Generator) {
  const id = yield* select(getPresentId, missionId ?? '');
  if (!isServerId(id) || !(yield* select(getNetworkConnected))) return;
  yield* put(updateSyncingInMissionPlanning(true));
  try {
    yield* inTurn(id, () => call(work, id));
  } finally {
    yield* put(updateSyncingInMissionPlanning(false));
  }
}

/** Replaces an earlier flight area that could not be sent, or the next sync would send it over the new one. */
function* replaceUnsentArea(missionId: number, draftLocation: NewMissionLocation) {
  const held = yield* select(getMissionResultById, missionId);
  const unsent = held ? intersection<PlanField>(getUnsentPlanFields(held), ['location', 'radius']) : [];
  if (held && unsent.length > 0)
    yield* put(updateMissionResult({ ...held, ...replaceFields(held, { draftLocation }, unsent) }));
}

/** Sends only the flight areas, if the mission is still being planned, so the location stays `dirty` for the next save. */
export function* doUpdateMissionPlanningLocation({ payload }: ReturnType<typeof updateMissionLocation>) {
  if (!payload.shouldSaveToServer || (yield* select(getCurrentDraftLockStatus))) return;
  const planned = yield* select(getNewMissionLocation);
  yield* call(whileSyncing, payload.missionId, function* (id: number) {
    const listed = yield* select(getMissionById, id);
    const present = yield* call(takeServerCopy, id);
    if (!isMissionDraft(present.status)) return;
    if (isClosedToEdits(present, listed))
      return yield* call(tellOfSubmission, present.name ?? 'A mission', isBeingReviewed(present));
    const location = {
      name: planned.name ?? present.name,
      features: flightAreaLocationFeatures(payload.featureCollection),
      derivedFromId: planned.derivedFromId ?? present.locationId ?? undefined,
    };
    const mission = yield* callPlatform((headers) => updateMissionPlanningLocation(id, location, headers));
    yield* call(replaceUnsentArea, id, planned);
    yield* call(storeServerCopy, mission);
    yield* call(updateOpenPlanFromReply, mission, { missionDate: listed?.missionDate });
    // Updates the plan that edits are compared with: going back to the previous area now counts as an edit.
    yield* call(updateOpenPlanFromCopy);
  });
}

function* refresh(id: number) {
  const listed = yield* select(getMissionById, id);
  const { success, timeout } = yield* call(doFetchSpecificMissions, yield* call(getRequestHeaders), {
    missionId: [id],
  });
  if (timeout) throw new AerowyndError('Timeout');
  const mission = success?.find((found) => found.id === id);
  if (!mission) return;
  yield* put(updateSingleMission(mission));
  yield* call(updateOpenPlanFromReply, mission, { missionDate: listed?.missionDate });
  yield* call(mergeMissionOrDraft, mission);
  yield* call(rekeyPresubmitResponses, id, mission.approvals ?? []);
}

export function* doRefreshMissionInMissionPlanning({ payload }: ReturnType<typeof refreshMissionInMissionPlanning>) {
  yield* call(whileSyncing, payload.missionId ?? (yield* select(getCurrentMissionId)), refresh);
}

/** Sends the answers of a saved planning form. The draft stays `dirty`, so that the next sync repeats failures. */
export function* doUpdateNewMissionDocumentation({ payload }: ReturnType<typeof completePlanningDocumentation>) {
  const { step, requiredDone } = payload;
  if (step !== PRE_SUBMIT) {
    const error = Object.assign(new AerowyndError(CustomErrorMessage.UPDATE_MISSION_PLAN_DOCUMENTATION), {
      name: step,
    });
    yield* call(logMessage, error, Severity.Error);
  }
  const id = yield* select(getPresentId, payload.missionId);
  if (!requiredDone || !isServerId(id) || !(yield* select(getNetworkConnected))) return;
  yield* inTurn(id, function* () {
    const { approvals } = yield* call(takeServerCopy, id);
    if (yield* select(getIsToBeSent, id)) yield* call(doUploadPresubmitFormResponses, id, approvals);
  });
}
