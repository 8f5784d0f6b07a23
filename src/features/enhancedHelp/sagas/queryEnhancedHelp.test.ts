import { runSaga } from 'redux-saga';
import 'fake-indexeddb/auto';
import { startFakeServer } from '@/testing/fakeServer';
import { queryEnhancedHelp } from './queryEnhancedHelp';

test.each([
  [[], 1],
  [{ message: 'Back soon' }, 0],
  ['Please sign in', 0],
  [null, 0],
])('only a list replaces the stored help: %j', async (body, stored) => {
  startFakeServer({ 'GET /mobileapi/enhancedHelp': () => body });
  const dispatch = jest.fn();
  await runSaga({ dispatch, onError: () => {} }, queryEnhancedHelp)
    .toPromise()
    .catch(() => {});
  expect(dispatch).toHaveBeenCalledTimes(stored);
});
