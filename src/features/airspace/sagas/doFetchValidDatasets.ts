import { call, put, select } from 'typed-redux-saga';
import { fetchValidDatasets } from '@/api/airspace';
import { AerowyndError } from '@/core/errors';
import { logKnownIssue } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { callPlatform } from '@/store/sagas/callPlatform';
import { updateValidDatasets } from '../actions';

export function* doFetchValidDatasets() {
  if (!(yield* select(getNetworkConnected))) {
    yield* call(logKnownIssue, new AerowyndError('No internet connection'), 'SAGA:doFetchValidDatasets');
    return;
  }
  const { datasets } = yield* callPlatform((headers) => fetchValidDatasets(headers, new Date().toISOString()), {
    late: 'doFetchValidDatasets timeout',
  });
  const entries = Object.values(datasets ?? {}).flatMap((group) => Object.entries(group ?? {}));
  yield* put(updateValidDatasets(entries.map(([datasetIdentifier, value]) => ({ datasetIdentifier, value }))));
}
