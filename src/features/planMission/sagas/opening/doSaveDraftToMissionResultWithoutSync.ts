import { call, delay, put, select } from 'typed-redux-saga';
import {
  startPlanMissionIsPreparingDraftData,
  stopMissionResultsIsCloningMission,
} from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { getRawMapStyle } from '@/features/map/actions';
import { clearClonedMissions, cloneMissionSucceed } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getClonedMissions, getMissionResultById } from '@/features/missions/selectors/results';
import { clearUpCurrentPlanningDetails, loadDraftData } from '../../actions/draft';

function* resetPlanningData() {
  const selected = yield* select(getSelectedOrg);
  const orgId = typeof selected === 'number' ? selected : null;
  yield* put(clearUpCurrentPlanningDetails(orgId));
  if (orgId && (yield* select(getNetworkConnected))) yield* put(getRawMapStyle(orgId));
}

/** Runs after a draft has been stored. Begins a new plan, or opens the clone that is being made. */
export function* doSaveDraftToMissionResultWithoutSync() {
  try {
    yield* delay(1);
    yield* call(resetPlanningData);
    const clone = (yield* select(getClonedMissions)).find(({ isCloningMission }) => isCloningMission);
    // Looks for the id only, because the clone's record still has the unsaved id of its source.
    const draft = clone && (yield* select(getMissionResultById, clone.id));
    if (!draft) return;
    yield* put(startPlanMissionIsPreparingDraftData());
    yield* put(selectMission(draft.id));
    yield* put(loadDraftData(draft));
    yield* put(cloneMissionSucceed(draft.id));
  } finally {
    yield* put(stopMissionResultsIsCloningMission());
    yield* put(clearClonedMissions());
  }
}
