import { all, call, put, select, spawn, take } from 'typed-redux-saga';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import {
  isInstantLaunchSyncDone,
  isLaunchSyncDone,
  markInstantLaunchSyncDone,
  markLaunchSyncDone,
} from '@/features/missionSync/rules/launchSync';
import {
  deleteMissionByMissionId,
  refreshMissionList,
  updatePullRefreshStatus,
} from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { isListRefreshEnd } from '@/features/missions/rules/listRefresh';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { canSyncOrgAutomatically } from '@/features/organisations/sagas/current/canSyncOrgAutomatically';
import { doSyncCurrentOrg } from '@/features/organisations/sagas/current/doSyncCurrentOrg';
import { doRefreshOrganisations } from '@/features/organisations/sagas/list/doRefreshOrganisations';
import { syncCurrentOrg } from '@/features/planMission/actions/organisation';
import { getPlanningOrgId } from '@/features/planMission/selectors';
import { userWorker } from '@/store/sagas/userWorker';
import {
  initiateFetchRegisterStatusesInstantMission,
  refreshInstantMissionAirspaceCheck,
  resetInstantMission,
} from '../../actions';
import { doHydrateInstantMission, takeUpFlownMission } from './doHydrateInstantMission';

/**
 * Deletes a mission that was started offline if the app ended before its list record was written. It can be neither
 * flown nor sent, so the pilot has to start again. A mission with filled-in forms is kept.
 */
function* dropHalfWrittenStart() {
  const running = yield* select(getInstantMissionResult);
  if (!running || isServerId(running.id) || (yield* select(getMissionById, running.id))) return;
  const hasAnswers = Object.values(running.formResponses).some((answers) => answers?.length);
  if (running.status === MissionStatus.ON_SITE && !hasAnswers) yield* put(deleteMissionByMissionId(running.id));
}

/** Clears the running mission if the user is not in its crew. Its working copy stays. */
function* doCleanInstantMission() {
  const user = yield* select(getAuthUser);
  const running = yield* select(getInstantMissionResult);
  if (!user || !running) return;
  const crew =
    running.draftDetails?.missionCrew?.map(({ personId }) => personId) ??
    (yield* select(getMissionById, running.id))?.missionCrewDetails?.map(({ person }) => person?.id);
  if (crew?.includes(user.id)) return;
  yield* put(resetInstantMission());
  yield* put(initiateFetchRegisterStatusesInstantMission());
}

function* refreshAll(isManual: boolean) {
  yield* all([take(isListRefreshEnd), put(updatePullRefreshStatus(true, isManual))]);
}

function* syncAtLaunch() {
  if (!(yield* call(canSyncOrgAutomatically))) return;
  if (isLaunchSyncDone() || isInstantLaunchSyncDone()) {
    yield* put(refreshMissionList(true));
    return;
  }
  if (yield* select(getNetworkConnected)) {
    markInstantLaunchSyncDone();
    markLaunchSyncDone();
  }
  yield* call(doSyncCurrentOrg, syncCurrentOrg(yield* select(getPlanningOrgId), 'launchInPlanning'));
  yield* spawn(userWorker({ doRefreshOrganisations }));
}

/** Looks on the device for a mission under way before it asks the server: meanwhile the pilot could start another. */
export function* doInitInstantMissionScreen() {
  yield* call(dropHalfWrittenStart);
  yield* call(doCleanInstantMission);
  yield* call(takeUpFlownMission);
  if (planningSyncFlags.scopeSyncToPlanning) yield* call(syncAtLaunch);
  else yield* call(refreshAll, false);
  yield* call(doHydrateInstantMission);
}

export function* doRefreshInstantMission() {
  yield* all([call(refreshAll, true), put(refreshInstantMissionAirspaceCheck())]);
  yield* call(doHydrateInstantMission, true);
}
