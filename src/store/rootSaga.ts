import { enhancedHelpRoot } from '../features/enhancedHelp/sagas/root';
import { startWatchers } from './sagas/startWatchers';

/** Starts the features' watchers in this order; each runs on its own. */
export function* root() {
  yield* startWatchers({
    enhancedHelp: enhancedHelpRoot,
  });
}
