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
import { changeMapEditMode } from '../../actions';
import { areAround } from '../../rules/bounds';
import { getLocationGeometryCenter } from '../../rules/centres';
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

/** The ground under the template; null while the map cannot say. */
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

/** To a tenth of a metre: a phone that is turned works the same camera out anew. */
const isSameCamera = (a: Camera, b: Camera) =>
  [a.zoom - b.zoom, a.center[0] - b.center[0], a.center[1] - b.center[1]].every((gap) => Math.abs(gap) < 1e-6);

/** What the planning map draws of the draft's location, and the edit of its flight area until that is saved. */
export const useFlightAreaEditor = (map: RefObject<MapHandle | null>) => {
  const { dispatch, getState } = useStore<RootState>();
  const { width, height } = useWindow();
  const location = useSelector(getNewMissionLocation);
  const mode = useSelector(getMapboxMapEditMode);
  const savedKey = useSelector(getMapboxBackendLocationKey);
  const flight = useSelector(getMapboxCameraRenderKey);
  const [defaultArea, setDefaultArea] = useState(() => getDefaultArea(getState()));
  const [edit, setEdit] = useState<FlightAreaEdit | null>(null);
  const [showsPin, setShowsPin] = useState(false);
  /** Counts the measurements: one that has been overtaken is dropped. */
  const measurement = useRef(0);
  const rested = useRef<Camera & { flight: string }>(undefined);
  /** The draft's area as the edit began with it. */
  const taken = useRef<FlightAreaEdit>(null);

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

  /** Where the map is on its way to. On a phone it comes to rest there only once its tiles have come. */
  const findPlaceAhead = () => {
    const state = getState();
    return rested.current?.flight === getMapboxCameraRenderKey(state) ? null : getMapboxCameraCenterCoordinate(state);
  };

  const placeAhead = (ahead: LngLat, radius?: number | null) =>
    place(toCircleEdit(ahead, resolveFallbackFlightAreaRadius(radius)));

  const beginEditing = (takesDrawn: boolean) => {
    const ahead = findPlaceAhead();
    taken.current = takesDrawn ? toStoredEdit(location) : null;
    const drawn = taken.current ?? (takesDrawn ? toDefaultEdit(defaultArea) : null);
    setShowsPin(!takesDrawn);
    // After a search the map stands elsewhere, and an area that is saved as it was would leave the plan at the place before.
    // So it counts only in the middle: on a map that is zoomed out it is still in sight.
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
    const own = isNewlyChosen ? toSavedLocationCheck(location) : toLocationCheck(location);
    const state = getState();
    const isKnown = getAirspaceCheckResult(state) && own && showsPlace(getAirspaceQueryFeatures(state), own.features);
    if (own && (isNewlyChosen || location.backendLocation || !isKnown)) check(own);
  };

  const seen = useRef({ mode, savedKey, flight });
  const respond = useEffectEvent((now: typeof seen.current) => {
    const before = seen.current;
    seen.current = now;
    const isNewlyChosen = now.savedKey !== before.savedKey;
    if (now.mode === before.mode && !isNewlyChosen) {
      // "Save" does not wait until the map has arrived at the place that was searched.
      const ahead = edit && now.flight !== before.flight ? findPlaceAhead() : null;
      if (ahead) placeAhead(ahead, edit?.radius);
      return;
    }
    if (now.mode !== 'radius') dropEdit();
    if (now.mode === 'viewOnly') checkStored(isNewlyChosen);
    // With an edit the result card has brought its own circle, which it checks itself.
    if (now.mode !== 'radius' || edit) return;
    if (before.mode === 'unselected') beginEditing(false);
    else if (!getAirspaceInfoButton(getState())) beginEditing(true);
  });
  useEffect(() => respond({ mode, savedKey, flight }), [mode, savedKey, flight]);

  /** Where the map shows the user. The position that plans begin with may be that of the last site. */
  const saveDevicePosition = () => {
    const state = getState();
    const place = getGeoPositionFromOtherSource(state)?.coords ?? getDeviceLocation(state).coordinates;
    if (!isValidCoordinate(place)) return;
    const { longitude, latitude } = place;
    dispatch(setMissionLocationByUserPosition({ longitude, latitude }));
    dispatch(missionPlanningFetchJurisdiction([point([longitude, latitude])]));
  };

  return {
    features,
    radius,
    showsPin: showsPin && mode === 'radius',

    onRest: (camera: Camera) => {
      const before = rested.current;
      rested.current = { ...camera, flight: getMapboxCameraRenderKey(getState()) };
      if (mode !== 'radius') return;
      // The rest with which a map begins, or a turn of the phone, leaves a flight area where it is.
      const hasMoved = before !== undefined && !isSameCamera(before, camera);
      const followsMap = hasMoved || !features.some(isFlightAreaFeature);
      setShowsPin(followsMap);
      if (followsMap) placeUnderTemplate();
    },

    onFlightAreaSave: () => {
      if (getCurrentDraftLockStatus(getState())) return;
      if (features.length === 0) return saveDevicePosition();
      dispatch(missionPlanningFetchJurisdiction(features));
      // Saved as it was, the area would go over a place that the office has chosen since.
      if (edit ? edit === taken.current : stored.length > 0) return;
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
