import { put, race, select, spawn, take } from 'typed-redux-saga';
import { updateOrganisations } from '@/features/missions/actions/list';
import { getOrgList } from '@/features/missions/selectors/list';
import { initiateFcmTokenRegistration } from '@/features/notifications/actions';
import { logoutRequested } from '../../actions';

function* registerOnceOrganisationsAreKnown() {
  if ((yield* select(getOrgList)).length === 0) {
    const { isLeaving } = yield* race({ isKnown: take(updateOrganisations), isLeaving: take(logoutRequested) });
    if (isLeaving) return;
  }
  yield* put(initiateFcmTokenRegistration());
}

/**
 * Registers for push messages once the organisations are loaded, as the personal one says whether the user gets them.
 */
export function* requestPushRegistration() {
  yield* spawn(registerOnceOrganisationsAreKnown);
}
