import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { combineReducers, configureStore, type Middleware, Tuple, type UnknownAction } from '@reduxjs/toolkit';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { normalizeError } from '@/core/errors';
import {
  startMissionListLoading,
  startMissionResultsMissionSyncing,
  startOrgDetailsLoading,
  startServerDocumentationLoading,
} from '@/features/asyncState/actions';
import { idlePlanMissionOrgStatus } from '@/features/asyncState/types';
import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { checkDeviceConnection } from '@/features/device/actions';
import { Impacts } from '@/features/incidentReports/types';
import type { InstantMissionResult } from '@/features/instantMission/types';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { missionListFetched } from '@/features/missions/actions/list';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { Permissions, Roles } from '@/features/organisations/types';
import { SortieStatus } from '@/features/sortie/types';
import { goBack, navigate, navigationRef } from '@/navigation/service/navigation';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import {
  buildDeviceEntry,
  buildMission,
  buildMissionResult,
  buildOrganisation,
  buildSortie,
  minute,
} from '@/testing/builders';
import { OnPhone } from '@/testing/screens';
import * as cards from '../components/card/MissionListItem';
import { MissionList } from './MissionList';

const Stack = createNativeStackNavigator();
const MainStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="home" component={MissionList} />
    <Stack.Screen name="missionDetail">{() => null}</Stack.Screen>
  </Stack.Navigator>
);
const user = { id: 11, firstName: 'Ada', lastName: 'Okafor', email: 'ada@example.com', phoneNumber: null };
const initial = combineReducers(reducers)(undefined, { type: 'start' });

type Slices = { [Slice in keyof RootState]?: Partial<RootState[Slice]> };

const open = async (
  missions: (Partial<DisplayableMission> & { local?: Partial<MissionResult> })[],
  slices: Slices = {},
) => {
  cleanup();
  const actions: UnknownAction[] = [];
  const record: Middleware = () => (next) => (action) => {
    actions.push(action as UnknownAction);
    return next(action);
  };
  const given: Slices = {
    AuthReducer: { user, loginUserList: [{ id: 11, onboardingDone: true }] as never },
    NativeCapabilitiesReducer: { isConnected: true },
    MissionListReducer: {
      organisationList: [buildOrganisation()],
      orgSelected: 5,
      orgUpdatedAt: { 5: minute(0) },
      missionList: missions.map(({ local: _, ...fields }) => buildMission(fields)),
    },
    MissionResultsReducer: {
      missionResults: missions.map(({ id, local }) => buildMissionResult({ id, ...local })),
    },
  };
  const preloadedState = Object.fromEntries(
    Object.entries(initial).map(([name, slice]) => [
      name,
      { ...slice, ...given[name as keyof RootState], ...slices[name as keyof RootState] },
    ]),
  ) as RootState;
  const store = configureStore({
    reducer: combineReducers(reducers),
    preloadedState,
    middleware: () => new Tuple(record),
  });
  render(
    <OnPhone store={store}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator>
          <Stack.Screen name="mainStack" component={MainStack} />
        </Stack.Navigator>
      </NavigationContainer>
    </OnPhone>,
  );
  await act(async () => {});
  actions.length = 0;
  return { store, actions, types: () => actions.map(({ type }) => type) };
};

// Searching by role and name takes a second each in jsdom, so that is left to the end-to-end tests.
const find = (name: string | RegExp) => screen.queryByLabelText(name) ?? screen.getByText(name);
const press = (name: string | RegExp) => act(async () => void fireEvent.click(find(name)));
const answer = async (button: string) => {
  const text = document.querySelector('[role=alertdialog]')?.textContent;
  await press(button);
  return text;
};

const { FLYING, READY_TO_FLY, DRAFT } = MissionStatus;
const claim = { ...buildDeviceEntry(), status: 'SYNCED' as const };

