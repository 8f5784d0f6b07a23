import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { takeEvery } from 'typed-redux-saga';
import { setImpacts, setInvolvement } from '@/features/incidentReports/actions';
import { Impacts } from '@/features/incidentReports/types';
import { PropulsionSystem } from '@/features/maintenance/types';
import { updateMissionForBackUpError, updateMissionResultForBackup } from '@/features/missions/actions/copies';
import { selectMission, updateMissions } from '@/features/missions/actions/list';
import { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import {
  getCurrentMissionResult,
  getCurrentMissionSubStep,
  getCurrentSortie,
} from '@/features/missions/selectors/currentResult';
import { getMissionViewMode } from '@/features/missions/selectors/results';
import { type DisplayableMission, MissionOutcome, type MissionResult, MissionStatus } from '@/features/missions/types';
import type { MissionStepsProps } from '@/features/missionWorkflow/components/host';
import { DisplayState, MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { getNavigationHistory, navigate, navigationRef } from '@/navigation/service/navigation';
import { getMissionDetailsState } from '@/store/rootState';
import {
  buildCraft,
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildSortie,
  DEVICE_ID,
} from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { OnPhone, press } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { updateSortieDetails } from '../actions/flights';
import { fetchBatterySets } from '../actions/screen';
import { missionDetailsRoot } from '../sagas/root';
import { MissionDetails } from './MissionDetails';

// The panel, the cards and the map have tests of their own. Here the panel only records its props.
const mockPanel = jest.fn((_: MissionStepsProps) => null);
jest.mock('@/features/missionWorkflow/components/MissionSteps', () => ({
  MissionSteps: (props: MissionStepsProps) => mockPanel(props),
}));
jest.mock('../components/cards/AccordionView', () => ({ AccordionView: () => null }));
jest.mock('../components/map/MapView', () => ({ MapView: () => null }));

const Stack = createNativeStackNavigator();
const Other = () => null;
const MainStack = () => (
  <Stack.Navigator screenOptions={{ headerShown: false }}>
    <Stack.Screen name="home" component={Other} />
    <Stack.Screen name="missionDetail" component={MissionDetails} />
    <Stack.Screen name="settings" component={Other} />
    <Stack.Screen name="incidentReport" component={Other} />
  </Stack.Navigator>
);

const { FLYING, PREPARED, ACTIVATED, COMPLETED, CANCELLED } = MissionStatus;
const flying: Partial<MissionResult> = {
  status: FLYING,
  localPrimaryDeviceInfo: { ...buildDeviceEntry(), status: 'SYNCED' },
  missionStep: { missionMainStep: MissionMainStep.PRE_FLIGHT, missionSubStep: MissionSubStep.START_FLIGHT },
};

const open = async (result: Partial<MissionResult>, mission?: Partial<DisplayableMission>) => {
  cleanup();
  mockPanel.mockClear();
  startFakeServer();
  const actions: unknown[] = [];
  const record = function* () {
    yield* takeEvery('*', (action) => void actions.push(action));
  };
  const phone = await startApp([missionDetailsRoot, record], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission(mission)] },
    MissionResultsReducer: { missionResults: [buildMissionResult(result)] },
    MissionSelectionReducer: { currentMissionId: 1 },
  });
  jest.useFakeTimers();
  const routes = [{ name: 'mainStack', state: { routes: [{ name: 'home' }, { name: 'missionDetail' }] } }];
  render(
    <OnPhone store={phone.store}>
      <NavigationContainer ref={navigationRef} initialState={{ routes }}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="mainStack" component={MainStack} />
        </Stack.Navigator>
      </NavigationContainer>
    </OnPhone>,
  );
  await act(async () => {});
  return { ...phone, actions };
};

const panel = async () => {
  await waitFor(() => expect(mockPanel).toHaveBeenCalled());
  return mockPanel.mock.lastCall?.[0] as MissionStepsProps;
};
const routes = () => getNavigationHistory()?.allRoutes.slice(1);
afterEach(() => jest.useRealTimers());

test.each<[string, Partial<MissionResult>, DisplayableMission['devices'], boolean]>([
  ['a prepared mission', { status: PREPARED }, [], true],
  ['an activated one', { status: ACTIVATED }, [], false],
  ['a completed one', { status: COMPLETED }, [], false],
  ['one that another device flies', { status: FLYING }, [buildDeviceEntry({ deviceIdentifier: 'other' })], false],
  ['one that this device flies', flying, [], false],
])('opening %s claims the primary role or not', async (_, result, devices, claims) => {
  const { actions } = await open(result, { devices });
  const expected = claims ? [registerMissionPrimaryDevice(1, true)] : [];
  expect(actions.filter(registerMissionPrimaryDevice.match)).toEqual(expected);
});

