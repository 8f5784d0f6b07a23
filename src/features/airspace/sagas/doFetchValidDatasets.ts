import { call, put, select } from 'typed-redux-saga';
import { fetchValidDatasets } from '@/api/airspace';
import { getRequestHeaders } from '@/api/headers';
import { AerowyndError } from '@/core/errors';
import { logKnownIssue } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { callServer } from '@/store/sagas/callServer';
import { updateValidDatasets } from '../actions';

export function* doFetchValidDatasets() {
  if (!(yield* select(getNetworkConnected))) {
    yield* call(logKnownIssue, new AerowyndError('No internet connection'), 'SAGA:doFetchValidDatasets');
    return;
  }
  const headers = yield* call(getRequestHeaders);
  const { datasets } = yield* callServer(() => fetchValidDatasets(headers, new Date().toISOString()), {
    late: 'doFetchValidDatasets timeout',
  });
  const entries = Object.values(datasets ?? {}).flatMap((group) => Object.entries(group ?? {}));
  yield* put(updateValidDatasets(entries.map(([datasetIdentifier, value]) => ({ datasetIdentifier, value }))));
}
