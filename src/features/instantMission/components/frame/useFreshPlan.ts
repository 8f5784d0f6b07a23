import { useEffect } from 'react';
import { useSelector, useStore } from 'react-redux';
import { getPlanMissionIsPreparingDraftData } from '@/features/asyncState/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getPlanningMissionId } from '@/features/notices/selectors';
import { clearUpCurrentPlanningDetails } from '@/features/planMission/actions/draft';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';
import { getIsRunning } from '../selectors';

/** Whether a saved draft is still loaded after its screen has closed. One that is being opened does not count. */
const getIsDraftLeftOpen = (state: RootState) => {
  const id = getPlanningMissionId(state);
  const isSaved = isServerId(id) || Boolean(getMissionResultById(state, id)?.draftDetails);
  return isSaved && !getPlanMissionIsPreparingDraftData(state) && !getScreenIsInPlanning(state);
};

/**
 * Clears a saved draft that is still loaded: the next mission would take its acknowledgements and, offline, its crew.
 */
export const useFreshPlan = (isFocused: boolean) => {
  const store = useStore<RootState>();
  const isRunning = useSelector(getIsRunning);
  useEffect(() => {
    if (!isFocused || isRunning) return;
    const state = store.getState();
    const orgId = getSelectedOrg(state);
    if (typeof orgId === 'number' && getIsDraftLeftOpen(state)) store.dispatch(clearUpCurrentPlanningDetails(orgId));
  }, [store, isFocused, isRunning]);
};
