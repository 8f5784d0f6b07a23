import type { Store } from '@reduxjs/toolkit';
import { debugLog } from '../../../core/logging';
import type { RootState } from '../../../store/rootState';
import { getNetworkConnected } from '../../device/selectors';
import { getRawMapStyle } from '../../map/actions';
import { getSelectedOrg } from '../../missions/selectors/list';
import {
  clearUpCurrentPlanningDetails,
  renewMissionPlanningDate,
  setDefaultFlightAreaRadius,
} from '../../planMission/actions/draft';
import { navToMissionPlanningView } from '../../planMission/actions/navigation';

/** Opens an empty plan. */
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
