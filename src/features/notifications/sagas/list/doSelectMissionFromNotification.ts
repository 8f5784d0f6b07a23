import { compact, difference, isEqual } from 'es-toolkit';
import { call, delay, put, select, take } from 'typed-redux-saga';
import { CustomErrorName } from '@/core/constants/errorNames';
import { SUPPORTED_MISSION_FEATURE_LEVEL } from '@/core/constants/missions';
import { startNotficationUserNotificationsLoading } from '@/features/asyncState/actions';
import { getInstantMissionLoading } from '@/features/asyncState/selectors';
import { tell } from '@/features/attachments/sagas/tell';
import { getNetworkConnected } from '@/features/device/selectors';
import { whyStaysClosed } from '@/features/home/rules/obstacles';
import { fetchMissionById } from '@/features/missionSync/sagas/merge/fetchMissionById';
import { exchangeMission } from '@/features/missionSync/sagas/runs/startSyncMissionById';
import { selectMission, showMissionDetails } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById, getSelectedOrg } from '@/features/missions/selectors/list';
import {
  getInstantMissionResult,
  getMissionResultById,
  getMissionResultList,
  getResultsInTheAir,
} from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { getCurrentRoute } from '@/navigation/service/navigation';
import type { RootState } from '@/store/rootState';
import type { selectMissionFromNotification } from '../../actions';

/** Milliseconds for which the panel still shows "Loading..." while the mission's screen opens. */
const OPENING_TIME = 2000;

/** Messages for missions that are not opened, as their screen would offer to fly them. */
const WITHOUT_DETAILS: Partial<Record<MissionStatus, string>> = {
  [MissionStatus.DRAFT]: 'This mission is still a draft. Please open it from the list of drafts.',
  [MissionStatus.FINALISED]: 'This mission has been finalised.',
  [MissionStatus.DELETED]: 'This mission has been deleted.',
};

function* bringUpToDate(missionId: number) {
  const isHeld = Boolean(yield* select(getMissionResultById, missionId));
  try {
    yield* call(isHeld ? exchangeMission : fetchMissionById, missionId);
  } catch (failure) {
    if (!(failure instanceof Error && failure.name === CustomErrorName.PROCESS_DRAFT_MISSION)) throw failure;
  }
}

/** The same rules apply in the mission list. */
function* findReasonNotToOpen(mission: DisplayableMission) {
  const { status } = (yield* select(getMissionResultById, mission.id)) ?? mission;
  const isUnsupported = mission.featureLevel > SUPPORTED_MISSION_FEATURE_LEVEL;
  return WITHOUT_DETAILS[status] ?? whyStaysClosed({ status, isUnsupported }, yield* select(getMissionResultList));
}

const getWhereUserIs = (state: RootState) => [
  getCurrentRoute()?.name,
  getCurrentMissionId(state),
  getSelectedOrg(state),
];
const getRunningIds = (state: RootState) =>
  compact([getInstantMissionResult(state), ...getResultsInTheAir(state)]).map(({ id }) => id);

export function* doSelectMissionFromNotification({
  payload: { missionId },
}: ReturnType<typeof selectMissionFromNotification>) {
  if (!isServerId(missionId) || !(yield* select(getNetworkConnected))) return;
  yield* put(startNotficationUserNotificationsLoading());
  const pressedAt = yield* select(getWhereUserIs);
  const runningBefore = yield* select(getRunningIds);
  yield* bringUpToDate(missionId);
  while (yield* select(getInstantMissionLoading)) yield* take('*'); // an instant mission may be starting
  const mission = yield* select(getMissionById, missionId);
  // Stop if the user has gone to another screen or started another mission in the meantime.
  const hasBegun = difference(yield* select(getRunningIds), runningBefore).length > 0;
  if (!mission?.organisationId || hasBegun || !isEqual(pressedAt, yield* select(getWhereUserIs))) return;
  const reason = yield* findReasonNotToOpen(mission);
  if (reason) return yield* tell(reason);
  yield* put(selectMission(missionId));
  yield* put(showMissionDetails(missionId, mission.organisationId, true));
  yield* delay(OPENING_TIME);
}