test('the back button closes the documentation, then the screen; under another screen it does nothing', async () => {
  await open(flying);
  press(/Bridge inspection/);
  expect(screen.queryByText('Tap to Open')).toBeNull();
  act(window.device.back);
  expect(screen.getByText('READY TO FLY')).toBeTruthy();

  act(() => navigate('settings'));
  act(window.device.back);
  expect(routes()).toEqual(['home', 'missionDetail', 'settings']);
  expect((await panel()).modalsSuppressed).toBe(true);

  act(navigationRef.goBack);
  act(window.device.back);
  expect(routes()).toEqual(['home']);
});

test('leaving the screen with open documentation resets the view mode, which instant missions use too', async () => {
  const { select } = await open(flying);
  press(/Bridge inspection/);
  expect(select(getMissionViewMode)).toBe(DisplayState.DOCUMENTATION);
  act(() => navigate('settings'));
  act(() => navigate('home'));
  expect(select(getMissionViewMode)).toBe(DisplayState.MISSION);
});

test('a completed mission offers its own unsent incident report, and no other', async () => {
  const { dispatch } = await open({ status: COMPLETED });
  act(() => void dispatch(setImpacts(Impacts.RPA_PAYLOAD_LOST, 1)));
  act(() => void dispatch(setInvolvement(2, 7, 41, null)));
  expect(screen.queryByText(/Unsent Incident Report/)).toBeNull();
  act(() => void dispatch(setInvolvement(1, 7, 41, null)));
  press(/Unsent Incident Report/);
  expect(routes()).toEqual(['home', 'missionDetail', 'incidentReport']);
});

test('a flight is aborted only on "Yes", and keeps changes made since the question was asked', async () => {
  const { dispatch, select } = await open({ ...flying, sorties: [buildSortie({ status: SortieStatus.STARTED })] });
  const { onAbortSortie } = await panel();
  act(onAbortSortie);
  press('No');
  expect(select(getCurrentSortie).status).toBe(SortieStatus.STARTED);
  act(onAbortSortie);
  act(() => void dispatch(updateSortieDetails(1, 1, { notes: 'Bird' })));
  press('Yes');
  expect(select(getCurrentSortie)).toMatchObject({
    status: SortieStatus.ABORTED,
    pilotId: 11,
    craftId: 21,
    notes: 'Bird',
  });
  expect(screen.queryByText('Abort Flight')).toBeNull();
});

test('a question that was closed by the one about a backup does not come back afterwards', async () => {
  const { dispatch } = await open(flying);
  act((await panel()).onAbortMission);
  screen.getByText('Abort Mission');
  for (const isMarked of [true, false]) act(() => void dispatch(updateMissionResultForBackup(1, isMarked)));
  expect(screen.queryByText('Abort Mission')).toBeNull();
});

test.each([
  [undefined, COMPLETED],
  [MissionOutcome.INCOMPLETE, CANCELLED],
])('a mission with the outcome %s ends as %s', async (outcome, status) => {
  const { select } = await open({ ...flying, outcome });
  act((await panel()).onEndMission);
  expect(select(getCurrentMissionResult)?.status).toBe(status);
});

test('a cancellation that is stored again keeps its time, which the server may already have', async () => {
  const actualEndTime = '2026-12-01T00:10:00Z';
  const { select } = await open({ ...flying, status: CANCELLED, outcome: MissionOutcome.INCOMPLETE, actualEndTime });
  act((await panel()).onEndMission);
  expect(select(getCurrentMissionResult)).toMatchObject({ status: CANCELLED, dirty: true, actualEndTime });
});

