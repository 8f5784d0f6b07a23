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

/** Starts everything that an open mission needs, such as the reading of RPA tags. Returns a function that stops it. */
export const enterMission = (store: Store<RootState>) => {
  const { dispatch, getState } = store;
  const mission = getCurrentMission(getState());
  const result = getCurrentMissionResult(getState());
  const coordinates = coordinateToPosition(getLocationCentre(mission?.location));

  dispatch(updateMapLayersInfo());
  if (coordinates)
    dispatch(fetchJurisdiction([{ type: 'Feature', geometry: { type: 'Point', coordinates }, properties: {} }], true));
  if (mission && result && claimsPrimaryRoleOnOpening(mission, result, getDeviceUniqueId(getState())))
    // If another device turns out to fly the mission, the next merge drops this claim. Otherwise it is sent.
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
