import type { Store } from '@reduxjs/toolkit';
import { debugLog } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { getRawMapStyle } from '@/features/map/actions';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import {
  clearUpCurrentPlanningDetails,
  renewMissionPlanningDate,
  setDefaultFlightAreaRadius,
} from '@/features/planMission/actions/draft';
import { navToMissionPlanningView } from '@/features/planMission/actions/navigation';
import type { RootState } from '@/store/rootState';

export const planNewMission = ({ dispatch, getState }: Store<RootState>) => {
  const orgId = getSelectedOrg(getState());
  if (typeof orgId !== 'number') {
    debugLog.warn('Tried to plan mission without current org');
    return;
  }
  dispatch(clearUpCurrentPlanningDetails(orgId));
  dispatch(setDefaultFlightAreaRadius());
  if (getNetworkConnected(getState())) dispatch(getRawMapStyle(orgId));
  dispatch(renewMissionPlanningDate());
  dispatch(navToMissionPlanningView());
};
