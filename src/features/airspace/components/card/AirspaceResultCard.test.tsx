import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import type { UnknownAction } from '@reduxjs/toolkit';
import { act, fireEvent, screen } from '@testing-library/react';
import type { ComponentProps, ReactNode } from 'react';
import { takeEvery } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { setAccessToken } from '@/core/tokens';
import { startAirspaceCheckLoading, stopAirspaceCheckLoading } from '@/features/asyncState/actions';
import { getCircleCenter } from '@/features/map/rules/circles';
import { upsertLotams } from '@/features/notices/actions';
import { OperatingRequirement } from '@/features/notices/types';
import { updateGeneralMissionDetails } from '@/features/planMission/actions/draft';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { PlanMissionTitles } from '@/features/planMission/types';
import { alerts } from '@/platform/alerts';
import type { DateTimePicker } from '@/platform/dateTimePicker';
import { buildOrganisation } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { startFakeServer } from '@/testing/fakeServer';
import { DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { pass } from '@/testing/pass';
import { button, press } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { initiateFetchNoticeAirspace, refreshAirspaceCheckQuery, updateAirspaceCheckSettingTime } from '../../actions';
import { airspaceRoot } from '../../sagas/root';
import { getAirspaceCheckParameters } from '../../selectors';
import { type AirspaceState, FlightStatus, RuleOutcome } from '../../types';
import { AirspaceContent } from '../screen/AirspaceContent';
import { AirspaceResultCard } from './AirspaceResultCard';

let mockIsLandscape = false;
let mockPicker: ComponentProps<typeof DateTimePicker>;
jest.mock('@/components/hooks/useWindow', () => ({
  useWindow: () => ({ width: 600, height: 600, isLandscape: mockIsLandscape }),
}));
jest.mock('@/platform/dateTimePicker', () => ({
  DateTimePicker: (props: typeof mockPicker) => {
    mockPicker = props;
    return null;
  },
}));

const WINDOW = { startTime: '2030-05-01T00:00:00Z', endTime: '2030-05-01T01:00:00Z' };
const reason = { type: 'AERODROME', identifier: 'YBBB', subClass: '', name: 'Near the lake', message: '' };
const CHECKED: Partial<AirspaceState> = {
  jurisdiction: 'AUS',
  timezone: 'Australia/Brisbane',
  queryFeatures: [initCircle(DAM, 50)],
  airspaceCheckParameters: { ...WINDOW, duration: 1, ruleset: 'EXCLUDED', maximumHeight: 250, radius: 50 },
  airspaceResult: {
    flightStatus: FlightStatus.CAN_FLY,
    timeZone: 'Australia/Brisbane',
    announcementList: ['Fire season'],
    ruleOutcomes: [
      { code: 'B', outcome: RuleOutcome.BLOCK },
      { code: '2', outcome: RuleOutcome.BLOCK, reason: [reason] },
      { code: '2', outcome: RuleOutcome.BLOCK },
      { code: '5', outcome: RuleOutcome.AUTHORISATION_REQUIRED },
      { code: '6', outcome: RuleOutcome.AUTHORISATION_REQUIRED },
    ],
    ruleMessages: { 2: { name: 'Aerodromes', blockMessage: 'Too close' }, 5: { name: 'Permit', adviseMessage: 'Ask' } },
    aerodromes: { YBBB: { code: 'YBBB', name: 'Burrow Lake', operator: '', contacts: [], frequencies: [] } },
  },
};

const drawOnRoute = (
  app: Parameters<typeof drawWith>[0],
  route: { name: string; params?: object },
  screen: ReactNode,
) => {
  const navigation = { isFocused: () => true, addListener: () => () => {} };
  drawWith(
    app,
    <NavigationContext value={navigation as never}>
      <NavigationRouteContext value={{ key: 'map', ...route }}>{screen}</NavigationRouteContext>
    </NavigationContext>,
  );
};

const open = async ({ isLandscape = false, isUnsupported = false, previousRouteName = 'home' } = {}) => {
  mockIsLandscape = isLandscape;
  const checks = jest.fn();
  const onRadius = jest.fn();
  function* watchChecks() {
    yield* takeEvery(refreshAirspaceCheckQuery, ({ payload }) => checks(payload.queryFeatures));
  }
  const app = await startApp([watchChecks], { ...signedIn, AirspaceReducer: CHECKED });
  drawOnRoute(
    app,
    { name: 'missionLocation', params: { previousRouteName } },
    <AirspaceResultCard
      isUnsupported={isUnsupported}
      onToggleAirspaceInfoButton={jest.fn()}
      applyRadiusChangeToFlightArea={onRadius}
    />,
  );
  return { app, checks, onRadius, parameters: () => app.select(getAirspaceCheckParameters) };
};

afterEach(() => jest.useRealTimers());

const choose = (name: string) => fireEvent.click(screen.getByRole('radio', { name }));
const pick = (row: RegExp, time: string) => {
  press(row);
  for (const _ of ['day', 'time']) act(() => mockPicker.onConfirm(new Date(time)));
};

test('an unsupported place shows no verdict and no conditions to change', async () => {
  await open({ isUnsupported: true });
  expect(screen.getByText('UNSUPPORTED AIRSPACE')).toBeTruthy();
  expect(screen.queryByText('BLOCK')).toBeNull();
  expect(button(/^Flight height/).getAttribute('aria-disabled')).toBe('true');
});

test('the previous verdict is hidden while a check runs', async () => {
  const { app } = await open();
  act(() => void app.dispatch(startAirspaceCheckLoading()));
  expect(screen.queryByText('CLEAR FOR TAKEOFF')).toBeNull();
  act(() => void app.dispatch(stopAirspaceCheckLoading()));
  expect(screen.getByText('CLEAR FOR TAKEOFF')).toBeTruthy();
});

test('on an open map, the verdict disappears when its time window has passed', async () => {
  const app = await startApp([], { ...signedIn, AirspaceReducer: CHECKED });
  jest.useFakeTimers({ now: new Date('2030-05-01T00:59:00Z') });
  await act(async () => drawOnRoute(app, { name: 'airspace' }, <AirspaceContent onNavBack={jest.fn()} />));
  press('Airspace check result');
  screen.getByText('CLEAR FOR TAKEOFF');
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(screen.queryByText('CLEAR FOR TAKEOFF')).toBeNull();
  screen.getByText('No current airspace check');
});

test('a failed LOTAM search is reported until the next view of the map fetches them', async () => {
  await setAccessToken('token');
  const organisationList = [buildOrganisation({ featureFlags: [FeatureFlag.LOTAMS] })];
  const server = startFakeServer({ 'POST /mobileapi/airspace/check': () => CHECKED.airspaceResult });
  const app = await startApp([airspaceRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, organisationList },
    AirspaceReducer: { ...CHECKED, lastLotamSearchGeometry: squareAround(DAM) },
  });
  jest.useFakeTimers({ now: new Date(WINDOW.startTime) });
  drawOnRoute(
    app,
    { name: 'airspace' },
    <AirspaceResultCard isUnsupported={false} onToggleAirspaceInfoButton={jest.fn()} />,
  );
  const failure = () => screen.queryByText('The LOTAMs could not be fetched. Some may be missing.');
  const dispatch = (action: UnknownAction) =>
    act(async () => {
      app.dispatch(action);
      await pass(2);
    });
  await dispatch(refreshAirspaceCheckQuery([initCircle(DAM, 50)]));
  expect(failure()).toBeTruthy();
  await dispatch(startAirspaceCheckLoading());
  expect(failure()).toBeNull();
  const shown = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  press('Plan');
  expect(shown).toHaveBeenCalledWith('The airspace is still being checked. Please wait a moment and try again.');
  await dispatch(stopAirspaceCheckLoading());
  server.on('QUERY findNotices', { findNotices: { count: 0, results: [] } });
  await dispatch(initiateFetchNoticeAirspace(squareAround(DAM)));
  expect(failure()).toBeNull();
});

