import { act, cleanup, screen } from '@testing-library/react';
import { setAccessToken } from '@/core/tokens';
import { FlightStatus } from '@/features/airspace/types';
import { checkDeviceConnection, enableLocationServices } from '@/features/device/actions';
import { getServerDocumentationSuccess } from '@/features/documentation/actions';
import { MissionStatus, MissionType } from '@/features/missions/types';
import { upsertLotams } from '@/features/notices/actions';
import { OperatingRequirement } from '@/features/notices/types';
import { setRouteBasedOnPermissions } from '@/features/organisations/actions';
import { Permissions } from '@/features/organisations/types';
import { planMissionRoot } from '@/features/planMission/sagas/root';
import { EnforcementOutcome, RegisterStatus } from '@/features/planMission/types';
import { position } from '@/platform/position';
import { buildMission, buildMissionResult, minute } from '@/testing/builders';
import { buildServerDocumentation } from '@/testing/buildForms';
import { buildNotice } from '@/testing/buildNotice';
import { after, lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { readyToFlyInstantly } from '@/testing/instantPhone';
import { drawWith } from '@/testing/mapStyle';
import { pass } from '@/testing/pass';
import { startApp } from '@/testing/startApp';
import { refreshInstantMissionAirspaceCheck, updateInstantMissionAirspaceCheckSettingRadius } from '../../actions';
import { PRE_MISSION } from '../../rules/steps';
import { instantMissionRoot } from '../../sagas/root';
import { InstantMission } from '../../screens/InstantMission';
import { getInstantMissionAirspaceCheckResult } from '../../selectors';
import type { InstantMissionResult } from '../../types';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useIsFocused: () => true,
}));
jest.mock('@/features/map/service/reverseGeocoding', () => ({ getDefaultName: async () => 'Dam Road' }));
jest.mock('@/features/device/service/locationPermissions', () => ({ requestLocationPermissions: jest.fn() }));
jest.mock('@/features/home/components/menu/ConnectedSideMenuPanel', () => ({ ConnectedSideMenuPanel: () => null }));

const CHECK = 'POST /mobileapi/airspace/check';
const NOTICES = 'QUERY findNotices';
const PILOTS = 'GET /mobileapi/organisationAuthorities/personnelMissionRegisterStatuses';

const noticesAre = (...results: object[]) => ({ findNotices: { count: results.length, results } });
const blocking = noticesAre(
  buildNotice({ operatingRequirement: OperatingRequirement.BLOCK, startTime: minute(0), location: null }),
);
const pilotIs = (enforcementOutcome: EnforcementOutcome) => [
  { entityId: 11, registerStatusGroupList: [{ registerStatus: RegisterStatus.ACTIVE, enforcementOutcome }] },
];

const open = async (routes: Parameters<typeof startFakeServer>[0] = {}, running?: InstantMissionResult) => {
  await setAccessToken('token');
  const server = startFakeServer({
    [CHECK]: { flightStatus: 'CAN_FLY', timeZone: 'Australia/Sydney' },
    [NOTICES]: noticesAre(),
    [PILOTS]: pilotIs(EnforcementOutcome.PASS),
    ...routes,
  });
  const slices = readyToFlyInstantly();
  const [organisation] = slices.MissionListReducer.organisationList;
  Object.assign(organisation ?? {}, { permissions: [Permissions.MISSION_INSTANT_MISSION], roles: ['PILOT'] });
  if (running)
    Object.assign(slices.MissionListReducer, {
      missionList: [buildMission({ type: MissionType.INSTANT_MISSION, status: running.status })],
    });
  const phone = await startApp([instantMissionRoot, planMissionRoot], {
    ...slices,
    InstantMissionReducer: {},
    MissionResultsReducer: running ? { missionResults: [running], instantMissionResult: running } : {},
  });
  phone.dispatch(enableLocationServices({ enabled: true, backgroundEnabled: false }));
  jest.useFakeTimers({ now: Date.parse(minute(5)) });
  window.device.position.set({ longitude: 151, latitude: -34 });
  const wait = (seconds: number) =>
    act(async () => {
      await jest.advanceTimersByTimeAsync(Math.max(0, seconds - 1) * 1000);
      await pass(Math.min(1, seconds));
    });
  drawWith(phone, <InstantMission />);
  await wait(2);
  return {
    server,
    select: phone.select,
    wait,
    put: (action: Parameters<typeof phone.dispatch>[0]) => act(async () => void phone.dispatch(action)),
    /** Counts the requests, except those for all the organisation's notices. */
    count: (route: string) =>
      server.calls.filter(({ name, body }) => name === route && !JSON.stringify(body)?.includes('"pageSize":10'))
        .length,
  };
};

