import { point } from '@turf/helpers';
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { isValidCoordinate } from '@/core/general';
import { fetchJurisdiction, flightAreaRelocationAirspaceCheck } from '@/features/airspace/actions';
import { showsPlace } from '@/features/airspace/rules/check';
import {
  getAirspaceCheckParameters,
  getAirspaceCheckResult,
  getAirspaceInfoButton,
  getAirspaceQueryFeatures,
} from '@/features/airspace/selectors';
import { getDeviceLocation, getGeoPositionFromOtherSource } from '@/features/device/selectors';
import {
  missionPlanningFetchJurisdiction,
  setMissionLocationByUserPosition,
  updateMissionLocation,
} from '@/features/planMission/actions/draft';
import { getPlannedCentre } from '@/features/planMission/rules/fields/location';
import {
  buildDefaultFlightArea,
  getPlannedLocationRadius,
  resolveFallbackFlightAreaRadius,
} from '@/features/planMission/rules/flightArea';
import {
  getCurrentDraftLockStatus,
  getMissionStartedInOrvane,
  getNewMissionLocation,
} from '@/features/planMission/selectors';
import type { Camera, MapHandle } from '@/platform/map/types';
import type { RootState } from '@/store/rootState';
import { changeMapEditMode, updateMapCameraCenterCoordinate } from '../../actions';
import { areAround } from '../../rules/bounds';
import { coordinateToPosition, getLocationGeometryCenter } from '../../rules/centres';
import {
  applyEdit,
  type FlightAreaEdit,
  getStoredFeatures,
  toAreaEdit,
  toCircleEdit,
  toDefaultEdit,
  toLocationCheck,
  toSavedLocationCheck,
  toStoredEdit,
} from '../../rules/editedLocation';
import { isFlightAreaFeature } from '../../rules/locationFeatures';
import { calcRadius, getRadiusFlightAreaCenter, getRadiusFlightAreaLeft } from '../../rules/radiusEditing';
import {
  getMapboxBackendLocationKey,
  getMapboxCameraCenterCoordinate,
  getMapboxCameraRenderKey,
  getMapboxMapEditMode,
} from '../../selectors/mapbox';
import type { LngLat, MapFeature } from '../../types';

/**
 * The flight area under the template, the circle that stays in place on the screen while the map moves. Null if the
 * map cannot tell the positions of its points.
 */
const measureTemplate = async (map: MapHandle | null, width: number, height: number) => {
  if (!map) return null;
  const points = [getRadiusFlightAreaCenter(width, height), getRadiusFlightAreaLeft(width, height)];
  const [centre, edge] = await Promise.all(points.map(({ x, y }) => map.positionAt([x, y]))).catch(() => []);
  const radius = calcRadius(centre, edge);
  return centre && radius ? toCircleEdit(centre, radius) : null;
};

const getDefaultArea = (state: RootState) =>
  getMissionStartedInOrvane(state)
    ? buildDefaultFlightArea(getNewMissionLocation(state), getDeviceLocation(state).coordinates)
    : null;

/**
 * Compares to a tenth of a metre: when the phone is turned, the same camera is calculated again with tiny differences.
 */
const isSameCamera = (a: Camera, b: Camera) =>
  [a.zoom - b.zoom, a.center[0] - b.center[0], a.center[1] - b.center[1]].every((gap) => Math.abs(gap) < 1e-6);

