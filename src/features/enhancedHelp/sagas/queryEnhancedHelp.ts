import { put } from 'typed-redux-saga';
import { getEnhancedHelp } from '@/api/enhancedHelp';
import { callPlatform } from '@/store/sagas/callPlatform';
import { updateEnhancedHelpDetails } from '../actions';

export function* queryEnhancedHelp() {
  const enhancedHelp = yield* callPlatform((headers) => getEnhancedHelp(headers));
  yield* put(updateEnhancedHelpDetails(enhancedHelp));
}