test('a change of one mission renders only its own card again', async () => {
  const drawn = jest.spyOn(cards, 'MissionListItem');
  const { store } = await open([1, 2, 3].map((id) => ({ id, name: `Pier ${id}` })));
  expect(screen.getAllByText(/^Pier/)).toHaveLength(3);
  drawn.mockClear();
  act(() => void store.dispatch(updateMissionResult(buildMissionResult({ id: 2, dirty: true }))));
  expect(drawn.mock.calls.map(([{ entry }]) => entry.mission.id)).toEqual([2]);
  drawn.mockRestore();
});

test('on the return to the home screen the list is as it was left, and waiting work is sent', async () => {
  const { types } = await open([{ id: 1, name: 'Dam' }]);
  const card = screen.getByText('Dam');
  await act(async () => navigate('missionDetail'));
  expect(types()).toEqual([]);
  await act(async () => navigate('home'));
  expect(screen.getByText('Dam')).toBe(card);
  expect(types().filter((type) => type.includes('refresh'))).toEqual(['refresh_mission_list']);
});

test('the list is fetched once when the connection returns, also while another screen is open', async () => {
  const { store, types } = await open([{ id: 1 }]);
  const refreshes = () => types().filter((type) => type.includes('refresh'));
  const connect = (isConnected: boolean) => act(() => void store.dispatch(checkDeviceConnection(isConnected)));
  connect(false);
  connect(true);
  expect(refreshes()).toEqual(['refresh_mission_list']);
  act(() => void store.dispatch(missionListFetched(new Date().toISOString())));
  connect(true);
  await act(async () => navigate('missionDetail'));
  await act(async () => goBack());
  expect(refreshes()).toHaveLength(1);
  await act(async () => navigate('missionDetail'));
  connect(false);
  connect(true);
  expect(refreshes()).toHaveLength(1);
  await act(async () => goBack());
  expect(refreshes()).toHaveLength(2);
});

test.each([
  ['the organisations', { organisationList: [], orgSelected: null }],
  ['the planning data', { orgUpdatedAt: {} }],
])(
  'a first sync that was interrupted before it brought %s is repeated when the connection returns',
  async (_, list) => {
    const { store, types } = await open([], { MissionListReducer: list });
    for (const isConnected of [false, true]) act(() => void store.dispatch(checkDeviceConnection(isConnected)));
    expect(types().filter((type) => type.includes('refresh'))).toEqual(['refresh_missions']);
  },
);

test('a card that fails to render does not affect the others and still opens its mission', async () => {
  const errors = jest.spyOn(console, 'error').mockImplementation(() => {});
  const broken = {
    id: 1,
    latestApproval: { approvedBy: null } as never,
    discussions: null as never,
    name: {} as never,
  };
  const { types, store } = await open([broken, { id: 2, name: 'Whole' }]);
  expect(screen.getByText('Whole')).toBeTruthy();
  await press(/Your mission data is safe/);
  expect(types()).toContain('show_mission');
  expect(store.getState().CrashLogReducer.crashes).toMatchObject([{ boundary: 'card', missionId: 1 }]);
  errors.mockRestore();
});

