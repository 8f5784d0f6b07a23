import type { Store } from '@reduxjs/toolkit';
import { fetchJurisdiction, updateMapLayersInfo } from '@/features/airspace/actions';
import { stopMissionResultsBackupLoading } from '@/features/asyncState/actions';
import { stopLocation } from '@/features/device/actions';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { coordinateToPosition, getLocationCentre } from '@/features/map/rules/centres';
import { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { getCurrentMissionResult } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { keyboard } from '@/platform/keyboard';
import { getMissionDetailsState, type RootState } from '@/store/rootState';
import { toggleEditSortieDurationScreen } from '../actions/screen';
import { claimsPrimaryRoleOnOpening } from '../rules/primaryRole';
import { startRpaIdentification } from './startRpaIdentification';

/** What the mission's screen sets going when it opens. Returns what ends it again. */
export const enterMission = (store: Store<RootState>) => {
  const { dispatch, getState } = store;
  const mission = getCurrentMission(getState());
  const result = getCurrentMissionResult(getState());
  const coordinates = coordinateToPosition(getLocationCentre(mission?.location));

  dispatch(updateMapLayersInfo());
  if (coordinates)
    dispatch(fetchJurisdiction([{ type: 'Feature', geometry: { type: 'Point', coordinates }, properties: {} }], true));
  if (mission && result && claimsPrimaryRoleOnOpening(mission, result, getDeviceUniqueId(getState())))
    // Another device may turn out to fly it: the next merge sends the claim or drops it.
    dispatch(registerMissionPrimaryDevice(result.id, true));
  keyboard.dismiss();
  const stopRpaIdentification = startRpaIdentification(store);
  dispatch(stopMissionResultsBackupLoading());

  return () => {
    dispatch(updateMapLayersInfo());
    dispatch(stopLocation());
    stopRpaIdentification();
    if (getMissionDetailsState(getState()).updateDuration.visible) dispatch(toggleEditSortieDurationScreen(false));
  };
};
