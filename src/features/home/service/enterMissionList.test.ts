import { combineReducers, configureStore, type Middleware, Tuple } from '@reduxjs/toolkit';
import { resetSession } from '@/core/session';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import { buildOrganisation } from '@/testing/builders';
import { enterMissionList } from './enterMissionList';

const enter = ({
  isAutoSync = true,
  isConnected = true,
  isAuthenticated = true,
  openScreens = [] as string[],
  isFromAirspaceCheck = false,
  organisationId = 5,
}) => {
  const types: string[] = [];
  const record: Middleware = () => (next) => (action) => {
    types.push((action as { type: string }).type);
    return next(action);
  };
  const initial = combineReducers(reducers)(undefined, { type: 'start' });
  const preloadedState: RootState = {
    ...initial,
    AuthReducer: {
      ...initial.AuthReducer,
      authentications: { ...initial.AuthReducer.authentications, isAuthenticated },
    },
    NativeCapabilitiesReducer: { ...initial.NativeCapabilitiesReducer, isConnected },
    SystemSettingsReducer: { ...initial.SystemSettingsReducer, isAutoSync },
    MissionListReducer: {
      ...initial.MissionListReducer,
      orgSelected: 5,
      organisationList: [buildOrganisation({ id: organisationId })],
    },
    PlanMissionReducer: {
      ...initial.PlanMissionReducer,
      newMissionDetails: { ...initial.PlanMissionReducer.newMissionDetails, organisationId: null },
    },
  };
  const store = configureStore({
    reducer: combineReducers(reducers),
    preloadedState,
    middleware: () => new Tuple(record),
  });
  enterMissionList(store, ['home', ...openScreens], isFromAirspaceCheck);
  return types;
};

beforeEach(resetSession);

const AFTER = ['check_user_previous_post_login', 'async_state/set_async_state'];

test.each([
  ['the first entry syncs everything', {}, ['refresh_missions']],
  ['an open plan comes first', { openScreens: ['planMission'] }, ['planMission/sync_current_org']],
  ['so does a running mission', { openScreens: ['missionDetail'], isAutoSync: false }, ['check_connection']],
  ['without automatic sync nothing is asked for', { isAutoSync: false }, []],
])('%s', (_, given, refresh) => {
  expect(enter(given)).toEqual(['verify_stored_tokens', ...refresh, ...AFTER]);
});

test('after a first sync with a connection, only the list is refreshed', () => {
  const refreshes = [false, true, true].map((isConnected) => enter({ isConnected })[1]);
  expect(refreshes).toEqual(['refresh_missions', 'refresh_missions', 'refresh_mission_list']);
  expect(enter({ organisationId: 6 })[1]).toBe('refresh_missions'); // the user has lost the selected organisation
});

test('a user who is not signed in is asked to sign in', () => {
  expect(enter({ isAuthenticated: false, isFromAirspaceCheck: true })).toEqual([
    'on_verify',
    'nav_to_interaction_view',
    'verify_stored_tokens',
  ]);
});