describe('a tap', () => {
  test('on a mission opens it', async () => {
    const { actions } = await open([{ id: 1, name: 'Dam' }]);
    await press('Dam');
    expect(actions).toMatchObject([{ type: 'show_mission', payload: { missionId: 1, orgId: 5 } }]);
  });

  test('on a copy that the server refuses always asks what to do with it', async () => {
    const forBackup = { forBackup: true, originalMissionId: 1 };
    const { types } = await open([{ id: 1, name: 'Dam', featureLevel: 3, local: forBackup }]);
    await press('Dam');
    expect(screen.getByText(/You may delete this mission or create a backup of it/)).toBeTruthy();
    await press('Back Up');
    expect(types()).toEqual(['update_mission_for_back_up_is_flying', 'init_mission_for_backup']);
    expect(screen.queryByText('Back Up')).toBeNull();
  });

  test('no longer asks that once the server accepts the mission again', async () => {
    const { store } = await open([{ id: 1, name: 'Dam', local: { forBackup: true, originalMissionId: 1 } }]);
    await press('Dam');
    const [marked] = store.getState().MissionResultsReducer.missionResults;
    act(() => void store.dispatch(updateMissionResult({ ...(marked as MissionResult), forBackup: undefined })));
    expect(screen.queryByText('Back Up')).toBeNull();
  });

  test('on such a copy with a flight in the air opens the mission first', async () => {
    const sorties = [buildSortie({ status: SortieStatus.STARTED })];
    const local = { forBackup: true, originalMissionId: 1, status: FLYING, localPrimaryDeviceInfo: claim, sorties };
    const { types } = await open([{ id: 1, name: 'Dam', local }]);
    await press('Dam');
    expect(types()).toEqual(['show_mission']);
  });

  test('on a draft opens its plan', async () => {
    const draft = {
      status: DRAFT,
      draftDetails: { ...initial.PlanMissionReducer.newMissionDetails, organisationId: 5 },
    };
    const { types } = await open([{ id: 1, status: DRAFT, local: draft }], {
      MissionListReducer: { statusFilter: 'DRAFT' },
    });
    await press(/Saved to device/);
    expect(types()).toEqual(['start_loading_draft_for_planning']);
  });

  test.each([
    ['is made for a newer app', { featureLevel: 3 }, /Please check for an update/],
    ['waits while another one is flown', {}, /Please complete flying mission!/],
  ])('on a mission that %s says so', async (_, mission, text) => {
    const { types } = await open([
      { id: 1, name: 'Dam', ...mission },
      { id: 2, name: 'Levee', local: { status: FLYING } },
    ]);
    await press('Dam');
    expect(await answer('OK')).toMatch(text);
    expect(types()).toEqual([]);
  });
});

test('the list tells how many missions have ended on this device but not on the server', async () => {
  const ended = { status: MissionStatus.AWAITING_SYNC, local: { status: MissionStatus.COMPLETED, dirty: true } };
  await open([
    { ...ended, id: 1 },
    { ...ended, id: 'a' },
    { id: 2, local: ended.local },
  ]);
  screen.getByText('You have 2 unsynced missions on this device');
});

test('pulling the list down syncs, and opens nothing', async () => {
  const { actions } = await open([{ id: 1, name: 'Dam' }]);
  const card = screen.getByText('Dam');
  fireEvent.mouseDown(card, { clientY: 100 });
  fireEvent.mouseMove(card, { clientY: 200 });
  fireEvent.mouseUp(card);
  fireEvent.click(card);
  expect(actions).toMatchObject([{ type: 'update_pull_refresh_status', payload: { pullRefreshStatus: true } }]);
});

test('background work does not block the list, and the list keeps its place while a mission opens', async () => {
  const { store } = await open([{ id: 1, name: 'Dam' }]);
  const start = (action: UnknownAction) => act(async () => void store.dispatch(action));
  await start(startMissionListLoading());
  await start(startServerDocumentationLoading());
  expect(screen.queryByLabelText('Loading')).toBeNull();
  expect(screen.getByRole('heading', { name: 'Harbour Survey' })).toBeTruthy();

  await press('Drafts');
  expect(screen.getByText('Missions Syncing...')).toBeTruthy();
  await press('Missions');
  expect(screen.queryByText('Missions Syncing...')).toBeNull();

  const shown = screen.getByText('Dam');
  await start(startMissionResultsMissionSyncing());
  expect(screen.getByText('Loading Mission...')).toBeTruthy();
  expect(screen.getByText('Dam')).toBe(shown);
  expect(shown.closest('[aria-hidden=true]')).toBeTruthy();
});

test('without a connection the user can go back from the drafts to the missions', async () => {
  await open([{ id: 1, name: 'Dam' }], {
    NativeCapabilitiesReducer: { isConnected: false },
    MissionListReducer: { statusFilter: 'DRAFT' },
  });
  const chosenTab = () => document.querySelector('[role=tablist] > [aria-selected=true]')?.textContent;
  expect(chosenTab()).toBe('Drafts');
  await press('Missions');
  expect(chosenTab()).toBe('Missions');
  expect(screen.getByText('Dam')).toBeTruthy();
});

