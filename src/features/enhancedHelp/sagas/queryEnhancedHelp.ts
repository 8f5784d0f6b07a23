import { call, put } from 'typed-redux-saga';
import { getEnhancedHelp } from '@/api/enhancedHelp';
import { getRequestHeaders } from '@/api/headers';
import { callServer } from '@/store/sagas/callServer';
import { updateEnhancedHelpDetails } from '../actions';

export function* queryEnhancedHelp() {
  const headers = yield* call(getRequestHeaders);
  const enhancedHelp = yield* callServer(() => getEnhancedHelp(headers));
  yield* put(updateEnhancedHelpDetails(enhancedHelp));
}
