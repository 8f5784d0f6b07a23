import { put, type SagaGenerator } from 'typed-redux-saga';
import { fetchOrganisationBatterySets } from '@/api/missionPlanning';
import { AerowyndError, type NormalizedError } from '@/core/errors';
import { callPlatform } from '@/store/sagas/callPlatform';
import { updateOrgBatterySets } from '../../actions';
import { resolveStepFailure } from '../../rules/stepFailure';

export function* doFetchBatterySets(orgId: number): SagaGenerator<NormalizedError | undefined> {
  try {
    const batterySets = yield* callPlatform((headers) => fetchOrganisationBatterySets(orgId, headers), {
      late: 'Fetch organisation offline battery sets timeout',
    });
    if (!batterySets) throw new AerowyndError('Fetch organisation offline battery sets returned no data');
    yield* put(updateOrgBatterySets(orgId, batterySets));
    return undefined;
  } catch (failure) {
    return resolveStepFailure('doFetchBatterySets', orgId, failure);
  }
}
