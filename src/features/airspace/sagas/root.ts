import { takeLatest } from 'typed-redux-saga';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import { fetchValidDatasets } from '../actions';
import { doFetchValidDatasets } from './doFetchValidDatasets';

export function* airspaceRoot() {
  yield* takeLatest(fetchValidDatasets, worker('doFetchValidDatasets', withLogoutRace(doFetchValidDatasets)));
}
