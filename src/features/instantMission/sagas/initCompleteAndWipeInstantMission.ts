import { call, put, select } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { startInstantMissionLoading, stopInstantMissionLoading } from '@/features/asyncState/actions';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { wipeMissionNotifications } from '@/features/notifications/sagas/wipeMissionNotifications';
import {
  initiateFetchNoticeInstantMission,
  initiateFetchRegisterStatusesInstantMission,
  resetInstantMission,
  updateInstantMissionDetailsError,
} from '../actions';

/** Clears the running instant mission, so that the next one can be prepared. Its working copy stays. */
export function* wipeInstantMission(missionId: MissionId) {
  yield* put(resetInstantMission(missionId));
  yield* call(wipeMissionNotifications, missionId);
  if (yield* select(selectedOrgHasFeature(FeatureFlag.LOTAMS))) yield* put(initiateFetchNoticeInstantMission());
}

/** Closes the running instant mission after it has ended on the server or the crew has given it up. */
export function* initCompleteAndWipeInstantMission(missionId: MissionId, isChosen = false) {
  yield* put(startInstantMissionLoading());
  try {
    if ((yield* select(getInstantMissionResult))?.id !== missionId) return;
    yield* call(wipeInstantMission, missionId);
    const message = isChosen ? null : 'Mission has been closed. You may start again.';
    yield* put(updateInstantMissionDetailsError(message));
  } finally {
    yield* put(stopInstantMissionLoading());
    yield* put(initiateFetchRegisterStatusesInstantMission());
  }
}
