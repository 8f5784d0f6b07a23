import { takeLatest } from 'typed-redux-saga';
import { loginUserSuccess } from '@/features/login/actions';
import { worker } from '@/store/sagas/worker';
import { queryEnhancedHelp } from './queryEnhancedHelp';

export function* enhancedHelpRoot() {
  yield* takeLatest(loginUserSuccess, worker({ queryEnhancedHelp }));
}
