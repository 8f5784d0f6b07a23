import { call, delay, put, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { startOfflineModeSyncingStatus, stopOfflineModeSyncingStatus } from '@/features/asyncState/actions';
import { updateGlobalRenderKey } from '@/features/device/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getIsDocumentationKnown } from '@/features/documentation/selectors';
import { doShowMission } from '@/features/missionDetails/sagas/doShowMission';
import { getRefusal } from '@/features/missionSync/rules/refusals';
import { doSaveDraftToServer } from '@/features/missionSync/sagas/drafts/doSaveDraftToServer';
import { uploadMissionPlanningAttachments } from '@/features/missionSync/sagas/drafts/uploadMissionPlanningAttachments';
import { inTurn } from '@/features/missionSync/sagas/inTurn';
import { takeServerCopy } from '@/features/missionSync/sagas/merge/takeServerCopy';
import { doPostNewOfflineMission } from '@/features/missionSync/sagas/offline/doPostNewOfflineMission';
import { changeStatusFilter, selectMission, showMissionDetails } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { getOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { doFetchMissionPlanningDetailsForSpecificOrg } from '@/features/organisations/sagas/sweep/doFetchMissionPlanningDetailsForSpecificOrg';
import { alerts } from '@/platform/alerts';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { createNewMissionSuccess, setFromCreateNewMission } from '../../actions/saving';
import { MISSION_CHANGED } from '../../rules/serverCopy';
import { getPlanRequiresApproval } from '../../selectors';
import { getIsOpenPlan, getStoredPlan } from '../opening/openPlans';
import { getIsPastPlanning, type Request, storeOpenPlan } from './openPlan';
import { getShownFlight, passesGateAgain } from './passesGateAgain';
import { startOnDevice } from './startOnDevice';
import { onlineMissionPlanningReady, startApprovalWithInternet } from './startOnServer';
import { returnToMissionList } from './submitApprovals';

/** The messages that say why the mission has not been started. */
const OBSTACLES = {
  offline: ['No Internet Connection', 'Please check the network connection.'],
  noWorkflow: ['The mission workflow is not available', 'Please choose other workflows.'],
  changed: MISSION_CHANGED,
} as const;

type Outcome = 'kept' | 'saved' | 'submitted' | 'started' | keyof typeof OBSTACLES;

/** Milliseconds to wait after a failure of the server before it is asked again. */
const RECOVERY_TIME = 500;

const isServerFailure = (failure: unknown) => {
  const status = Number(getRefusal(failure));
  return status >= 500 || status === 408;
};

function* completeLocally(draftId: MissionId): SagaGenerator<Outcome> {
  return (yield* call(startOnDevice, draftId)) ? 'started' : 'noWorkflow';
}

function* startOnServer(
  draftId: MissionId,
  requiresApproval: boolean,
  { isIncomplete = false }: Request,
): SagaGenerator<Outcome> {
  if (requiresApproval) return (yield* call(startApprovalWithInternet, draftId, isIncomplete)) ? 'submitted' : 'saved';
  return (yield* call(onlineMissionPlanningReady, draftId)) ? 'started' : 'saved';
}

type Seen = ReturnType<typeof getShownFlight>;

function* send(draftId: MissionId, request: Request, seen: Seen, hasWaited: boolean): SagaGenerator<Outcome> {
  const isOnline = yield* select(getNetworkConnected);
  const isToLook = hasWaited && isOnline && isServerId(draftId);
  if (isToLook) yield* call(takeServerCopy, draftId);
  if (yield* select(getIsPastPlanning, draftId)) return request.startMission ? 'started' : 'kept';
  // Others have submitted the draft while it waited for its turn. The user is told, and nothing is sent.
  if ((yield* select(getMissionResultById, draftId))?.submittedElsewhere) return 'kept';
  const isShown = isToLook && request.startMission && (yield* select(getIsOpenPlan, draftId));
  if (isShown && !(yield* call(passesGateAgain, seen))) return 'changed';
  const plan = (yield* select(getStoredPlan, draftId)).newMissionDetails;
  if (!request.startMission) {
    if (isOnline) yield* call(doSaveDraftToServer, draftId);
    return isOnline ? 'saved' : 'kept';
  }
  const requiresApproval = yield* select(getPlanRequiresApproval, plan);
  const isOfflineReady = yield* select(getOrgOfflineMissionPlanningReady, plan.organisationId);
  if (!isOnline) return isOfflineReady && !requiresApproval ? yield* call(completeLocally, draftId) : 'offline';
  try {
    return yield* call(startOnServer, draftId, requiresApproval, request);
  } catch (failure) {
    // If the draft has an id by now, the server has created the mission. Another attempt would make a second one.
    const hasId = isServerId(yield* select(getPresentId, draftId));
    if (hasId || !isOfflineReady || !isServerFailure(failure)) throw failure;
    return requiresApproval
      ? yield* call(startOnServer, draftId, true, request)
      : yield* call(completeLocally, draftId);
  }
}

/** Sends the mission as one planned offline, which the server may accept although it could not create the draft. */
function* postAtOnce(unsavedId: MissionId, orgId: number) {
  yield* call(doFetchMissionPlanningDetailsForSpecificOrg, orgId, false);
  yield* delay(RECOVERY_TIME);
  yield* put(startOfflineModeSyncingStatus());
  try {
    yield* call(doPostNewOfflineMission, unsavedId);
  } finally {
    yield* put(stopOfflineModeSyncingStatus());
  }
  yield* put(updateGlobalRenderKey());
}

/** Closes the plan, and opens the started mission in its place. */
function* openStartedMission(draftId: MissionId, orgId: number) {
  const isOnline = yield* select(getNetworkConnected);
  const wasOpen = yield* select(getIsOpenPlan, draftId);
  if (wasOpen) yield* put(createNewMissionSuccess(null, false));
  if (isOnline && !isServerId(draftId)) yield* call(postAtOnce, draftId, orgId);
  const id = yield* select(getPresentId, draftId);
  const documentation = isOnline && (yield* call(startFetchServerDocumentation, id, true));
  // If the documentation has not come, opening the mission fetches it.
  if (!documentation) yield* put(setFromCreateNewMission(false));
  if (!wasOpen) return;
  yield* put(changeStatusFilter('NON_DRAFT'));
  yield* put(selectMission(id));
  // Called rather than dispatched, so that the form stays covered until the mission is open or an error is shown.
  yield* call(doShowMission, showMissionDetails(id, orgId, true));
}

/** Sends the open plan after "Fly", "Submit" or the choice of a workflow. Without `startMission` it stays a draft. */
export function* sendOpenPlan(request: Request) {
  const seen = yield* select(getShownFlight);
  const storedId = yield* call(storeOpenPlan, request);
  const orgId = (yield* select(getStoredPlan, storedId)).newMissionDetails.organisationId ?? 0;
  const outcome = yield* inTurn(storedId, (draftId, hasWaited) => send(draftId, request, seen, hasWaited));
  if (outcome === 'kept') return;
  if (outcome === 'offline' || outcome === 'noWorkflow' || outcome === 'changed') {
    alerts.show(OBSTACLES[outcome][0], OBSTACLES[outcome][1]);
    return;
  }
  const id = yield* select(getPresentId, storedId);
  if (isServerId(id)) yield* spawn(withLogoutRace(uploadMissionPlanningAttachments), id);
  // If the start failed because of missing answers, the documentation has just been fetched.
  const isHeldBack = request.startMission && outcome === 'saved';
  if (outcome === 'started') yield* call(openStartedMission, id, orgId);
  else if (!(isHeldBack && (yield* select(getIsDocumentationKnown, id)))) yield* put(fetchServerDocumentation(id));
  if (outcome === 'submitted') yield* call(returnToMissionList);
}
