import { logoutUser, userChanged } from '@/features/login/actions';
import { buildNotice } from '@/testing/buildNotice';
import { reconcileOrgLotams, upsertLotams } from './actions';
import { lotamStoreReducer } from './reducer';
import { initialLotamStoreState } from './types';

const play = (...actions: Parameters<typeof lotamStoreReducer>[1][]) =>
  actions.reduce(lotamStoreReducer, initialLotamStoreState);

test('a notice belongs to the organisation for which it was fetched last', () => {
  const fetched = [upsertLotams([buildNotice({ id: 1 }), buildNotice({ id: 2 })], 5), upsertLotams([buildNotice()], 5)];
  const { notices } = play(...fetched, upsertLotams([buildNotice({ id: 2 })], 6), reconcileOrgLotams([], 5));
  expect(notices).toEqual({ 2: { ...buildNotice({ id: 2 }), _orgId: 6 } });
});

test('a fetch without changes keeps the same records', () => {
  const state = play(upsertLotams([buildNotice()], 5));
  expect(lotamStoreReducer(state, upsertLotams([], 5))).toBe(state);
  for (const action of [upsertLotams([buildNotice()], 5), reconcileOrgLotams([buildNotice()], 5)])
    expect(lotamStoreReducer(state, action).notices).toBe(state.notices);
});

test.each([logoutUser(), userChanged()])('$type removes the notices of the previous user', (action) => {
  expect(play(upsertLotams([buildNotice()], 5), action)).toBe(initialLotamStoreState);
});
