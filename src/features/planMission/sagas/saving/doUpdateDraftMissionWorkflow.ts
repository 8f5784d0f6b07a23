import { call, put, select, spawn } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getPresubmitResponses } from '@/features/missionSync/sagas/drafts/answers';
import { mergeMissionOrDraft } from '@/features/missionSync/sagas/merge/doMergeMission';
import { fetchMissionById } from '@/features/missionSync/sagas/merge/fetchMissionById';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { findPilotInCommand } from '@/features/missions/rules/lookups';
import { asReplaceable, isBeingReviewed, isClosedToEdits } from '@/features/missions/rules/merge/submission';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { toNotamIds } from '@/features/notams/rules/toNotamIds';
import { updateOfflineMissionResult } from '@/features/offlineMode/actions';
import { backTo } from '@/navigation/service/navigation';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { alerts } from '@/platform/alerts';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { clearUpCurrentPlanningDetails, forceUpdateCrew, resetCurrentPlanningMissionId } from '../../actions/draft';
import {
  newMissionDraft,
  updateDraftMissionFlyingStatus,
  type updateDraftMissionWorkflow,
  updateDraftMissionWorkflowStatus,
  updatePlanningMission,
} from '../../actions/saving';
import { createBlankDraftResult } from '../../rules/fields/workflow';
import { PRE_SUBMIT, toAuthorityKeys } from '../../rules/presubmit';
import { getModalMessage, isMissionDraft, isRpicChanged, MISSION_CHANGED } from '../../rules/serverCopy';
import { getCurrentDraftId, getNewMissionDetails } from '../../selectors';
import { getCrewOfClone } from '../opening/doCloneMission';
import { getIsOpenPlan } from '../opening/openPlans';
import { holdOpenEdits, storeOpenPlan } from './openPlan';
import { getShownFlight, passesGateAgain } from './passesGateAgain';

type Conflict = [title: string, reason: string];

const findConflict = (serverCopy: DisplayableMission, known = serverCopy, userId = 0): Conflict | undefined => {
  if (!isMissionDraft(serverCopy.status)) return ['Mission Status Changed', `${getModalMessage(serverCopy.status)}.`];
  // If the draft never had a pilot in command, the user becomes that pilot, which is no conflict.
  const hadPilot = [serverCopy, known].some(({ missionCrewDetails }) => findPilotInCommand(missionCrewDetails));
  if (hadPilot && isRpicChanged(userId, serverCopy))
    return ['Mission RPIC Changed', 'You are no longer the Remote Pilot In Command of this mission'];
  return undefined;
};

/** Turns the open plan into a new mission, and takes its answers along. */
function* goOnAsNewMission({ id, notams, approvals }: DisplayableMission) {
  const answers = toAuthorityKeys(yield* select(getPresubmitResponses, id), approvals);
  yield* put(resetCurrentPlanningMissionId(notams && toNotamIds(notams)));
  const plan = yield* select(getNewMissionDetails);
  yield* put(forceUpdateCrew(yield* select(getCrewOfClone, plan)));
  if (!plan.unsavedMissionId || answers.length === 0) return;
  const formResponses = { [PRE_SUBMIT]: answers.map((answer) => ({ ...answer, needsSync: true })) };
  yield* put(
    updateOfflineMissionResult({ ...createBlankDraftResult(plan.unsavedMissionId), dirty: true, formResponses }),
  );
}

function* askAboutConflict([title, reason]: Conflict, mission: DisplayableMission) {
  const message = `${reason}\nDo you wish to Start Over or Continue Planning as a new mission`;
  const answer = yield* call(() => alerts.show(title, message, [{ text: 'Start Over' }, { text: 'Clone' }]));
  const isDecided = answer === 'Start Over' || answer === 'Clone';
  if (!isDecided || !(yield* select(getIsOpenPlan, mission.id))) return;
  if (answer === 'Clone') yield* call(goOnAsNewMission, mission);
  const held = yield* select(getMissionResultById, mission.id);
  if (held) yield* put(updateMissionResult(asReplaceable(held)));
  if (answer === 'Clone') return;
  yield* put(clearUpCurrentPlanningDetails(mission.organisationId ?? null));
  yield* put(selectMission(null));
  // Opens a new form: the present one has done its first steps, such as the defaults, for the old plan.
  if (yield* select(getScreenIsInPlanning)) backTo('planMission', { startedAt: Date.now() });
}

/** Checks a saved draft before it is sent, because another device may have taken it over. */
export function* doUpdateDraftMissionWorkflow({ payload }: ReturnType<typeof updateDraftMissionWorkflow>) {
  const { startMission, workflowVersionId } = payload;
  const seen = yield* select(getShownFlight);
  yield* put(startMission ? updateDraftMissionFlyingStatus(true) : updateDraftMissionWorkflowStatus(true));
  const missionId = payload.missionId ?? (yield* select(getCurrentDraftId));
  const known = yield* select(getMissionById, missionId);
  const isFetched = isServerId(missionId) && (yield* select(getNetworkConnected));
  const serverCopy = isFetched ? yield* call(fetchMissionById, missionId) : known;
  if (!serverCopy?.status) throw new AerowyndError('Mission not fetched');

  const held = yield* select(getMissionResultById, missionId);
  const isOwnStart = held?.requestedEnd === 'start' && serverCopy.status === MissionStatus.READY_TO_FLY;
  // Store the open plan first: the merge would overwrite what the crew has edited since.
  if (isOwnStart && (yield* select(getIsOpenPlan, missionId))) yield* call(storeOpenPlan, payload);
  const conflict = isOwnStart ? undefined : findConflict(serverCopy, known, (yield* select(getAuthUser))?.id);
  if (!conflict && isFetched) yield* call(mergeMissionOrDraft, serverCopy);
  const isClosed = isClosedToEdits(serverCopy, known);
  if (!conflict && !isClosed && (!startMission || !isFetched || (yield* call(passesGateAgain, seen)))) {
    yield* put(updatePlanningMission(serverCopy.id, startMission, workflowVersionId));
    return;
  }
  yield* put(newMissionDraft());
  if (conflict) {
    yield* spawn(withLogoutRace(askAboutConflict), conflict, serverCopy);
    return;
  }
  const isHeld =
    isBeingReviewed(serverCopy) && (yield* select(getIsOpenPlan, missionId)) && (yield* call(holdOpenEdits));
  if (!isHeld) alerts.show(...MISSION_CHANGED);
}