describe('a mission that cannot go on', () => {
  const marked = { ...flying, forBackup: true, originalMissionId: 1 };
  const untilSettled = () => act(() => jest.advanceTimersByTimeAsync(700));

  test('is not deleted by a tap right after the question has opened; once deleted, its screen is closed', async () => {
    const { select } = await open(marked);
    expect(screen.getByText(/See the Tamsell[\s\S]*Mission List screen/)).toBeTruthy();
    press('Delete');
    expect(select(getCurrentMissionResult)).not.toBeNull();
    await untilSettled();
    press('Delete');
    expect(select(getCurrentMissionResult)).toBeNull();
    await waitFor(() => expect(routes()).toEqual(['home']));
    expect(mockPanel).not.toHaveBeenCalled();
  });

  test('is deleted with an unsent flight only after the crew has confirmed that', async () => {
    const { select } = await open({
      ...marked,
      sorties: [buildSortie({ unsavedId: 'a', status: SortieStatus.COMPLETED })],
    });
    await untilSettled();
    const answer = async (text: string) => {
      press('Delete');
      const button = await screen.findByText(text);
      await act(async () => void fireEvent.click(button));
    };
    await answer('No');
    expect(select(getCurrentMissionResult)).toMatchObject({ sorties: [{ unsavedId: 'a' }] });
    await answer('Yes');
    await waitFor(() => expect(routes()).toEqual(['home']));
    expect(select(getCurrentMissionResult)).toBeNull();
  });

  test('can be landed before the crew is asked about a backup, which happens only if it is marked again', async () => {
    const { dispatch } = await open({ ...marked, sorties: [buildSortie({ status: SortieStatus.STARTED })] });
    expect(screen.queryByText('Back Up')).toBeNull();
    const { onEndSortie } = await panel();
    act(onEndSortie);
    expect(screen.queryByText('Back Up')).toBeNull();
    act(() => void dispatch(updateMissionResultForBackup(1, true)));
    expect(screen.getByText('Back Up')).toBeTruthy();
  });

  test('has its screen closed after a failed backup', async () => {
    const { dispatch } = await open(marked);
    act(() => void dispatch(updateMissionForBackUpError('error')));
    press('OK');
    expect(routes()).toEqual(['home']);
  });

  test('does not report the failed backup of another mission', async () => {
    const { dispatch } = await open(flying);
    act(() => void dispatch(updateMissionForBackUpError('error')));
    expect(screen.queryByText('OK')).toBeNull();
  });

  test('gets the battery sets of its backup', async () => {
    const { dispatch, actions } = await open(marked);
    act(() => void dispatch(selectMission(2)));
    expect(actions).toContainEqual(fetchBatterySets(2));
  });

  test('leads to the list when the office has deleted it', async () => {
    await open({ ...flying, status: MissionStatus.DELETED });
    expect(mockPanel).not.toHaveBeenCalled();
    press('OK');
    expect(routes()).toEqual(['home']);
  });

  test('leads to the list when the office has made it a draft again, and stays a draft', async () => {
    const { select } = await open({ status: MissionStatus.DRAFT });
    expect(screen.getByText('Mission Status Has Changed')).toBeTruthy();
    expect(mockPanel).not.toHaveBeenCalled();
    expect(select(getCurrentMissionResult)?.status).toBe(MissionStatus.DRAFT);
    press('OK');
    expect(routes()).toEqual(['home']);
  });

  test('says so when a refresh has removed it', async () => {
    const { dispatch } = await open({});
    act(() => void dispatch(updateMissions([], DEVICE_ID)));
    expect(screen.getByText('The mission is not available')).toBeTruthy();
    press('OK');
    expect(routes()).toEqual(['home']);
  });
});

describe("an RPA's tag", () => {
  const crafts = [buildCraft(), buildCraft({ id: 22, nfcUid: '04a1b2' })];
  const formResponses = { [WorkflowStep.WFS_PRE_FLIGHT]: [buildFormResponse()] };
  const hold = async (tagId: string, status: SortieStatus, craftId = 21) => {
    const { select } = await open(
      { ...flying, sorties: [buildSortie({ status, craftId, formResponses })] },
      { crafts },
    );
    act(() => window.device.nfc.holdTag(tagId));
    return select;
  };

  test('chooses it for a flight that has not begun, whose set-up and checks begin again', async () => {
    const select = await hold('04A1B2', SortieStatus.NOT_STARTED);
    expect([select(getCurrentSortie).craftId, select(getCurrentSortie).formResponses]).toEqual([22, {}]);
    expect(select(getCurrentMissionSubStep)).toBe(MissionSubStep.PRE_FLIGHT_CONFIGURATION);
  });

  test('of a fuel RPA removes the battery set from the flight', async () => {
    const type = { id: 31, make: '', model: '', compatibleBatteryTypeIdList: [] };
    const rpaTypes = { 31: { ...type, propulsionSystem: PropulsionSystem.FUEL } };
    const sorties = [buildSortie({ status: SortieStatus.NOT_STARTED, batterySetId: 61 })];
    const { select } = await open({ ...flying, sorties }, { crafts, rpaTypes });
    act(() => window.device.nfc.holdTag('04A1B2'));
    expect(select(getCurrentSortie)).toMatchObject({ craftId: 22, batterySetId: 0 });
  });

  test.each([
    ['of no RPA of the mission', 'FF', SortieStatus.NOT_STARTED, 21, false],
    ['of the chosen RPA', '04A1B2', SortieStatus.NOT_STARTED, 22, true],
    ['after the landing', '04A1B2', SortieStatus.COMPLETED, 21, true],
  ])('%s changes nothing', async (_, tagId, status, craftId, NFCStatus) => {
    const select = await hold(tagId, status, craftId);
    expect(select(getCurrentSortie)).toMatchObject({ craftId, formResponses });
    expect(select(getMissionDetailsState).NFCProps).toMatchObject({ NFCTagId: tagId, NFCStatus });
  });
});
