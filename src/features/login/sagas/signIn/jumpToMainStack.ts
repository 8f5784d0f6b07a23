import { call, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import { getOrgList, getSelectedOrg } from '@/features/missions/selectors/list';
import { doFetchOrganisations } from '@/features/organisations/sagas/list/doFetchOrganisations';
import type { Organisation } from '@/features/organisations/types';
import { reset } from '@/navigation/service/navigation';
import { HOME_STATE, mainStackWith } from '@/navigation/service/savedState';
import { getLoginUserList } from '../../selectors';
import type { AuthenticatedUser } from '../../types';
import { checkOnboarding } from '../user/checkOnboarding';
import { requestPushRegistration } from '../user/requestPushRegistration';

const hasAirspaceCheck = (organisations: Organisation[], organisationId: unknown): boolean =>
  findSpecificOrgFeatureFlag(
    organisations.find(({ id }) => id === organisationId)?.featureFlags,
    FeatureFlag.AIRSPACE_CHECK,
  );

/** Whether the app opens with the airspace check instead of the missions. */
function* checkResetRouteToAirspaceCheck({ defaultOrganisationId, personalOrganisationId }: AuthenticatedUser) {
  try {
    const known = yield* select(getOrgList);
    const selected = yield* select(getSelectedOrg);
    if (selected && known.length > 0) return hasAirspaceCheck(known, selected);
    const headers = yield* call(getRequestHeaders);
    const { success, timeout } = yield* call(doFetchOrganisations, headers);
    if (timeout) throw new AerowyndError('Fetch organisations timeout');
    return hasAirspaceCheck(success ?? [], defaultOrganisationId ?? personalOrganisationId);
  } catch (failure) {
    logException(failure, 'SAGA:checkResetRouteToAirspaceCheck');
    return false;
  }
}

/** Opens the first screen after a sign-in. New users see the introduction, which is part of the mission list. */
export function* jumpToMainStack(user: AuthenticatedUser) {
  yield* call(checkOnboarding, user.id);
  const record = (yield* select(getLoginUserList)).find(({ id }) => id === user.id);
  const opensAirspace = record?.onboardingDone && (yield* call(checkResetRouteToAirspaceCheck, user));
  reset(opensAirspace ? mainStackWith('home', 'airspace') : HOME_STATE);
  yield* call(requestPushRegistration);
}
