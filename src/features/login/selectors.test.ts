import type { RootState } from '@/store/rootState';
import { getCurrentUserLastLoginTime, getLoginUserOnboardingDone } from './selectors';
import { type AuthenticatedUser, initialAuthState } from './types';

const time = '2026-12-01T00:00:00Z';
const loginUserList = [
  { id: 1, onboardingDone: true, firstLoginTime: time, lastLoginTime: time },
  { id: 2, onboardingDone: false, firstLoginTime: time },
];

test.each([
  ['the user who is signed in', 1, 2, true, time],
  ['one who has not finished', 2, 1, false, undefined],
  ['the last one while nobody is signed in', null, 1, true, undefined],
  ['one who has never signed in here', 3, 1, false, undefined],
  ['nobody', null, null, false, undefined],
])('what this device knows of %s', (_, userId, lastUserId, onboardingDone, lastLoginTime) => {
  const user = (id: number | null) => (id === null ? null : ({ id } as AuthenticatedUser));
  const state = {
    AuthReducer: { ...initialAuthState, loginUserList, user: user(userId), lastLoginUser: user(lastUserId) },
  } as RootState;
  expect(getLoginUserOnboardingDone(state)).toBe(onboardingDone);
  expect(getCurrentUserLastLoginTime(state)).toBe(lastLoginTime);
});
