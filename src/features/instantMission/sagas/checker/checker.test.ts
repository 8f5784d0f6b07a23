import type { NavigationState } from '@react-navigation/native';
import { takeEvery } from 'typed-redux-saga';
import * as tokens from '@/core/tokens';
import { getInstantMissionAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { checkDeviceConnection, storeCurrentLocationFromOtherSource } from '@/features/device/actions';
import { logoutUser, updateLastNavBeforeVerification, userChanged } from '@/features/login/actions';
import { verificationRoot } from '@/features/login/sagas/root';
import { pilotChangesOrganisation, updateMissions } from '@/features/missions/actions/list';
import { MissionStatus, TimeOfDay } from '@/features/missions/types';
import { Audience, type Notice, OperatingRequirement } from '@/features/notices/types';
import { updateTimezone } from '@/features/planMission/actions/draft';
import { getMissionPlanningDetailsSuccess } from '@/features/planMission/actions/organisation';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { updateIsAutoSync } from '@/features/settings/actions';
import * as navigation from '@/navigation/service/navigation';
import { oidc } from '@/platform/oidc';
import { position } from '@/platform/position';
import { buildMission, DEVICE_ID, minute } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { after, lostReply, refusal, startFakeServer } from '@/testing/fakeServer';
import { readyToFlyInstantly } from '@/testing/instantPhone';
import { pass } from '@/testing/pass';
import { startApp } from '@/testing/startApp';
import * as actions from '../../actions';
import { computeTimeOfDay } from '../../rules/timeOfDay';
import * as selectors from '../../selectors';
import { instantMissionRoot } from '../root';

const CHECK = 'POST /mobileapi/airspace/check';
const VERDICT = { flightStatus: 'ALLOWED', timeZone: 'Australia/Sydney' };
/** About one metre. */
const METRE = 0.000009;

let phone: Awaited<ReturnType<typeof startApp>>;
let server: ReturnType<typeof startFakeServer>;

const parameters = () => phone.select(selectors.getInstantMissionAirspaceCheckParameters);
const checks = () => server.asked(CHECK).length;
const walkNorth = (metres: number) => window.device.position.set({ latitude: -34 + metres * METRE, longitude: 151 });
const wait = async (seconds: number) => {
  await jest.advanceTimersByTimeAsync((seconds - 0.2) * 1000);
  await pass(0.2);
};
const open = async (slices: Parameters<typeof startApp>[1] = {}) => {
  phone = await startApp([instantMissionRoot], { ...readyToFlyInstantly(), InstantMissionReducer: {}, ...slices });
};
const startChecker = async () => {
  phone.dispatch(actions.instantMissionStartAirspaceChecker());
  await pass(1);
};
const refresh = async () => {
  phone.dispatch(actions.refreshInstantMissionAirspaceCheck());
  await pass(1);
};

beforeEach(async () => {
  jest.useFakeTimers({ now: Date.parse(minute(5)) });
  server = startFakeServer({ [CHECK]: VERDICT });
  walkNorth(0);
  await open();
});
afterEach(() => {
  phone.dispatch(actions.instantMissionStopAirspaceChecker());
  jest.useRealTimers();
});

test('checks at the first position and a minute after each answer, wherever the device has gone', async () => {
  server.on(CHECK, after(10000, VERDICT), 1);
  await startChecker();
  expect(server.calls[0]?.body).toMatchObject({
    ...{ startTime: '2026-12-01T00:05:00Z', endTime: '2026-12-01T01:05:00Z', maximumHeight: 400 },
    ...{ jurisdiction: 'AUS', ruleset: 'OPEN', location: { type: 'Polygon' } },
  });
  await wait(10);
  walkNorth(9);
  await wait(58);
  expect(checks()).toBe(1);
  await wait(2);
  expect([checks(), parameters()?.flightAreaCenter]).toEqual([2, [151, -34]]);

  walkNorth(15);
  await wait(6);
  expect(checks()).toBe(2);
  await refresh();
  expect(parameters()?.flightAreaCenter).toEqual([151, -34 + 15 * METRE]);

  phone.dispatch(storeCurrentLocationFromOtherSource(null));
  await wait(200);
  expect(checks()).toBe(3);
  walkNorth(0);
  await wait(1);
  expect(checks()).toBe(4);
});

test('after a move to another site, its airspace is checked soon after the return to the app', async () => {
  await startChecker();
  await refresh(); // the position is still that of the previous site
  walkNorth(2900);
  await wait(8);
  expect(checks()).toBe(2);
  await wait(2);
  expect([checks(), parameters()?.flightAreaCenter]).toEqual([3, [151, -34 + 2900 * METRE]]);
  await wait(50);
  expect(checks()).toBe(3);
});

test('a radius chosen during a check is not undone by its answer', async () => {
  server.on(CHECK, after(1500, VERDICT), 1);
  await startChecker();
  phone.dispatch(actions.updateInstantMissionAirspaceCheckSettingRadius(200));
  await refresh();
  expect([checks(), parameters()?.radius]).toEqual([2, 200]);
});

test('a mission that becomes the running one is checked with its own height and radius', async () => {
  await startChecker();
  phone.dispatch(updateMissions([buildMission({ status: MissionStatus.ON_SITE, maximumHeight: 250 })], DEVICE_ID));
  phone.dispatch(actions.updateInstantMissionBasedOnStatus(1));
  await pass(1);
  expect(server.calls.at(-1)?.body).toMatchObject({ maximumHeight: 250 });
});

test('a change of organisation during a check discards its answer', async () => {
  server.on(CHECK, after(1500, VERDICT));
  await startChecker();
  phone.dispatch(pilotChangesOrganisation(6, 5));
  await pass(1);
  expect(phone.store.getState().InstantMissionReducer).toMatchObject({
    airspaceResult: null,
    instantMissionAirspaceMessage: 'Airspace Check Not Available',
  });
});

test.each(['planMission', 'airspace'])(
  'a check does not change the time zone of the place on the %s screen above',
  async (name) => {
    phone.dispatch(updateTimezone('Australia/Perth'));
    const routes = [{ name: 'home' }, { name }];
    jest.spyOn(navigation, 'getNavigationState').mockReturnValue({ index: 1, routes } as NavigationState);
    await startChecker();
    expect([checks(), phone.select(getNewMissionDetails).timeZone]).toEqual([1, 'Australia/Perth']);
  },
);

test.each([
  ['a stop', actions.instantMissionStopAirspaceChecker()],
  ['a logout', logoutUser()],
  ['a change of person', userChanged()],
])('%s during a check ends the checker, and nothing of the place is stored', async (_, action) => {
  server.on(CHECK, after(1500, VERDICT));
  await startChecker();
  phone.dispatch(action);
  await wait(200);
  expect([checks(), parameters(), phone.select(getInstantMissionAirspaceCheckLoading)]).toEqual([1, null, false]);
});

test('a check leaves the message of a refused step, also when the connection returns', async () => {
  const message = 'No network connection';
  phone.dispatch(checkDeviceConnection(false));
  phone.dispatch(actions.updateInstantMissionDetailsError(message));
  await startChecker();
  phone.dispatch(checkDeviceConnection(true));
  await pass(1);
  expect([checks(), phone.select(selectors.getInstantMissionError)]).toEqual([2, message]);
});

test('a refresh restarts a checker that has failed', async () => {
  jest.spyOn(position, 'watch').mockImplementationOnce(() => {
    throw new Error('No service');
  });
  await startChecker();
  expect(phone.select(selectors.getInstantMissionError)).toBe('Error performing background airspace checks.');
  await refresh();
  expect([checks(), phone.select(selectors.getInstantMissionError)]).toEqual([1, null]);
});

const elsewhere = {
  id: 1,
  boundary: {
    type: 'Polygon' as const,
    coordinates: [
      [
        [0, 0],
        [1, 0],
        [1, 1],
        [0, 0],
      ],
    ],
  },
};

test.each([
  { slices: { PlanMissionReducer: {} }, message: 'Airspace Check Not Available' },
  {
    slices: { MapStyleReducer: { jurisdictions: [elsewhere] } },
    message: 'You are operating outside the Instant Mission jurisdiction of Australia for ruleset Open',
  },
  { slices: {}, message: null },
])('without a verdict a mission can still start: $message', async ({ slices, message }) => {
  server.on(CHECK, lostReply);
  await open(slices);
  await startChecker();
  expect(phone.store.getState().InstantMissionReducer).toMatchObject({
    airspaceResult: null,
    instantMissionAirspaceMessage: message,
    airspaceCheckParameters: { flightAreaCenter: [151, -34], duration: 3600 },
  });
});

test('after a sign-in the airspace is checked as soon as the workflow has arrived', async () => {
  await open({ PlanMissionReducer: {} });
  await startChecker();
  expect(checks()).toBe(0);
  phone.dispatch(getMissionPlanningDetailsSuccess(readyToFlyInstantly().PlanMissionReducer.missionPlanningDetails));
  await pass(1);
  expect([checks(), phone.select(selectors.getInstantMissionAirspaceMessage)]).toEqual([1, null]);
  await wait(58);
  expect(checks()).toBe(1);
});

test('only notices for flight operations in the hour of the check are stored', async () => {
  await tokens.setAccessToken('platform');
  const others = [
    { id: 2, startTime: minute(600) },
    { id: 3, audience: Audience.GENERAL },
  ];
  server.on('QUERY findNotices', { findNotices: { count: 3, results: [{ id: 1 }, ...others].map(buildNotice) } });
  await startChecker();
  phone.dispatch(actions.initiateFetchNoticeInstantMission());
  await pass(2);
  expect(Object.keys(phone.store.getState().LotamStoreReducer.notices)).toEqual(['1']);
});

test('a blocking notice disappears once it is withdrawn', async () => {
  await tokens.setAccessToken('platform');
  const blocking = buildNotice({ operatingRequirement: OperatingRequirement.BLOCK });
  const notices = async (results: Notice[]) => {
    server.on('QUERY findNotices', { findNotices: { count: results.length, results } });
    phone.dispatch(actions.initiateFetchNoticeInstantMission());
    await pass(2);
    return Object.values(phone.store.getState().LotamStoreReducer.notices).length;
  };
  await startChecker();
  expect([await notices([blocking]), await notices([])]).toEqual([1, 0]);
});

test.each([true, false])(
  "a missing position is reported only on the instant mission's screen (%s)",
  async (isInstant) => {
    await open({ MissionListReducer: { isForInstantMission: isInstant } });
    phone.dispatch(actions.initiateFetchNoticeInstantMission());
    expect(Boolean(phone.select(selectors.getInstantMissionError))).toBe(isInstant);
  },
);

test('the registers are asked about the pilot, at the time of day of the check', async () => {
  const sunsetAndRise = {
    civilTwilightStart: minute(10),
    sunrise: minute(20),
    sunset: minute(30),
    civilTwilightEnd: minute(40),
  };
  const { DAY, DAY_NIGHT, NIGHT } = TimeOfDay;
  const times = [9, 10, 20, 30, 40, 41].map((at) => computeTimeOfDay(minute(at), sunsetAndRise));
  expect(times).toEqual([NIGHT, DAY_NIGHT, DAY, DAY_NIGHT, DAY_NIGHT, NIGHT]);

  await open({ InstantMissionReducer: { airspaceCheckParameters: { sunsetAndRise } } });
  phone.dispatch(actions.initiateFetchRegisterStatusesInstantMission());
  await pass(1);
  expect(Object.fromEntries(server.calls[0]?.query ?? [])).toMatchObject({
    personId: '11',
    authorityId: '81',
    timeOfDay: NIGHT,
  });
});

test('in manual mode, an expired session asks for a sign-in only if the user has started the check', async () => {
  let timesAsked = 0;
  function* watchVerification() {
    yield* takeEvery(updateLastNavBeforeVerification, () => {
      timesAsked += 1;
    });
  }
  jest.spyOn(oidc, 'refresh').mockRejectedValue(Object.assign(new Error('expired'), { code: 'invalid_grant' }));
  await tokens.setRefreshToken('expired');
  server.on(CHECK, refusal(401));
  jest.useRealTimers();
  phone = await startApp([instantMissionRoot, verificationRoot, watchVerification], readyToFlyInstantly());
  jest.useFakeTimers({ now: Date.parse(minute(5)) });
  await startChecker();
  expect(timesAsked).toBe(1);

  phone.dispatch(updateIsAutoSync(false));
  await wait(65);
  phone.dispatch(actions.refreshInstantMissionAirspaceCheck({ isBackground: true })); // as on the return to the app
  await pass(1);
  expect([checks(), timesAsked]).toEqual([3, 1]);
  await refresh();
  expect(timesAsked).toBe(2);
  await wait(65);
  expect([checks(), timesAsked]).toEqual([5, 2]);
});
