import { isValidCoordinate } from '@/core/general';
import { updateAirspaceCheckResult, updateAirspaceCheckSettingRadius } from '@/features/airspace/actions';
import { getAirspaceCheckResult, getPlannedCheckResult } from '@/features/airspace/selectors';
import { storeCurrentLocation } from '@/features/device/actions';
import { getDeviceLocation } from '@/features/device/selectors';
import { getLocationPromise } from '@/features/device/service/geolocation';
import type { Coordinate, MapFeature } from '@/features/map/types';
import { getCurrentMission } from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { updateMissionLocation } from '../../../actions/draft';
import { navToMissionLocationView } from '../../../actions/navigation';
import { getLocationOwnerId, getPlannedCentre, isWithinAccuracy } from '../../../rules/fields/location';
import {
  applyFlightAreaRadius,
  getPlannedLocationRadius,
  resolveFallbackFlightAreaRadius,
} from '../../../rules/flightArea';
import {
  getCurrentDraftId,
  getCurrentDraftLockStatus,
  getEditedFields,
  getNewMissionLocation,
} from '../../../selectors';
import type { FormStore } from '../../form/editing';

const getOwnerId = (state: RootState) => getLocationOwnerId(getCurrentMission(state)?.id, getCurrentDraftId(state));

export const saveChangedLocation = ({ getState, dispatch }: FormStore) => {
  const state = getState();
  const location = getNewMissionLocation(state);
  const ownerId = getOwnerId(state);
  const isEdited = getEditedFields(state).includes('location');
  if (ownerId === null || !isEdited || getCurrentDraftLockStatus(state)) return;
  // A saved location of the organisation would be lost here. The next save of the draft sends it.
  if (location.backendLocationCenter) return;
  const radius = getPlannedLocationRadius(location) ?? 0;
  dispatch(updateMissionLocation(location.centralCoordinate, radius, location.featureCollection, ownerId, true));
};

export const onNavToMissionLocationView = (store: FormStore) => {
  // The map shows the stored check result for the place it draws, so one for another place is removed.
  const state = store.getState();
  if (getAirspaceCheckResult(state) !== getPlannedCheckResult(state)) store.dispatch(updateAirspaceCheckResult());
  store.dispatch(
    navToMissionLocationView({ previousRouteName: 'planMission', callback: () => saveChangedLocation(store) }),
  );
};

/** Makes one circle the flight area, and keeps the other `features`. */
const setCircle = (
  { dispatch }: FormStore,
  centre: Coordinate,
  radius: number,
  features: MapFeature[] | null,
  ownerId: number | null = null,
) => {
  const drawn = applyFlightAreaRadius(features, centre, radius);
  dispatch(updateMissionLocation(centre, radius, drawn, ownerId, ownerId !== null));
  dispatch(updateAirspaceCheckSettingRadius(radius));
};

/** Changes the radius of the flight area. The location stays `dirty` and is sent with the next save. */
export const changeFlightRadius = (store: FormStore, chosen: number | null) => {
  const location = getNewMissionLocation(store.getState());
  const centre = getPlannedCentre(location);
  if (!centre) return;
  const held = getPlannedLocationRadius(location);
  const radius = resolveFallbackFlightAreaRadius(chosen, held);
  // An unchanged radius would count as an edit, and replace a place that the office has chosen since.
  if (radius === held && location.features.length > 0) return;
  setCircle(store, centre, radius, location.featureCollection);
};

/** The device's position. A new one counts only if it differs from the stored one by more than their accuracy. */
export const getCurrentDeviceCoordinate = async ({ getState, dispatch }: FormStore): Promise<Coordinate | null> => {
  const found = (await getLocationPromise().catch(() => null))?.position;
  const stored = getDeviceLocation(getState());
  if (!found || !isValidCoordinate(found.coords) || isWithinAccuracy(stored, found.coords))
    return isValidCoordinate(stored.coordinates) ? stored.coordinates : null;
  dispatch(storeCurrentLocation(found.coords, found.timestamp));
  return { longitude: found.coords.longitude, latitude: found.coords.latitude };
};

/** Puts the flight area around the device. An area that is drawn while the position is being found stays. */
export const setDeviceLocationAsFlightArea = async (store: FormStore, isFormMounted: () => boolean) => {
  const centre = await getCurrentDeviceCoordinate(store);
  const state = store.getState();
  const location = getNewMissionLocation(state);
  if (!centre || !isFormMounted() || location.featureCollection?.length || location.backendLocation) return;
  setCircle(
    store,
    centre,
    resolveFallbackFlightAreaRadius(getPlannedLocationRadius(location)),
    null,
    getOwnerId(state),
  );
};