const isOpen = (button: string) =>
  screen.getByText(button).closest('[role=button]')?.getAttribute('aria-disabled') !== 'true';
const canStart = () => isOpen('Start Mission');
const comeBack = () =>
  act(async () => {
    for (const event of ['pagehide', 'pageshow']) window.dispatchEvent(new Event(event));
  });

afterEach(() => jest.useRealTimers());

test.each([
  [NOTICES, blocking, noticesAre()],
  [PILOTS, pilotIs(EnforcementOutcome.BLOCK), pilotIs(EnforcementOutcome.PASS)],
])('no mission starts without an answer from %s, which is asked again', async (route, forbids, allows) => {
  for (const [answer, isAllowed] of [
    [forbids, false],
    [allows, true],
  ] as const) {
    // biome-ignore format: a table
    const phone = await open({ [route]: refusal(500) });
    expect(canStart()).toBe(false);
    phone.server.on(route, answer);
    await phone.wait(7);
    expect([canStart(), phone.count(route)]).toEqual([isAllowed, 2]);
    cleanup();
    jest.useRealTimers();
  }
});

test.each([silence, lostReply])('a server that never answers does not keep the crew on the ground', async (answer) => {
  const phone = await open({ [NOTICES]: answer, [PILOTS]: answer });
  await phone.wait(10);
  expect(canStart()).toBe(false);
  await phone.wait(6);
  expect(canStart()).toBe(true);
});

test('a mission can start during an automatic refresh, and while the registers are asked again', async () => {
  const phone = await open({ 'GET /mobileapi/user/missions': silence, 'GET /mobileapi/user/missionPlanning': silence });
  expect([canStart(), screen.queryByLabelText('Loading')]).toEqual([true, null]);
  phone.server.on(PILOTS, after(5000, pilotIs(EnforcementOutcome.BLOCK)));
  await phone.put(setRouteBasedOnPermissions());
  await phone.wait(4);
  expect([canStart(), phone.count(PILOTS)]).toEqual([true, 2]);
  await phone.wait(3);
  expect(canStart()).toBe(false);
});

test.each([MissionStatus.ON_SITE, MissionStatus.FLYING])(
  "a phone that did not start the running mission asks for the pilot's status (%s)",
  async (status) => {
    const [pilot] = pilotIs(EnforcementOutcome.BLOCK);
    const group = { registerStatus: RegisterStatus.SUSPENDED, enforcementOutcome: EnforcementOutcome.BLOCK };
    const routes = { [PILOTS]: [{ ...pilot, registerStatusGroupList: [group] }] };
    const phone = await open(routes, { ...buildMissionResult({ status }), ...PRE_MISSION });
    expect(phone.count(PILOTS)).toBe(1);
    screen.getByText('Suspended');
  },
);

const pilotIsBlockedAtNight = ({ query }: ServerCall) =>
  pilotIs(query.get('timeOfDay') === 'NIGHT' ? EnforcementOutcome.BLOCK : EnforcementOutcome.PASS);
const sunsetAndRise = {
  ...{ civilTwilightStart: minute(600), sunrise: minute(610) },
  ...{ sunset: minute(1200), civilTwilightEnd: minute(1210) },
};
test.each([
  ['Start Mission', undefined, refusal(500)],
  ['Start Mission', undefined, { flightStatus: 'CAN_FLY' }],
  ['Start Flying', MissionStatus.ON_SITE, refusal(500)],
])(
  '"%s" stays disabled for a pilot who may not fly at night if the next check has no sun times',
  async (name, status, next) => {
    const phone = await open(
      {
        [CHECK]: { flightStatus: 'CAN_FLY', sunsetAndRise },
        [PILOTS]: pilotIsBlockedAtNight,
      },
      status && { ...buildMissionResult({ status }), ...PRE_MISSION },
    );
    await phone.put(getServerDocumentationSuccess(1, buildServerDocumentation({ missionId: 1 })));
    await phone.wait(5);
    phone.server.on(CHECK, next);
    await phone.put(refreshInstantMissionAirspaceCheck());
    await phone.wait(20);
    expect([isOpen(name), phone.count(PILOTS)]).toEqual([false, 1]);
  },
);

test('a failed check removes the earlier verdict', async () => {
  const phone = await open();
  screen.getByText(/^Last updated/);
  phone.server.on(CHECK, refusal(500));
  await phone.wait(65);
  screen.getByText('Airspace Check Unavailable');
});

