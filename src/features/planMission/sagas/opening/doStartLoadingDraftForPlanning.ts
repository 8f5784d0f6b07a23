import { delay, put, select } from 'typed-redux-saga';
import { startPlanMissionIsPreparingDraftData } from '@/features/asyncState/actions';
import { getMissionResultList } from '@/features/missions/selectors/results';
import {
  loadDraftData,
  type startLoadingDraftForPlanning,
  updateLoadingDraftForPlanningStatus,
} from '../../actions/draft';
import { getShownDraft } from './openPlans';

/** Milliseconds before the draft is loaded, so that the list can show the tap first. */
const TAP_DELAY = 100;

export function* doStartLoadingDraftForPlanning({
  payload: { missionId, unsavedMissionId },
}: ReturnType<typeof startLoadingDraftForPlanning>) {
  yield* delay(TAP_DELAY);
  const draft = (yield* select(getMissionResultList)).find(
    (result) =>
      (result.id && result.id === missionId) ||
      (result.unsavedMissionId && result.unsavedMissionId === unsavedMissionId),
  );
  if (!draft) {
    yield* put(updateLoadingDraftForPlanningStatus(false));
    return;
  }
  yield* put(startPlanMissionIsPreparingDraftData());
  yield* put(loadDraftData(yield* select(getShownDraft, draft)));
}
