import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { FeatureFlag } from '@/core/constants/featureFlags';
import {
  getAccessToken,
  getExternalAirspaceAccessToken,
  replaceAuthTokens,
  setExternalAirspaceAccessToken,
  setRefreshToken,
} from '@/core/tokens';
import { getBaseDirectory } from '@/features/attachments/rules/baseDirectory';
import { updateOrganisations } from '@/features/missions/actions/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { initialMissionResultsState, MissionStatus } from '@/features/missions/types';
import { files } from '@/platform/files';
import { buildMissionResult, buildOrganisation } from '@/testing/builders';
import { refusal, silence } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import {
  ada,
  authorize,
  ben,
  endedSessions,
  endSession,
  heldBack,
  onRoute,
  open,
  press,
  routes,
  server,
  settle,
  storedTokens,
  tokensOf,
  used,
  working,
} from '@/testing/signInScreens';
import { logoutUser } from './actions';
import { getAuthentications, getAuthUser, getLoginUserList } from './selectors';

test('a first sign-in shows the permissions first and then the missions', async () => {
  const { dispatch, select, actions } = await open({});
  await onRoute('loginStack loginMain permissions');
  window.device.position.set({ latitude: 1, longitude: 2 });
  await press('Continue');
  await onRoute('loginStack loginMain');

  await press('TAP TO START');
  await onRoute('mainStack home');
  expect(await getAccessToken()).toBe('ada');
  expect(select(getAuthUser)).toMatchObject({ id: ada.id });
  expect(select(getLoginUserList)).toMatchObject([{ id: ada.id, onboardingDone: false }]);

  // Only once the organisations are loaded does the app know whether the user gets push messages.
  expect(actions).not.toContain('initiate_fcm_token_registration');
  await act(async () => dispatch(updateOrganisations([buildOrganisation()], 'phone')));
  expect(actions).toContain('initiate_fcm_token_registration');
});

test.each([
  ['User cancelled flow', undefined],
  ['Network error', 'Cannot reach the login server. Check network connection.\n(Network error)'],
  ['Bad state', 'Login failed: Bad state'],
])('after "%s" the login screen says %p', async (message, text) => {
  await open(used);
  authorize.mockRejectedValue(new Error(message));
  await press('TAP TO START');
  await waitFor(() => expect(authorize).toHaveBeenCalled());
  await onRoute('loginStack loginMain');
  if (text) await waitFor(() => expect(screen.getByRole('alert').textContent).toContain(text));
  else expect(screen.queryByRole('alert')).toBeNull();
  expect(await getAccessToken()).toBeNull();
});

test.each([
  ['home airspace', true, 5],
  ['home', false, 5],
  ['home', true, 6],
])('a sign-in opens %s: introduction seen %p, airspace check in organisation %i', async (screens, isOnboarded, id) => {
  server
    .on('GET /mobileapi/user/preferences', {
      global: { orvane_onboardingDone: isOnboarded && { completionTime: '' } },
    })
    .on('GET /mobileapi/user/organisations', [buildOrganisation({ id, featureFlags: [FeatureFlag.AIRSPACE_CHECK] })]);
  await open(used);
  await press('TAP TO START');
  await onRoute(`mainStack ${screens}`);
});

test('a server that does not say who has signed in is asked again', async () => {
  await open(used);
  server.on('QUERY findCurrentUser', refusal(500), 1);
  await press('TAP TO START');
  await screen.findByText('Failing to Get User Info');
  expect(routes()).toBe('loginStack loginMain awaitAuthentication');
  await press('Try Again');
  await onRoute('mainStack home');
});

test('the last person to sign in is the user, even if the server answers late about the one before', async () => {
  const { select } = await open(used);
  const asked = server.asked('findCurrentUser').length;
  server.on('QUERY findCurrentUser', silence, 1);
  await press('TAP TO START');
  await waitFor(() => expect(server.asked('findCurrentUser')).toHaveLength(asked + 1));
  act(() => window.device.back());
  await onRoute('loginStack loginMain');

  authorize.mockResolvedValue(tokensOf('ben'));
  server.on('QUERY findCurrentUser', { findCurrentUser: ben });
  await press('TAP TO START');
  await onRoute('mainStack home');
  expect(select(getAuthUser)?.id).toBe(ben.id);
  expect(await getAccessToken()).toBe('ben');
});

test('a sign-in that was given up for another one does not open the app when its answer arrives', async () => {
  const { select } = await open(used);
  const user = heldBack();
  server.on('QUERY findCurrentUser', user.answer, 1);
  await press('TAP TO START');
  await user.asked();
  act(() => window.device.back());
  authorize.mockImplementation(silence);
  await press('TAP TO START');
  await user.give({ findCurrentUser: ada });
  await settle();
  expect(select(getAuthUser)).toBeNull();
});

