import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '@/features/login/actions';
import {
  onLayerGroupToggle,
  onMainLayerToggle,
  onStandaloneLayerToggle,
  setNoticeLayerForcedMode,
  toggleMapLayerControlPanel,
  updateIsMapRenderKeyFromView,
  updateLoadingMapStyleStatus,
  updateMapDataLayers,
  updateMapRenderKey,
  updateMapSpriteList,
  updateMapStyleJurisdictions,
  updateMapViewStyle,
} from '../actions';
import { renewedKey } from '../rules/renewedKey';
import { initialMapStyleState, type MapDataLayer, type MapStyleState } from '../types';

type Selectable = { selected?: boolean };

const mainLayer = (state: MapStyleState, mainLayerName: string) =>
  state.mapDataLayers?.find(({ name }) => name === mainLayerName);

/** Selects or deselects a row, and updates the main layer. That depends only on the rows of the same kind. */
const toggleRow = <Row extends Selectable>(main: MapDataLayer, rows: Row[], isToggled: (row: Row) => boolean) => {
  const row = rows.find(isToggled);
  if (!row) return;
  row.selected = !row.selected;
  const count = rows.filter(({ selected }) => selected).length;
  if (count > 0 && count < rows.length) delete main.selected;
  else main.selected = count > 0;
};

export const mapStyleReducer = createReducer(initialMapStyleState, (on) =>
  on
    .addCase(toggleMapLayerControlPanel, (state, { payload }) => {
      state.mapLayerControlPanelVisible = payload.value ?? !state.mapLayerControlPanelVisible;
    })
    .addCase(updateMapViewStyle, (state, { payload }) => {
      state.mapViewStyle = payload.mapViewStyle;
    })
    .addCase(updateMapRenderKey, (state) => {
      state.mapRenderKey = renewedKey(state.mapRenderKey);
    })
    .addCase(updateIsMapRenderKeyFromView, (state, { payload }) => {
      state.isMapRenderKeyUpdatedFromView = payload.isMapRenderKeyUpdatedFromView;
    })
    .addCase(setNoticeLayerForcedMode, (state, { payload }) => {
      state.noticeLayerForcedMode = payload.forcedMode;
    })

    .addCase(updateLoadingMapStyleStatus, (state, { payload }) => {
      state.lastError = payload.error;
    })
    .addCase(updateMapStyleJurisdictions, (state, { payload }) => {
      state.orgId = payload.orgId;
      state.jurisdictions = payload.jurisdictions;
    })
    .addCase(updateMapDataLayers, (state, { payload }) => {
      state.mapDataLayers = payload.mapDataLayers;
    })
    .addCase(updateMapSpriteList, (state, { payload }) => {
      state.spriteList = payload.spriteList;
    })

    .addCase(onMainLayerToggle, (state, { payload }) => {
      const main = mainLayer(state, payload.mainLayerName);
      if (!main) return;
      const selected = !main.selected;
      for (const row of [main, ...main.standaloneLayers, ...main.layerGroups]) row.selected = selected;
    })
    .addCase(onStandaloneLayerToggle, (state, { payload }) => {
      const main = mainLayer(state, payload.mainLayerName);
      if (main) toggleRow(main, main.standaloneLayers, ({ id }) => id === payload.layerId);
    })
    .addCase(onLayerGroupToggle, (state, { payload }) => {
      const main = mainLayer(state, payload.mainLayerName);
      if (main) toggleRow(main, main.layerGroups, ({ groupName }) => groupName === payload.groupName);
    })
    .addCase(logoutUser, () => initialMapStyleState),
);