test('a pilot who may not fly is still stopped if the registers are asked again and do not answer', async () => {
  const phone = await open({ [PILOTS]: pilotIs(EnforcementOutcome.BLOCK) });
  phone.server.on(PILOTS, refusal(500));
  await comeBack();
  await phone.put(setRouteBasedOnPermissions());
  await phone.wait(20);
  expect(canStart()).toBe(false);
});

test('after the return to the app no mission starts until the device has been located again', async () => {
  const phone = await open();
  const locate = jest.spyOn(position, 'current').mockReturnValue(new Promise(() => {}));
  await comeBack();
  await phone.wait(4);
  expect(canStart()).toBe(false);
  locate.mockRestore();
  await phone.wait(2);
  expect(canStart()).toBe(true);
});

test('with a radius of 5 m, a mission can start after the device has drifted by 9 m', async () => {
  const phone = await open();
  await phone.put(updateInstantMissionAirspaceCheckSettingRadius(5));
  await phone.put(refreshInstantMissionAirspaceCheck());
  act(() => window.device.position.set({ longitude: 151, latitude: -34 + 9 / 111195 }));
  await phone.wait(12);
  expect(canStart()).toBe(true);
});

test('the notices are searched within the new radius, even if the airspace checker does not answer', async () => {
  const phone = await open();
  phone.server.on(CHECK, silence).on(NOTICES, blocking);
  await phone.put(updateInstantMissionAirspaceCheckSettingRadius(500));
  await phone.put(refreshInstantMissionAirspaceCheck());
  await phone.wait(20);
  expect(canStart()).toBe(false);
});

test('a mission can start if the airspace checker is slow, and its answer counts when it comes', async () => {
  const phone = await open({ [CHECK]: after(20_000, { flightStatus: FlightStatus.CANNOT_FLY }) });
  await phone.wait(11);
  expect(canStart()).toBe(false);
  await phone.wait(5);
  expect([canStart(), phone.select(getInstantMissionAirspaceCheckResult)]).toEqual([true, null]);
  await phone.wait(5);
  expect(phone.select(getInstantMissionAirspaceCheckResult)).toEqual({ flightStatus: FlightStatus.CANNOT_FLY });
});

test('offline the stored notices count, and newer ones as soon as the connection returns', async () => {
  const phone = await open();
  expect(canStart()).toBe(true);
  await phone.put(checkDeviceConnection(false));
  expect(canStart()).toBe(true);
  phone.server.on(NOTICES, blocking);
  await phone.put(checkDeviceConnection(true));
  expect(canStart()).toBe(false);
  await phone.wait(2);
  expect(canStart()).toBe(false);
});

test.each([false, true])(
  'the airspace is checked when the connection returns, even if a check hangs: %s',
  async (hangs) => {
    const phone = await open();
    await phone.put(checkDeviceConnection(false));
    phone.server.on(CHECK, silence);
    if (hangs) await phone.put(refreshInstantMissionAirspaceCheck());
    await phone.wait(20);
    phone.server.on(CHECK, after(5000, { flightStatus: FlightStatus.CANNOT_FLY }));
    await phone.put(checkDeviceConnection(true));
    await phone.wait(2);
    expect(screen.queryByText(/^Last updated/)).toBeNull();
    await phone.wait(4);
    expect(phone.select(getInstantMissionAirspaceCheckResult)?.flightStatus).toBe(FlightStatus.CANNOT_FLY);
  },
);

test('no notices are listed before the first airspace check', async () => {
  const phone = await open({ [CHECK]: after(6000, { flightStatus: FlightStatus.CAN_FLY }) });
  await phone.put(upsertLotams([buildNotice({ subject: 'Crane at the port' })], 5));
  expect([screen.queryByText('Crane at the port'), screen.queryByLabelText('Loading notices')]).toEqual([
    null,
    expect.anything(),
  ]);
  await phone.wait(7);
  screen.getByText('Crane at the port');
});

test('a check at the same place does not wait for the notices, a check at another place does', async () => {
  const phone = await open();
  phone.server.on(NOTICES, after(3000, noticesAre()));
  await phone.put(refreshInstantMissionAirspaceCheck());
  await phone.wait(1);
  expect([canStart(), phone.count(NOTICES)]).toEqual([true, 2]);
  await phone.wait(10);
  act(() => window.device.position.set({ longitude: 151, latitude: -34.01 }));
  await phone.wait(1);
  expect([canStart(), phone.count(CHECK)]).toEqual([false, 3]);
  await phone.wait(4);
  expect(canStart()).toBe(true);
});
