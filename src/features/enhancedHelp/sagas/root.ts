import { takeLatest } from 'typed-redux-saga';
import { worker } from '../../../store/sagas/worker';
import { loginUserSuccess } from '../../login/actions';
import { queryEnhancedHelp } from './queryEnhancedHelp';

export function* enhancedHelpRoot() {
  yield* takeLatest(loginUserSuccess, worker('queryEnhancedHelp', queryEnhancedHelp));
}