test('a logout before the preferences of a new user have arrived ends on the login screen', async () => {
  const { dispatch, actions } = await open(used);
  const preferences = heldBack();
  server.on('GET /mobileapi/user/preferences', preferences.answer, 1);
  await press('TAP TO START');
  await preferences.asked();
  await act(async () => dispatch(logoutUser()));
  await waitFor(() => expect(actions).toContain('logout_finished'));
  await preferences.give({});
  await settle();
  expect(routes()).toBe('loginStack loginMain');
});

test('unsent work is kept on a sign-in if the device does not know its last user', async () => {
  await setRefreshToken('left');
  const missionResults = [buildMissionResult({ dirty: true, status: MissionStatus.COMPLETED })];
  const { select, actions } = await open({
    ...used,
    MissionResultsReducer: { ...initialMissionResultsState, missionResults },
  });
  await waitFor(() => expect(actions).toContain('initiate_permission')); // the login screen has checked the tokens
  await press('TAP TO START');
  await onRoute('mainStack home');
  expect(actions).not.toContain('logout_user');
  expect(select(getMissionResultList)).toHaveLength(1);
});

test('the session of an interrupted sign-in is cleared, but a user who is signed in continues', async () => {
  await setRefreshToken('left');
  const { actions } = await open(used);
  await waitFor(() => expect(actions).toContain('logout_finished'));
  expect(endSession).toHaveBeenCalledTimes(1);
  expect(routes()).toBe('loginStack loginMain');

  localStorage.setItem(
    'ORVANE_NAVIGATION_local_dev',
    JSON.stringify({
      index: 0,
      routes: [{ name: 'loginStack', state: { index: 0, routes: [{ name: 'loginMain' }] } }],
    }),
  );
  const next = await open(working);
  await onRoute('mainStack home');
  expect(next.actions).not.toContain('logout_user');
});

test("a logout deletes the user's data on the device and ends the session on the login server", async () => {
  await replaceAuthTokens(tokensOf('ada'));
  await setExternalAirspaceAccessToken("ada's");
  await files.makeFolder(getBaseDirectory());
  await files.writeText(`${getBaseDirectory()}/site.jpg`, 'photo');
  const { dispatch, select, actions } = await open(working);
  await onRoute('mainStack home');
  await act(async () => dispatch(logoutUser()));
  await waitFor(() => expect(actions).toContain('logout_finished'));

  expect(routes()).toBe('loginStack loginMain');
  expect([...(await storedTokens()), await getExternalAirspaceAccessToken()]).toEqual([null, null, null, null]);
  expect(select(getAuthUser)).toBeNull();
  expect(select(getAuthentications).isAuthenticated).toBe(false);
  expect(await files.exists(getBaseDirectory())).toBe(false);
  expect(endedSessions()).toEqual(['id ada']);
  // Only by the logout itself, not also by the forced reset or the login screen.
  expect(actions.filter((type) => type === 'clear_auth')).toHaveLength(1);
});

test('a logout ends soon even if the login server does not answer, and a new sign-in waits for it', async () => {
  await setRefreshToken('refresh');
  const { dispatch, select, actions } = await open(working);
  await onRoute('mainStack home');
  jest.useFakeTimers({ doNotFake: ['queueMicrotask'] });
  try {
    endSession.mockReturnValue(new Promise(() => {}));
    await act(async () => dispatch(logoutUser()));
    await act(() => pass(1));
    expect(routes()).toBe('loginStack loginMain');
    await act(async () => fireEvent.click(screen.getByRole('button', { name: 'TAP TO START' })));
    await act(() => pass(4.1));
    expect(authorize).not.toHaveBeenCalled();
    await act(() => pass(0.2));
    expect(actions).toContain('logout_finished');
    expect(authorize).toHaveBeenCalled();
    expect(select(getMissionResultList)).toEqual([]);
    await act(() => pass(1));
  } finally {
    jest.useRealTimers();
  }
  await onRoute('mainStack home');
  expect(select(getAuthentications).isAuthenticated).toBe(true);
});

test.each([
  [10900, false],
  [-10900, false],
  [11000, true],
  [-11000, true],
])('there is a warning about a clock that is %i ms off: %p', async (off, isTold) => {
  const status = heldBack();
  server.on('GET /publicapi/status', status.answer);
  const now = Date.now();
  const clock = jest.spyOn(Date, 'now').mockReturnValue(now);
  try {
    await open(used);
    await status.asked();
    // The answer is given inside `act`, which waits for the renders that follow. An empty `act` would not wait for a
    // render that was planned before it.
    await status.give({ timestamp: new Date(now - off).toISOString() });
    expect(screen.queryAllByText(/Device clock differs/)).toHaveLength(isTold ? 1 : 0);
  } finally {
    clock.mockRestore();
  }
});