/** Returns the features that the planning map draws, and holds an edit of the flight area until it is saved. */
export const useFlightAreaEditor = (map: RefObject<MapHandle | null>) => {
  const { dispatch, getState } = useStore<RootState>();
  const { width, height } = useWindow();
  const location = useSelector(getNewMissionLocation);
  const mode = useSelector(getMapboxMapEditMode);
  const savedKey = useSelector(getMapboxBackendLocationKey);
  const cameraKey = useSelector(getMapboxCameraRenderKey);
  const [defaultArea, setDefaultArea] = useState(() => getDefaultArea(getState()));
  const [edit, setEdit] = useState<FlightAreaEdit | null>(null);
  const [showsPin, setShowsPin] = useState(false);
  /** The number of the latest measurement. Results of earlier ones are dropped. */
  const measurement = useRef(0);
  const rested = useRef<Camera & { cameraKey: string }>(undefined);
  /** The stored flight area with which the edit began; null if it began with a new one. */
  const original = useRef<FlightAreaEdit>(null);

  const stored = getStoredFeatures(location);
  const unedited = stored.length === 0 && defaultArea ? [defaultArea] : stored;
  const features = mode === 'unselected' ? [] : edit ? applyEdit(stored, edit) : unedited;
  const radius = edit ? edit.radius : getPlannedLocationRadius(location);

  const check = (area: FlightAreaEdit) =>
    dispatch(
      getAirspaceCheckParameters(getState())
        ? flightAreaRelocationAirspaceCheck(area.features, area.radius ?? undefined)
        : fetchJurisdiction(area.features, false),
    );

  const place = (area: FlightAreaEdit) => {
    measurement.current += 1;
    setEdit(area);
    check(area);
  };

  const placeUnderTemplate = async () => {
    measurement.current += 1;
    const own = measurement.current;
    const circle = await measureTemplate(map.current, width, height);
    if (circle && own === measurement.current) place(circle);
  };

  /**
   * The place to which the map is still moving; null once it has arrived. On a phone, it arrives only when its tiles
   * have loaded.
   */
  const findPlaceAhead = () => {
    const state = getState();
    const hasArrived = rested.current?.cameraKey === getMapboxCameraRenderKey(state);
    return hasArrived ? null : getMapboxCameraCenterCoordinate(state);
  };

  const placeAhead = (ahead: LngLat, radius?: number | null) =>
    place(toCircleEdit(ahead, resolveFallbackFlightAreaRadius(radius)));

  const beginEditing = (takesDrawn: boolean) => {
    const ahead = findPlaceAhead();
    original.current = takesDrawn ? toStoredEdit(location) : null;
    const drawn = original.current ?? (takesDrawn ? toDefaultEdit(defaultArea) : null);
    setShowsPin(!takesDrawn);
    // Keep the drawn area only if the centre of the map lies in it. After a search the map shows another place, and
    // saving the old area unchanged would leave the plan at the old place.
    if (drawn && areAround(drawn.features, ahead ?? rested.current?.center)) place(drawn);
    else if (ahead) placeAhead(ahead, drawn?.radius);
    else placeUnderTemplate();
  };

  const dropEdit = () => {
    measurement.current += 1;
    setEdit(null);
    setDefaultArea(null);
  };

  const checkStored = (isNewlyChosen: boolean) => {
    const area = isNewlyChosen ? toSavedLocationCheck(location) : toLocationCheck(location);
    const state = getState();
    const isKnown = getAirspaceCheckResult(state) && area && showsPlace(getAirspaceQueryFeatures(state), area.features);
    if (area && (isNewlyChosen || location.backendLocation || !isKnown)) check(area);
  };

  /** Moves the map back to the plan. After a search, the plan's result would otherwise appear over another place. */
  const showPlan = () => {
    const centre = coordinateToPosition(getPlannedCentre(location));
    if (centre) dispatch(updateMapCameraCenterCoordinate(centre));
  };

  const seen = useRef({ mode, savedKey, cameraKey });
  const respond = useEffectEvent((now: typeof seen.current) => {
    const before = seen.current;
    seen.current = now;
    const isNewlyChosen = now.savedKey !== before.savedKey;
    if (now.mode === before.mode && !isNewlyChosen) {
      // The user may press "Save" before the map has arrived at the place that was found, so move the edit there at
      // once. The first move of a map, to the plan itself, is no search.
      const isSearch = now.cameraKey !== before.cameraKey && now.mode === 'radius' && (edit || rested.current);
      const ahead = isSearch ? findPlaceAhead() : null;
      if (ahead) placeAhead(ahead, radius);
      return;
    }
    if (now.mode !== 'radius') dropEdit();
    if (now.mode === 'viewOnly') {
      checkStored(isNewlyChosen);
      showPlan();
    }
    // If there is an edit already, it comes from the result card, which checks the airspace itself.
    if (now.mode !== 'radius' || edit) return;
    if (before.mode === 'unselected') beginEditing(false);
    else if (!getAirspaceInfoButton(getState())) beginEditing(true);
  });
  useEffect(() => respond({ mode, savedKey, cameraKey }), [mode, savedKey, cameraKey]);

  /**
   * Saves the position at which the map shows the user. The position with which plans begin may still be that of the
   * last site.
   */
  const saveDevicePosition = () => {
    const state = getState();
    const position = getGeoPositionFromOtherSource(state)?.coords ?? getDeviceLocation(state).coordinates;
    if (!isValidCoordinate(position)) return;
    const { longitude, latitude } = position;
    dispatch(setMissionLocationByUserPosition({ longitude, latitude }));
    dispatch(missionPlanningFetchJurisdiction([point([longitude, latitude])]));
  };

  return {
    features,
    radius,
    showsPin: showsPin && mode === 'radius',

    onRest: (camera: Camera) => {
      const before = rested.current;
      rested.current = { ...camera, cameraKey: getMapboxCameraRenderKey(getState()) };
      if (mode !== 'radius') return;
      // The map also comes to rest when it has just opened and when the phone is turned. Neither may move an existing
      // flight area.
      const hasMoved = before !== undefined && !isSameCamera(before, camera);
      const followsMap = hasMoved || !features.some(isFlightAreaFeature);
      setShowsPin(followsMap);
      if (followsMap) placeUnderTemplate();
    },

    onFlightAreaSave: () => {
      if (getCurrentDraftLockStatus(getState())) return;
      if (features.length === 0) return saveDevicePosition();
      dispatch(missionPlanningFetchJurisdiction(features));
      // Do not save an unchanged area: it would overwrite a place that the office has chosen in the meantime.
      if (edit ? edit === original.current : stored.length > 0) return;
      const centre = getLocationGeometryCenter(features.find(isFlightAreaFeature)?.geometry);
      if (!centre) return;
      dispatch(updateMissionLocation({ longitude: centre[0], latitude: centre[1] }, radius, features));
    },

    applyRadiusChangeToFlightArea: (chosen: number, area?: MapFeature) => {
      if (!area) return;
      measurement.current += 1;
      setEdit(toAreaEdit(area, chosen));
      dispatch(changeMapEditMode('radius'));
    },
  };
};
