import { call, delay, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { AerowyndError, Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import { startOrgDetailsLoading, stopOrgDetailsLoading } from '@/features/asyncState/actions';
import { getDeviceUniqueId, getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import {
  changeOrganisation,
  invalidOrganisation,
  type refreshMissions,
  updateOrganisations,
} from '@/features/missions/actions/list';
import { getSelectedOrg, getWithdrawnOrganisationId } from '@/features/missions/selectors/list';
import { saveOpenForm } from '@/features/planMission/sagas/leaving/saveOpenForm';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { setRouteBasedOnPermissions } from '../../actions';
import { findInitialOrganisation } from '../../rules/findInitialOrganisation';
import { orgHasPermission } from '../../rules/permissions';
import { type Organisation, Permissions } from '../../types';
import { flagAllOrgsAsFailedSync } from '../sweep/flagAllOrgsAsFailedSync';
import { doFetchOrganisations } from './doFetchOrganisations';

/** Milliseconds for the app to choose the home screen again. */
const ROUTE_DELAY = 400;

function* fetchVisibleOrganisations() {
  const headers = yield* call(getRequestHeaders);
  const { success, timeout } = yield* call(doFetchOrganisations, headers);
  if (timeout) throw new AerowyndError('Fetch organisations timeout');
  if (!success) throw new AerowyndError('Fetch organisations failed');
  return success.filter((organisation) => orgHasPermission(organisation, Permissions.MISSION_VIEW));
}

function* fetchOrganisations() {
  if (!(yield* select(getNetworkConnected))) throw new AerowyndError('Disconnected network');
  // Show that the organisations are loading only if none is selected, as after a sign-in.
  const isAwaited = (yield* select(getSelectedOrg)) === null;
  if (isAwaited) yield* put(startOrgDetailsLoading());
  try {
    return yield* call(fetchVisibleOrganisations);
  } finally {
    if (isAwaited) yield* put(stopOrgDetailsLoading());
  }
}

/** Selects an organisation if there is none. Deselects one that the user has lost, until the user gets it back. */
function* checkSelection(organisations: Organisation[]) {
  const selected = yield* select(getSelectedOrg);
  if (organisations.some(({ id }) => id === selected)) return;
  const withdrawn = yield* select(getWithdrawnOrganisationId);
  if (withdrawn !== undefined && organisations.some(({ id }) => id === withdrawn)) {
    yield* put(changeOrganisation(withdrawn, selected));
    return;
  }
  const user = yield* select(getAuthUser);
  const initial = findInitialOrganisation(user?.defaultOrganisationId, user?.personalOrganisationId, organisations);
  if (selected === null && initial !== undefined) {
    yield* put(changeOrganisation(initial, selected));
    return;
  }
  if (selected !== null) {
    const ids = `defaultOrganisationId: ${user?.defaultOrganisationId}, personalOrganisationId: ${user?.personalOrganisationId}`;
    yield* call(logException, ids, 'Set organisation error');
  }
  yield* call(saveOpenForm);
  yield* put(invalidOrganisation(initial, selected));
}

/** Loads the organisations in which the user may see missions. Never throws. */
export function* doRefreshOrganisations(request?: ReturnType<typeof refreshMissions>) {
  let isStored = false;
  try {
    const organisations = yield* call(fetchOrganisations);
    const deviceIdentifier = (yield* select(getDeviceUniqueId)) ?? '';
    isStored = true;
    yield* put(updateOrganisations(organisations, deviceIdentifier, request?.payload.manual));
    yield* call(checkSelection, organisations);
    yield* put(setRouteBasedOnPermissions());
    yield* delay(ROUTE_DELAY);
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
    yield* call(handleErrorCode, failure);
    if (!isStored) yield* call(flagAllOrgsAsFailedSync, failure);
  }
}