test('the current ruleset starts no check, an unclear height is not saved, an empty one is the default', async () => {
  const { checks, parameters } = await open();
  press('Ruleset: Ex-Cat');
  choose('Ex-Cat - Excluded RPA');
  expect(checks).not.toHaveBeenCalled();
  press('Flight height: 250 ft');
  const enter = (value: string) => fireEvent.change(screen.getByLabelText('Manually Enter'), { target: { value } });
  enter('1,200');
  press('Save');
  expect(checks).not.toHaveBeenCalled();
  enter('');
  press('Save');
  expect(parameters()?.maximumHeight).toBe(400);
  expect(checks).toHaveBeenCalledTimes(1);
});

test('without a marker, a new radius is drawn around the flight area', async () => {
  const { checks, onRadius } = await open();
  press('Flight radius: 50 m');
  choose('200m');
  const [circle] = checks.mock.lastCall[0];
  expect([getCircleCenter(circle.geometry), circle.properties.radiusMetres]).toEqual([DAM, 200]);
  expect(onRadius).toHaveBeenCalledWith(200, circle);
});

test('a time window of a whole day cannot be saved, a shorter one can', async () => {
  const { checks, parameters } = await open();
  press(/^Time window/);
  pick(/^End/, '2030-05-02T00:00:00Z');
  expect(screen.getByText('Please ensure the duration does not exceed 24 hours')).toBeTruthy();
  press('Save');
  expect(parameters()).toMatchObject(WINDOW);
  pick(/^End/, '2030-05-01T23:59:00Z');
  press('Save');
  expect(parameters()).toMatchObject({ endTime: '2030-05-01T23:59:00.000Z', duration: null });
  expect(checks).toHaveBeenCalledTimes(1);
});

