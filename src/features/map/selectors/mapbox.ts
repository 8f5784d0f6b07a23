import { getMapboxState, type RootState } from '@/store/rootState';

export const getMapboxCameraCenterCoordinate = (state: RootState) => getMapboxState(state).cameraCenterCoordinate;
export const getMapboxCameraRenderKey = (state: RootState) => getMapboxState(state).cameraRenderKey;
export const getMapboxMapEditMode = (state: RootState) => getMapboxState(state).mapEditMode;
export const getMapboxBackendLocationKey = (state: RootState) => getMapboxState(state).backendLocationUpdateKey;
