import { useRoute } from '@react-navigation/native';
import { combineReducers, configureStore, Tuple, type UnknownAction } from '@reduxjs/toolkit';
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import { BackHandler, Text } from 'react-native';
import { initialAuthState } from '@/features/login/types';
import { initialMissionResultsState } from '@/features/missions/types';
import { backButton } from '@/platform/backButton';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import { buildMissionResult } from '@/testing/builders';
import { OnPhone, pressAndSettle } from '@/testing/screens';
import { AppContent } from './AppContent';
import { CustomErrorBoundary } from './boundaries/CustomErrorBoundary';
import { useBackButton } from './service/hooks';
import { getCurrentRoute, getNavigationHistory, goBack, navigate } from './service/navigation';
import { getCurrentRouteName, getHasRunningMission } from './service/routeSelectors';
import { NAVIGATION_PERSISTENCE_KEY } from './service/savedState';

const mockScreens: { broken?: string; message?: string; staying?: string } = {};
const mockStays = () => getCurrentRoute()?.name === mockScreens.staying;
const mockScreen = () => {
  const { name } = useRoute();
  useBackButton(mockStays);
  if (name === mockScreens.broken) throw new Error(mockScreens.message ?? `${name} is broken`);
  return <Text>{name}</Text>;
};
const MockScreen = () => mockScreen();
function mockRegister(stack: string) {
  const names: string[] = jest.requireActual('./service/routes').ROUTES[stack];
  return Object.fromEntries(names.map((name) => [name, () => MockScreen]));
}
jest.mock('./loginScreens', () => ({ loginScreens: mockRegister('loginStack') }));
jest.mock('./screens', () => ({
  mainScreens: mockRegister('mainStack'),
  incidentReportScreens: mockRegister('incidentReportProcess'),
}));

// Uses the phones' version, in which the container has a handler of its own.
jest.mock('../../node_modules/@react-navigation/native/lib/module/useBackButton.js', () =>
  jest.requireActual('../../node_modules/@react-navigation/native/lib/module/useBackButton.native.js'),
);

const user = { id: 7, firstName: 'Ada', lastName: 'Okafor', email: 'ada@example.com', phoneNumber: null };
const unsynced = {
  MissionResultsReducer: { ...initialMissionResultsState, missionResults: [buildMissionResult({ dirty: true })] },
};

/** Starts the app with this stored state and without sagas, so that only the app's screens act on it. */
const open = async (stored: Partial<RootState> = {}, isSignedIn = true) => {
  cleanup();
  const actions: UnknownAction[] = [];
  const reducer = combineReducers(reducers);
  const store = configureStore({
    reducer: (state: RootState | undefined, action: UnknownAction) => {
      actions.push(action);
      return reducer(state, action);
    },
    preloadedState: {
      ...reducer(undefined, { type: 'start' }),
      AuthReducer: { ...initialAuthState, user: isSignedIn ? user : null },
      ...stored,
    },
    middleware: () => new Tuple(),
  });
  render(
    <OnPhone store={store}>
      <CustomErrorBoundary>
        <AppContent />
      </CustomErrorBoundary>
    </OnPhone>,
  );
  await waitFor(() => expect(screen.queryByRole('progressbar')).toBeNull());
  return { store, types: () => actions.map(({ type }) => type) };
};

/** The one stack whose screen has no boundary of its own. */
const PERMISSION_STACK = JSON.stringify({ index: 0, routes: [{ name: 'permissionStack' }] });

const routes = () => getNavigationHistory()?.allRoutes.join(' ');
const go = (...where: Parameters<typeof navigate>) => act(async () => navigate(...where));

beforeEach(() => {
  localStorage.clear();
  mockScreens.broken = undefined;
  mockScreens.message = undefined;
  mockScreens.staying = undefined;
  jest.spyOn(console, 'error').mockImplementation(() => {});
  jest.spyOn(BackHandler, 'addEventListener').mockImplementation((_, handler) => ({
    remove: backButton.watch(() => Boolean(handler({} as never))),
  }));
});
afterEach(cleanup);

