import { call, put, select } from 'typed-redux-saga';
import { fetchMapStyle } from '@/api/map';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { fetchValidDatasets } from '@/features/airspace/actions';
import { startMapStyleLoading } from '@/features/asyncState/actions';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { callPlatform } from '@/store/sagas/callPlatform';
import {
  updateLoadingMapStyleStatus,
  updateMapDataLayers,
  updateMapSpriteList,
  updateMapStyleJurisdictions,
} from '../actions';
import { rawMapStyleToMapDataLayers } from '../rules/mapStyle';
import { getMapStyleOrgId } from '../selectors/mapStyle';

/** Loads the style of the selected organisation, unless it is the one that is stored. */
export function* doGetRawMapStyle() {
  yield* put(startMapStyleLoading());
  const orgId = yield* select(getSelectedOrg);
  if (typeof orgId !== 'number' || orgId === (yield* select(getMapStyleOrgId))) return;
  try {
    const style = yield* callPlatform((headers) => fetchMapStyle(orgId, headers), { late: 'Get map style timeout' });
    const mapDataLayers = rawMapStyleToMapDataLayers(style);
    yield* put(updateMapStyleJurisdictions(orgId, style.jurisdictions));
    yield* put(updateMapDataLayers(mapDataLayers));
    yield* put(updateMapSpriteList(style.spriteList ?? []));
    yield* put(updateLoadingMapStyleStatus(false, null));
    yield* put(fetchValidDatasets());
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
    yield* put(updateMapStyleJurisdictions(null));
    yield* put(updateMapDataLayers());
    yield* put(updateLoadingMapStyleStatus(false, { message: String(failure), timestamp: new Date().toISOString() }));
  }
}