test('after a restart, a tap on the map still checks the time window that was picked', async () => {
  const airspaceCheckParameters = { ...CHECKED.airspaceCheckParameters, duration: null };
  const app = await startApp([], { AirspaceReducer: { ...CHECKED, airspaceCheckParameters } } as never);
  await act(async () => drawOnRoute(app, { name: 'airspace' }, <AirspaceContent onNavBack={jest.fn()} />));
  await act(async () => window.device.map?.('Airspace map')?.press(DAM));
  expect(app.select(getAirspaceCheckParameters)).toMatchObject(WINDOW);
});

test('a longer window is not shown as "Next 1hr", even if that duration is stored', async () => {
  const { app } = await open();
  press(/^Time window/);
  expect(screen.getByRole('radio', { checked: true }).textContent).toBe('Next 1hr');
  act(() => void app.dispatch(updateAirspaceCheckSettingTime(WINDOW.startTime, '2030-05-01T09:00:00Z', 1)));
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
});

test.each([false, true])(
  '"Save" also writes the time window to the plan, "Cancel" does not; landscape: %s',
  async (isLandscape) => {
    const { app, checks } = await open({ isLandscape, previousRouteName: 'planMission' });
    const plan = app.select(getNewMissionDetails);
    const pickWindow = (picked: [RegExp, string][], button: string) => {
      press(/^Time window/);
      for (const [row, time] of picked) pick(row, time);
      press(button);
    };
    pickWindow([[/^End/, '2030-05-01T05:30:00Z']], 'Cancel');
    expect(app.select(getNewMissionDetails)).toBe(plan);
    expect(checks).not.toHaveBeenCalled();
    pickWindow([[/^End/, '2030-05-01T05:30:00Z']], 'Save');
    const planned = { missionDate: '2030-05-01T00:00:00.000Z', missionEstimatedTime: 5.5 * 3600 };
    expect(app.select(getNewMissionDetails)).toMatchObject(planned);
    pickWindow([[/^Start/, '2030-05-01T02:00:00Z']], 'Save');
    const later = { missionDate: '2030-05-01T02:00:00.000Z', missionEstimatedTime: 3.5 * 3600 };
    expect(app.select(getNewMissionDetails)).toMatchObject(later);
    expect(checks).toHaveBeenCalledTimes(2);
  },
);

test.each([
  ['an overdue plan begins now', '2020-01-01T00:00:00.000Z', '2030-05-01T00:00:00.000Z'],
  ['a plan that would be over by now begins now', '2030-04-30T21:00:00.000Z', '2030-05-01T00:00:00.000Z'],
  ['a plan for later keeps its start', '2030-05-02T00:00:00.000Z', '2030-05-02T00:00:00.000Z'],
])('after "Next 2hrs" %s', async (_, missionDate, expected) => {
  const { app } = await open({ previousRouteName: 'planMission' });
  jest.useFakeTimers({ now: new Date(WINDOW.startTime) });
  const { TITLE_PLANNED_TIME, TITLE_ESTIMATED_TIME } = PlanMissionTitles;
  act(() => void app.dispatch(updateGeneralMissionDetails(TITLE_PLANNED_TIME, missionDate)));
  act(() => void app.dispatch(updateGeneralMissionDetails(TITLE_ESTIMATED_TIME, 8 * 3600)));
  press(/^Time window/);
  choose('Next 2hrs');
  expect(app.select(getNewMissionDetails)).toMatchObject({ missionDate: expected, missionEstimatedTime: 7200 });
});

test('after "Next 2hrs" a picked end belongs to the new start', async () => {
  const { parameters } = await open();
  jest.useFakeTimers({ now: new Date('2030-05-01T03:00:00Z') });
  press(/^Time window/);
  choose('Next 2hrs');
  press(/^Time window/);
  pick(/^End/, '2030-05-01T08:00:00Z');
  press('Save');
  expect(parameters()).toMatchObject({ startTime: '2030-05-01T03:00:00Z', endTime: '2030-05-01T08:00:00.000Z' });
});

test.each([false, true])('a rule leads to its reasons and back; landscape: %s', async (isLandscape) => {
  await open({ isLandscape });
  expect(screen.getByText('Fire season')).toBeTruthy();
  press('ADVISE, 1', 'BLOCK, 2', 'Aerodromes', /Near the lake/);
  await screen.findByText('YBBB Burrow Lake');
  press('OK');
  await screen.findByText('Too close');
});

test.each([false, true])('shows every rule and announcement; landscape: %s', async (isLandscape) => {
  await open({ isLandscape });
  for (const text of [/Fire season/, /ADVISE/, /BLOCK/]) expect(screen.getAllByText(text)).not.toEqual([]);
});

test('a notice that forbids flying in the checked area overrides the result', async () => {
  const { app } = await open();
  screen.getByText('CLEAR FOR TAKEOFF');
  const notice = buildNotice({ operatingRequirement: OperatingRequirement.BLOCK });
  await act(async () => app.dispatch(upsertLotams([notice], 5)));
  screen.getByText('YOU CANNOT FLY HERE');
});