test.each([
  [true, 1],
  [false, 0],
])(
  'the notice that missions will refresh on reconnection is shown only with auto sync: %s',
  async (isAutoSync, notices) => {
    await open([{ id: 1 }], {
      NativeCapabilitiesReducer: { isConnected: false },
      SystemSettingsReducer: { isAutoSync },
    });
    expect(screen.queryAllByText(/your missions will refresh/)).toHaveLength(notices);
  },
);

test('a stored organisation without a name can be chosen like any other', async () => {
  const nameless = buildOrganisation({ id: 6, name: null as never });
  const { store } = await open([{ id: 1 }], {
    MissionListReducer: { organisationList: [buildOrganisation(), nameless] },
  });
  await press('Menu');
  await press(/^Switch/);
  expect(screen.getByLabelText('Organisation 6').getAttribute('aria-selected')).toBe('false');
  await press('Organisation 6');
  expect(store.getState().MissionListReducer.orgSelected).toBe(6);
});

test('while organisations are fetched, one whose data is on the device can be chosen', async () => {
  const others = [6, 7].map((id) => buildOrganisation({ id, name: `Team ${id}` }));
  const { store } = await open([{ id: 1 }], {
    MissionListReducer: { organisationList: [buildOrganisation(), ...others], orgUpdatedAt: { 6: minute(0) } },
    AsyncStateReducer: { orgDetails: { ...initial.AsyncStateReducer.orgDetails, loadingOrgIds: [6, 7] } },
  });
  const selected = () => store.getState().MissionListReducer.orgSelected;
  await press('Menu');
  await press(/^Switch/);
  await press('Team 7');
  expect(selected()).toBe(5);
  await press('Team 6');
  expect(selected()).toBe(6);
});

// ---- logging out

const photo = { entityId: 1, entityType: 'Mission', status: StoredAttachmentStatus.REQUIRES_UPLOADING };

test.each<[string, Slices, string, string]>([
  [
    'a photo',
    { AttachmentReducer: { attachmentList: [photo as StoredAttachment] } },
    'You have unsynced data',
    'If you log out you will lose any unsynced data',
  ],
  [
    'an incident report that was begun',
    { IncidentReportReducer: { marked: [Impacts.RPA_PAYLOAD_LOST] } },
    'You have an unfinished incident report',
    'You have an unfinished incident reportIf you log out you will lose it',
  ],
])('a logout that would only lose %s asks first', async (_, held, title, warning) => {
  const { types } = await open([{ id: 1 }], held);
  await press('Menu');
  expect(screen.getByText(`${title} on this device`)).toBeTruthy();
  await press('Logout');
  expect(await answer('Cancel')).toContain(warning);
  expect(types()).toEqual([]);
  await press('Logout');
  await answer('Yes');
  expect(types()).toEqual(['logout_user']);
});

const flying = buildMissionResult({ status: FLYING, localPrimaryDeviceInfo: claim });

test.each<[string, Partial<RootState['MissionResultsReducer']>]>([
  ['a flight', { missionResults: [{ ...flying, sorties: [buildSortie({ status: SortieStatus.STARTED })] }] }],
  ['an instant flight', { missionResults: [flying], instantMissionResult: flying as InstantMissionResult }],
])('a logout during %s asks first, even if everything has been sent', async (_, results) => {
  const { types } = await open([{ id: 1 }], { MissionResultsReducer: results });
  await press('Menu');
  await press('Logout');
  expect(await answer('Cancel')).toContain('You have a flight in the air');
  expect(types()).toEqual([]);
});

test('a user without an organisation can log out', async () => {
  const { types } = await open([], { MissionListReducer: { organisationList: [], orgSelected: 'INVALID' } });
  expect(screen.getByText(/Organisations did not load/)).toBeTruthy();
  await act(async () => void fireEvent.click(screen.getAllByText('Logout').at(-1) as HTMLElement));
  expect(types()).toEqual(['logout_user']);
});

test('organisations that have not arrived can be fetched again, and no missing permission is reported', async () => {
  const { types } = await open([], { MissionListReducer: { organisationList: [], orgSelected: null } });
  expect(screen.queryByText('No Mission Permissions')).toBeNull();
  await press('Try again');
  expect(types()).toEqual(['refresh_missions']);
});

