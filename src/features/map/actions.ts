import { createAction } from '@reduxjs/toolkit';
import type {
  LngLat,
  MapDataLayer,
  MapEditMode,
  MapStyleError,
  MapStyleJurisdiction,
  NoticeLayerMode,
  Sprite,
  StyleURL,
} from './types';

/** Without a value, an open panel is closed and a closed one is opened. */
export const toggleMapLayerControlPanel = createAction('toggle_map_layer_control_panel', (value?: boolean) => ({
  payload: { value },
}));

export const updateMapViewStyle = createAction('update_map_view_style', (mapViewStyle: StyleURL) => ({
  payload: { mapViewStyle },
}));

export const updateMapRenderKey = createAction('update_map_render_key', () => ({ payload: {} }));

export const updateLoadingMapStyleStatus = createAction(
  'update_loading_map_style_status',
  (loading: boolean, error: MapStyleError | null) => ({ payload: { loading, error } }),
);

export const getRawMapStyle = createAction('get_raw_map_style', (orgId: number) => ({ payload: { orgId } }));

export const updateMapStyleJurisdictions = createAction(
  'update_map_style_jurisdictions',
  (orgId: number | null, jurisdictions?: MapStyleJurisdiction[]) => ({ payload: { orgId, jurisdictions } }),
);

export const updateMapDataLayers = createAction('update_map_data_layers', (mapDataLayers?: MapDataLayer[]) => ({
  payload: { mapDataLayers },
}));

export const onMainLayerToggle = createAction('on_main_layer_toggle', (mainLayerName: string) => ({
  payload: { mainLayerName },
}));

export const onStandaloneLayerToggle = createAction(
  'on_standalone_layer_toggle',
  (layerId: string, mainLayerName: string) => ({ payload: { layerId, mainLayerName } }),
);

export const onLayerGroupToggle = createAction('on_layer_group_toggle', (groupName: string, mainLayerName: string) => ({
  payload: { groupName, mainLayerName },
}));

export const updateIsMapRenderKeyFromView = createAction(
  'update_is_map_render_key_from_view',
  (isMapRenderKeyUpdatedFromView: boolean) => ({ payload: { isMapRenderKeyUpdatedFromView } }),
);

export const updateMapSpriteList = createAction('update_map_sprite_list', (spriteList: Sprite[]) => ({
  payload: { spriteList },
}));

export const setNoticeLayerForcedMode = createAction(
  'set_notice_layer_forced_mode',
  (forcedMode: NoticeLayerMode | null) => ({ payload: { forcedMode } }),
);

export const MapStyleActions = {
  TOGGLE_MAP_LAYER_CONTROL_PANEL: toggleMapLayerControlPanel.type,
  UPDATE_MAP_VIEW_STYLE: updateMapViewStyle.type,
  UPDATE_MAP_RENDER_KEY: updateMapRenderKey.type,
  UPDATE_LOADING_MAP_STYLE_STATUS: updateLoadingMapStyleStatus.type,
  GET_RAW_MAP_STYLE: getRawMapStyle.type,
  UPDATE_MAP_STYLE_JURISDICTIONS: updateMapStyleJurisdictions.type,
  UPDATE_MAP_DATA_LAYERS: updateMapDataLayers.type,
  ON_MAIN_LAYER_TOGGLE: onMainLayerToggle.type,
  ON_STANDALONE_LAYER_TOGGLE: onStandaloneLayerToggle.type,
  ON_LAYER_GROUP_TOGGLE: onLayerGroupToggle.type,
  UPDATE_IS_MAP_RENDER_KEY_FROM_VIEW: updateIsMapRenderKeyFromView.type,
  UPDATE_MAP_SPRITE_LIST: updateMapSpriteList.type,
  SET_NOTICE_LAYER_FORCED_MODE: setNoticeLayerForcedMode.type,
} as const;

export const resetMapboxState = createAction('reset_mapbox_state');

export const updateMapCameraCenterCoordinate = createAction(
  'update_map_camera_center_coordinate',
  (cameraCenterCoordinate: LngLat) => ({ payload: { cameraCenterCoordinate } }),
);

export const changeMapEditMode = createAction('change_map_edit_mode', (mapEditMode: MapEditMode) => ({
  payload: { mapEditMode },
}));

export const MapboxActions = {
  RESET_MAPBOX_STATE: resetMapboxState.type,
  UPDATE_MAP_CAMERA_CENTER_COORDINATE: updateMapCameraCenterCoordinate.type,
  CHANGE_MAP_EDIT_MODE: changeMapEditMode.type,
} as const;
