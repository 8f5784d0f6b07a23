import { EMPTY_LIST } from '@/core/selecting';
import { getMapStyleState, type RootState } from '@/store/rootState';

export const getMapRenderKey = (state: RootState) => getMapStyleState(state).mapRenderKey;
export const getMapLayerControlPanelVisibility = (state: RootState) =>
  getMapStyleState(state).mapLayerControlPanelVisible;
export const getMapViewStyle = (state: RootState) => getMapStyleState(state).mapViewStyle;
export const getMapStyleOrgId = (state: RootState) => getMapStyleState(state).orgId;
export const getMapStyleJurisdictions = (state: RootState) => getMapStyleState(state).jurisdictions;
export const getMapDataLayers = (state: RootState) => getMapStyleState(state).mapDataLayers ?? EMPTY_LIST;
export const getIsMapRenderKeyFromView = (state: RootState) => getMapStyleState(state).isMapRenderKeyUpdatedFromView;
export const getMapStyleSpriteList = (state: RootState) => getMapStyleState(state).spriteList ?? EMPTY_LIST;
export const getNoticeLayerForcedMode = (state: RootState) => getMapStyleState(state).noticeLayerForcedMode ?? null;