test.each<[string, Partial<RootState['MissionListReducer']>]>([
  ['while the organisations have not arrived', { organisationList: [] }],
  ['whose organisation is not among them', { organisationList: [buildOrganisation({ id: 6 })] }],
  ['whose organisation was withdrawn', { organisationList: [buildOrganisation({ id: 6 })], orgSelected: 'INVALID' }],
])('a running mission %s can be opened, and the failure is shown', async (_, slice) => {
  const { types } = await open([{ id: 1, name: 'Dam', local: { status: FLYING } }], { MissionListReducer: slice });
  expect(screen.queryByText(/is Not Setup|Can't find/)).toBeNull();
  expect(screen.getByText(/Failed to refresh mission list/)).toBeTruthy();
  await press('Dam');
  expect(types()).toEqual(['show_mission']);
});

test.each([
  ['has lost its setup', { setup: false }],
  [
    'takes the crew for pilots no more',
    {
      roles: [Roles.PLANNER],
      permissions: [Permissions.MISSION_VIEW, Permissions.MISSION_ADD, Permissions.MISSION_SUBMIT],
    },
  ],
])(
  'when the organisation %s, a flight in the air can still be landed, and nothing else is listed',
  async (_, change) => {
    const { types } = await open(
      [
        { id: 1, name: 'Dam', local: { status: FLYING, localPrimaryDeviceInfo: claim } },
        { id: 2, name: 'Pier', local: { status: FLYING } },
      ],
      { MissionListReducer: { organisationList: [buildOrganisation(change)] } },
    );
    expect(screen.getByText(/is Not Setup/)).toBeTruthy();
    expect(screen.queryByText('Pier')).toBeNull();
    await press('Dam');
    expect(types()).toEqual(['show_mission']);
  },
);

test('a flight of a mission that was planned offline says in which organisation it is', async () => {
  const organisationList = [buildOrganisation(), buildOrganisation({ id: 6, name: 'Ridge Survey' })];
  await open([{ id: 'a', organisationId: 6, organisationName: undefined, local: { status: FLYING } }], {
    MissionListReducer: { organisationList },
  });
  expect(screen.getByText(/Mission in progress in Ridge Survey!/)).toBeTruthy();
});

// ---- planning

const planner = buildOrganisation({ permissions: [Permissions.MISSION_VIEW, Permissions.MISSION_ADD] });
const failed = { ...idlePlanMissionOrgStatus, status: 'error' as const, error: normalizeError('Broken.') };

test('if no plan can be started, the app explains why and can fetch the missing data again', async () => {
  const { types } = await open([{ id: 1, local: { status: READY_TO_FLY } }], {
    MissionListReducer: { organisationList: [planner] },
    AsyncStateReducer: { planMission: { ...initial.AsyncStateReducer.planMission, orgStatus: { 5: failed } } },
  });
  await press('Plan a mission');
  expect(screen.getByText('Broken. Tap Retry to try again.')).toBeTruthy();
  await press('Retry');
  expect(types()).toEqual(['clear_mission_planning_error', 'fetch_mission_planning_details_for_org']);
  expect(screen.queryByText('Retry')).toBeNull();
});

test('during the first fetch no plan can be started, and the app says that the data is loading', async () => {
  const pilot = { ...planner, roles: [Roles.PILOT] };
  const { store } = await open([{ id: 1 }], { MissionListReducer: { organisationList: [pilot] } });
  act(() => void store.dispatch(startOrgDetailsLoading()));
  await press('Plan a mission');
  expect(screen.getByText('Loading Mission Planning')).toBeTruthy();
});

test('a new user sees the slides once', async () => {
  const { types } = await open([{ id: 1, name: 'Dam' }], { AuthReducer: { loginUserList: [] } });
  expect(screen.queryByText('Dam')).toBeNull();
  await press('GOT IT');
  expect(screen.getByText('Dam')).toBeTruthy();
  expect(types()).toEqual(['write_login_user', 'post_preferences_onboarding']);
});