test('the app opens where it was left, with the home screen beneath', async () => {
  const { store } = await open();
  await go('missionList');
  await go('missionDetail', { missionId: 42 });
  expect(getHasRunningMission(store.getState())).toBe(true);

  await open();
  expect(routes()).toBe('mainStack home missionDetail');
  expect(getCurrentRoute()?.params).toEqual({ missionId: 42 });
  mockScreens.staying = 'missionDetail';
  await act(async () => window.device.back());
  expect(routes()).toBe('mainStack home missionDetail');
  mockScreens.staying = undefined;
  await act(async () => window.device.back());
  expect(routes()).toBe('mainStack home');

  await go('incidentReportProcess');
  await go('details');
  expect(getCurrentRouteName(store.getState())).toBe('details');
  await open();
  expect(getCurrentRouteName(store.getState())).toBe('observations');

  localStorage.setItem(NAVIGATION_PERSISTENCE_KEY, '{');
  await open();
  expect(routes()).toBe('mainStack home');
  localStorage.clear();
  await open({}, false);
  expect(routes()).toBe('loginStack loginMain');
});

test('screens open on top of the stack that owns them, and there is always a way on', async () => {
  await open();
  await go('missionDetail', { missionId: 1 });
  await go('missionDetail', { missionId: 2 });
  expect(routes()).toBe('mainStack home missionDetail missionDetail');

  // The login screen is not below it, since it would sign the user out.
  await go('verification');
  expect(routes()).toBe('mainStack home missionDetail missionDetail loginStack verification');
  await act(async () => goBack());
  expect(getCurrentRoute()?.params).toEqual({ missionId: 2 });

  await go('home', undefined);
  expect(routes()).toBe('mainStack home');
  await act(async () => goBack());
  expect(routes()).toBe('mainStack home');
});

test('a screen that fails does not sign the user out, and the next start avoids it', async () => {
  mockScreens.broken = 'missionDetail';
  const { store, types } = await open(unsynced);
  await go('missionDetail', { missionId: 1 });
  screen.getByText('This screen could not be shown');
  expect(store.getState().CrashLogReducer.crashes).toMatchObject([
    { boundary: 'screen', route: 'missionDetail', message: 'missionDetail is broken' },
  ]);

  await pressAndSettle('Send debug report');
  screen.getByText('No connection. Please try again when online.');

  // The app ends here, with the failing screen in front.
  const next = await open(unsynced);
  expect(routes()).toBe('mainStack home');
  for (const seen of [types(), next.types()]) expect(seen).not.toContain('logout_user');

  await go('missionDetail', { missionId: 1 });
  await pressAndSettle('Go back');
  expect(routes()).toBe('mainStack home');
});

test('"Return to Login" asks before it deletes unsent work', async () => {
  mockScreens.broken = 'home';
  const { types } = await open(unsynced);
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual([
    'Retry',
    'Return to Login',
    'Send report',
  ]);
  await pressAndSettle('Return to Login');
  screen.getByText('You have 1 unsynced mission');
  await pressAndSettle('Cancel');
  expect(types()).not.toContain('logout_user');
  await pressAndSettle('Return to Login');
  await pressAndSettle('Yes');
  expect(types()).toContain('logout_user');

  const clean = await open();
  await pressAndSettle('Return to Login');
  expect(clean.types()).toContain('logout_user');
});

test('when the whole app fails, a user who keeps their work continues on the home screen', async () => {
  localStorage.setItem(NAVIGATION_PERSISTENCE_KEY, PERMISSION_STACK);
  mockScreens.broken = 'permissions';
  const { store, types } = await open(unsynced);
  expect(store.getState().CrashLogReducer.crashes).toMatchObject([
    { boundary: 'app', message: 'permissions is broken' },
  ]);
  await pressAndSettle('Return to login screen');
  await pressAndSettle('Cancel');
  await waitFor(() => expect(routes()).toBe('mainStack home'));
  expect(types()).not.toContain('logout_user');

  localStorage.setItem(NAVIGATION_PERSISTENCE_KEY, PERMISSION_STACK);
  const leaving = await open(unsynced);
  await pressAndSettle('Return to login screen');
  await pressAndSettle('Yes');
  await waitFor(() => expect(routes()).toBe('loginStack loginMain'));
  expect(leaving.types()).toContain('logout_user');
});

test('a route that the navigation has lost is opened again, without a report', async () => {
  localStorage.setItem(NAVIGATION_PERSISTENCE_KEY, PERMISSION_STACK);
  mockScreens.broken = 'permissions';
  mockScreens.message = "There is no route defined for key settings-x. Must be one of: 'home','settings'";
  const { store } = await open();
  await waitFor(() => expect(routes()).toBe('mainStack home settings'));
  expect(store.getState().CrashLogReducer.crashes).toEqual([]);
});
