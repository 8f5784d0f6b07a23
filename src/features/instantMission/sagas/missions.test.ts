import { takeEvery } from 'typed-redux-saga';
import { setAccessToken } from '@/core/tokens';
import { getInstantMissionCalibrating, getInstantMissionLoading } from '@/features/asyncState/selectors';
import { checkDeviceConnection, updateDeviceInfo } from '@/features/device/actions';
import { logoutUser } from '@/features/login/actions';
import { featureToLocationFeature } from '@/features/map/rules/locationFeatures';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import { initMissionForBackUp, updateMissionForBackUpIsFlying } from '@/features/missions/actions/copies';
import {
  changeOrganisation,
  deleteMissionByMissionId,
  refreshMissionList,
  retrySyncMission,
  selectMission,
  updateMissions,
} from '@/features/missions/actions/list';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { isUnsent } from '@/features/missions/rules/merge/unsent';
import { getMissionList } from '@/features/missions/selectors/list';
import {
  getInstantMissionResult,
  getMissionResultList,
  getStandingResult,
} from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import {
  type DisplayableMission,
  type MissionLocation,
  type MissionResult,
  MissionStatus,
  MissionType,
} from '@/features/missions/types';
import { upsertLotams } from '@/features/notices/actions';
import { offlineModeRoot } from '@/features/offlineMode/sagas/root';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { updateIsAutoSync } from '@/features/settings/actions';
import { alerts } from '@/platform/alerts';
import { crashReporter } from '@/platform/crashReporter';
import { localNotifications } from '@/platform/localNotifications';
import { buildDeviceEntry, buildFormResponse, buildMission, DEVICE_ID, minute } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { after, lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { INSTANT_WATCHERS, readyToFlyInstantly, saveInstantForm } from '@/testing/instantPhone';
import { COMPLETE, DEVICE_ROLE, FLYING, MISSION, takeAndLose } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { DOCUMENTATION } from '@/testing/replay/backups';
import { CANCEL, CREATE_INSTANT, createInstantServer } from '@/testing/replay/instantServer';
import { signedIn, startApp } from '@/testing/startApp';
import * as actions from '../actions';
import { getInstantMissionAirspaceCheckParameters, getInstantMissionError, getInstantMissionName } from '../selectors';
import type { InstantMissionResult } from '../types';

const { flyInstantMission: fly, finishFlyingInstantMission: finish } = actions;
const { completeInstantMission: complete, cancelInstantMission: cancel } = actions;
type Step = typeof fly | typeof finish | typeof complete | typeof cancel;

let phone: Awaited<ReturnType<typeof startApp>>;
let platform: ReturnType<typeof createInstantServer>;
let server: ReturnType<typeof startFakeServer>;

const running = () => phone.select(getInstantMissionResult) as InstantMissionResult;
const asSeen = () => phone.select((state) => getStandingResult(state, running().id)) as MissionResult;
const stored = () => phone.select(getMissionResultList)[0];
const message = () => phone.select(getInstantMissionError);
const onServer = () => platform.servers[0]?.mission;
const sent = () =>
  server
    .asked()
    .filter((name) => !/^(GET|QUERY)/.test(name))
    .map((name) => name.split('/').at(-1));
const bodyOf = (part: string) => server.calls.findLast(({ name }) => name.includes(part))?.body;

const connect = async (isOnline: boolean) => {
  window.device.network.setOffline(!isOnline);
  phone.dispatch(checkDeviceConnection(isOnline));
  await pass(2);
};
const start = async () => {
  phone.dispatch(actions.startInstantMission());
  await pass(1);
};
/** Returns the time of the last press. */
const press = async (...steps: Step[]) => {
  let time = '';
  for (const step of steps) {
    time = nowToTheSecond();
    phone.dispatch(step(running().id));
    await pass(2);
  }
  return time;
};
/** Returns the new end of the flight. */
const correctDuration = (seconds: number) => {
  phone.dispatch(actions.correctInstantDuration(running().id, seconds));
  return running().actualEndTime;
};
const acknowledge = (
  noticeId: number,
  missionId = phone.select(getNewMissionDetails).unsavedMissionId as string | number,
) => {
  phone.dispatch(upsertLotams([buildNotice({ id: noticeId })], 5));
  const record = { orgId: 5, personId: 11, acknowledged: true, acknowledgementTime: minute(1), forPlanMission: true };
  phone.dispatch(updateNoticeAcknowledgement({ ...record, missionId, noticeId }));
};

beforeEach(async () => {
  jest.useFakeTimers({ now: Date.parse(minute(5)) });
  window.device.network.setOffline(false);
  platform = createInstantServer();
  server = startFakeServer(platform.routes);
  phone = await startApp(INSTANT_WATCHERS, readyToFlyInstantly());
});
afterEach(() => {
  jest.useRealTimers();
});

describe('the start', () => {
  test('creates the mission where the airspace was checked, with what was acknowledged', async () => {
    acknowledge(91);
    phone.dispatch(upsertLotams([buildNotice({ id: 92 })], 5));
    phone.dispatch(actions.updateInstantMissionAutomaticName('Pier Road'));
    await start();
    await start();
    expect(sent()).toEqual(['instant']);
    expect(bodyOf('instant')).toMatchObject({
      ...{ organisationId: 5, name: 'Pier Road', missionEstimatedTime: 3600, maximumHeight: 400 },
      location: { features: [{ type: 'CIRCLE_FLIGHT_AREA', properties: { radiusMetres: 50 } }] },
      noticeAcknowledgementList: [{ noticeId: 91, acknowledgementTime: minute(1) }],
    });
    expect(running()).toMatchObject({ id: 1001, status: 'ON_SITE', step: 'pre_mission', dirty: false });
    expect(phone.select(getMissionResultList)).toMatchObject([
      { id: 1001, noticeAcknowledgementList: [{ missionId: 1001 }] },
    ]);
    expect(phone.select(getNewMissionDetails).missionId).toBeFalsy();
    expect(server.asked('documentation')).toHaveLength(1);
  });

  test.each([
    [refusal(503), "There's a problem with the server"],
    [refusal(403), 'Insufficient role or permission'],
    [{ portal: true }, 'If this persists'],
  ])('that fails says why and keeps the name and the acknowledgements (%#)', async (reply, text) => {
    acknowledge(91);
    phone.dispatch(actions.updateInstantMissionName('North pier'));
    server.on(CREATE_INSTANT, reply, 1);
    await start();
    expect([running(), message()]).toEqual([undefined, expect.stringContaining(text)]);
    await start();
    expect(bodyOf('instant')).toMatchObject({ name: 'North pier', noticeAcknowledgementList: [{ noticeId: 91 }] });
  });

  test('can be tried again when the server is silent', async () => {
    server.on(CREATE_INSTANT, silence, 1);
    await start();
    await pass(60);
    expect([running(), message(), phone.select(getInstantMissionLoading)]).toEqual([
      undefined,
      expect.stringContaining('Error on creating mission'),
      false,
    ]);
    await start();
    expect(running()).toMatchObject({ id: 1001, status: 'ON_SITE' });
  });

  test('does not use a name that was typed for another organisation', async () => {
    phone.dispatch(actions.updateInstantMissionName('North pier'));
    phone.dispatch(changeOrganisation(6, 5));
    phone.dispatch(changeOrganisation(5, 6));
    await start();
    expect(bodyOf('instant')).not.toMatchObject({ name: 'North pier' });
  });

  test('needs a check, and offline an organisation that is ready', async () => {
    phone = await startApp(INSTANT_WATCHERS, { ...readyToFlyInstantly(), InstantMissionReducer: {} });
    phone.dispatch(actions.updateInstantMissionAirspaceCheckSettingRadius(100));
    await start();
    expect(message()).toContain('Wait for a GPS fix');

    phone = await startApp(INSTANT_WATCHERS, readyToFlyInstantly(false));
    const plan = phone.select(getNewMissionDetails);
    await connect(false);
    await start();
    expect(message()).toBe('No network connection. Your org is not ready for offline usage');
    expect(phone.select(getNewMissionDetails)).toBe(plan);
  });

  test('leaves the open plan to the organisation that was selected meanwhile', async () => {
    server.on(CREATE_INSTANT, after(1500, platform.routes[CREATE_INSTANT]));
    await start();
    phone.dispatch(changeOrganisation(6, 5));
    await pass(2);
    expect([running().id, phone.select(getNewMissionDetails).organisationId]).toEqual([1001, 6]);
  });

  test('stops the opening of another mission', async () => {
    phone.dispatch(selectMission(7));
    await start();
    expect([running().id, phone.select(getCurrentMissionId)]).toEqual([1001, null]);
  });

  test('leaves a mission selected that was opened meanwhile, and so does a refresh', async () => {
    server.on(CREATE_INSTANT, after(1500, platform.routes[CREATE_INSTANT]));
    await start();
    phone.dispatch(selectMission(7));
    await pass(2);
    expect([running().id, phone.select(getCurrentMissionId)]).toEqual([1001, 7]);
    phone.dispatch(actions.refreshInstantMission());
    await pass(2);
    expect(phone.select(getCurrentMissionId)).toBe(7);
  });

  test('stores nothing of a reply that comes after the logout', async () => {
    server.on(CREATE_INSTANT, after(1500, platform.routes[CREATE_INSTANT]));
    await start();
    phone.dispatch(logoutUser());
    await pass(1);
    expect([running(), stored(), message()]).toEqual([undefined, undefined, null]);
  });
});

describe('a mission that the server knows', () => {
  const taken = { devices: [buildDeviceEntry({ deviceIdentifier: 'tablet' })] };
  beforeEach(start);

  test('is flown step by step, and ends with the end of its flight', async () => {
    const actualStartTime = await press(fly);
    expect(running()).toMatchObject({ status: 'FLYING', step: 'flying', dirty: false, actualStartTime });
    const actualEndTime = await press(finish);
    expect(running()).toMatchObject({ status: 'DONE_FLYING', step: 'post_mission', duration: 2 });
    phone.dispatch(saveInstantForm(running(), 'no damage'));
    await pass(1);
    expect(bodyOf('flying')).toMatchObject({ status: 'DONE_FLYING', actualEndTime });
    await press(complete);
    expect(sent()).toEqual(['instant', 'deviceRole', 'flying', 'flying', 'flying', 'complete']);
    expect(onServer()).toMatchObject({ status: 'COMPLETED', actualStartTime, actualEndTime });
    expect([running(), message()]).toEqual([undefined, 'Mission has been closed. You may start again.']);
    expect([getInstantMissionLoading, getInstantMissionCalibrating].map(phone.select)).toEqual([false, false]);
  });

  test('lands when the button is pressed, even if a slow server delays the take-off', async () => {
    server.on(MISSION, after(5000, platform.routes[MISSION]));
    const actualStartTime = await press(fly);
    expect(phone.select(getInstantMissionLoading)).toBe(false);
    const actualEndTime = await press(finish);
    expect([running().status, phone.select(getInstantMissionLoading)]).toEqual(['DONE_FLYING', true]);
    await pass(10);
    expect(onServer()).toMatchObject({ status: 'DONE_FLYING', actualStartTime, actualEndTime });
    expect(running()).toMatchObject({ status: 'DONE_FLYING', dirty: false });
    expect(phone.select(getInstantMissionLoading)).toBe(false);
  });

  test('is cancelled in flight when the button is pressed, even if a slow server delays the take-off', async () => {
    server.on(MISSION, after(5000, platform.routes[MISSION]));
    await press(fly);
    const actualEndTime = await press(cancel);
    await pass(10);
    expect(onServer()).toMatchObject({ status: 'CANCELLED', actualEndTime });
  });

  test.each([
    ['another device runs the mission', () => platform.servers[0]?.edit(taken)],
    ['its upload is refused', () => server.on(FLYING, after(2000, refusal(403)), 1)],
    ['the connection is lost', () => server.on(MISSION, after(6000, lostReply), 1)],
  ])('keeps a flight that has landed before its take-off is refused, as %s', async (reason, disturb) => {
    server.on(MISSION, after(3000, platform.routes[MISSION]));
    disturb();
    const actualStartTime = await press(fly);
    if (reason === 'the connection is lost') await connect(false);
    const actualEndTime = await press(finish);
    const shown = new Set<unknown>();
    for (let second = 0; second < 10; second++) {
      shown.add(running().step).add(running().stoppedTransition);
      await pass(1);
    }
    expect([...shown]).not.toEqual(expect.arrayContaining(['pre_mission']));
    expect([...shown]).not.toEqual(expect.arrayContaining(['fly']));
    await connect(true);
    if (running().takenOver) phone.dispatch(actions.takeOverInstantMission());
    else if (running().status === 'FLYING') await press(finish);
    await pass(12);
    expect(onServer()).toMatchObject({ status: 'DONE_FLYING', actualStartTime, actualEndTime });
  });

  test.each([
    ['without a connection', () => connect(false), 'No network connection. Activate manual mode before flying'],
    [
      'as the fetch fails',
      () => server.on(MISSION, lostReply, 1),
      'Error on flying the mission. Please try again later.',
    ],
  ])('keeps nothing of a step that is refused %s', async (_, disturb, text) => {
    await disturb();
    await press(fly);
    expect(message()).toBe(text);
    for (const copy of [running(), stored()])
      expect(copy).toMatchObject({ status: 'ON_SITE', dirty: false, actualStartTime: null });
    expect(running().step).toBe('pre_mission');
    await connect(true);
    expect(sent()).toEqual(['instant']);
    const actualStartTime = await press(fly);
    expect(onServer()).toMatchObject({ actualStartTime });
  });

  test('turns the flight reminders on again if its landing is refused', async () => {
    const reminded = jest.fn();
    function* record() {
      yield* takeEvery(actions.flyInstantMissionNotification, reminded);
    }
    phone = await startApp([...INSTANT_WATCHERS, record], readyToFlyInstantly());
    await start();
    await press(fly);
    reminded.mockClear();
    await connect(false);
    await press(finish);
    expect([running().status, reminded.mock.calls.length]).toEqual(['FLYING', 1]);
  });

  test('waits for an upload by the queue before it sends a step', async () => {
    server.on(FLYING, after(3000, platform.routes[FLYING]), 1);
    phone.dispatch(saveInstantForm(running(), 'clear'));
    await pass(0.5);
    await press(fly);
    expect(sent()).toEqual(['instant', 'flying']);
    await pass(2);
    expect([onServer()?.status, running().status]).toEqual(['FLYING', 'FLYING']);
  });

  test('is cancelled on the server too, even if its take-off was still being sent', async () => {
    server.on(FLYING, after(8000, platform.routes[FLYING]), 1);
    await press(fly);
    phone.dispatch(updateIsAutoSync(false));
    await press(cancel);
    phone.dispatch(updateIsAutoSync(true));
    phone.dispatch(actions.refreshInstantMission());
    await pass(2);
    expect([running(), sent()]).toEqual([undefined, ['instant', 'deviceRole', 'flying']]);
    await pass(10);
    expect(onServer()).toMatchObject({ status: 'CANCELLED' });
  });

  test('is not taken from another device before the pilot says so', async () => {
    platform.servers[0]?.edit({ devices: [buildDeviceEntry({ deviceIdentifier: 'tablet' })] });
    await press(fly);
    expect(sent()).toEqual(['instant']);
    expect(running()).toMatchObject({ takenOver: true, status: 'ON_SITE' });
    phone.dispatch(actions.takeOverInstantMission());
    await pass(2);
    expect(running()).toMatchObject({ takenOver: undefined, status: 'FLYING' });
    expect(onServer()?.status).toBe('FLYING');
  });

  test('is not taken over by a refresh after a takeover has failed', async () => {
    const tablet = buildDeviceEntry({ deviceIdentifier: 'tablet' });
    platform.servers[0]?.edit({ devices: [tablet] });
    await press(fly);
    server.on(DEVICE_ROLE, refusal(500), 1);
    phone.dispatch(actions.takeOverInstantMission());
    await pass(5);
    expect(running()).toMatchObject({ takenOver: true });
    phone.dispatch(refreshMissionList());
    await pass(5);
    expect(onServer()?.devices).toEqual([tablet]);
  });

  test.each([
    ['taken off, though its claim has not come yet', { status: MissionStatus.FLYING }, 'FLYING'],
    ['flown and completed it in manual mode', { status: MissionStatus.COMPLETED, actualEndTime: minute(5) }, undefined],
  ])('is not cancelled once another device has %s', async (_, elsewhere, shown) => {
    platform.servers[0]?.edit({ actualStartTime: minute(4), ...elsewhere });
    await press(cancel);
    expect(onServer()).toMatchObject({ actualStartTime: minute(4), ...elsewhere });
    expect(running()?.status).toBe(shown);
  });

  test('is not cancelled by a device that does not know its own id yet', async () => {
    phone.dispatch(updateDeviceInfo({ ...signedIn.NativeCapabilitiesReducer.deviceInfo, uniqueId: null }));
    platform.servers[0]?.edit(taken);
    await press(cancel);
    expect([onServer()?.status, running().status]).toEqual(['ON_SITE', 'ON_SITE']);
  });

  describe('with a form that waits here, and a change by others', () => {
    beforeEach(async () => {
      server.on(FLYING, lostReply, 1);
      phone.dispatch(saveInstantForm(running(), 'windy'));
      await pass(2);
      platform.servers[0]?.edit({});
    });

    test.each([
      ['a cancellation whose look fails', cancel, taken, () => server.on(MISSION, after(5000, lostReply), 1)],
      [
        'a cancellation that waits for the reply to that form',
        cancel,
        taken,
        () => server.on(FLYING, (call: ServerCall) => after(5000, platform.routes[FLYING](call) as object)(call)),
      ],
      [
        'a cancellation that waits for a sync, which brings that flight',
        cancel,
        {},
        () => {
          server.on(MISSION, after(5000, platform.routes[MISSION]), 1);
          phone.dispatch(saveInstantForm(running(), 'calm'));
        },
      ],
      [
        'a take-off that waits for the answers of others',
        fly,
        taken,
        () => server.on(DOCUMENTATION, after(5000, { missionId: 1001, missionDocumentation: {} })),
      ],
    ])('keeps the flight that another device begins during %s', async (_, step, devices, disturb) => {
      disturb();
      await press(step);
      const elsewhere = { status: MissionStatus.FLYING, actualStartTime: nowToTheSecond(), ...devices };
      platform.servers[0]?.edit(elsewhere);
      await pass(20);
      expect(onServer()).toMatchObject(elsewhere);
    });

    test('takes off when the button is pressed, even if the server stops answering', async () => {
      server.on(DOCUMENTATION, silence).on(MISSION, silence).on(MISSION, platform.routes[MISSION], 1);
      const actualStartTime = await press(fly);
      await pass(60);
      expect([running(), onServer()]).toMatchObject([{ status: 'FLYING', actualStartTime }, { status: 'ON_SITE' }]);
      server.on(MISSION, platform.routes[MISSION]);
      phone.dispatch(refreshMissionList());
      await pass(20);
      expect(onServer()).toMatchObject({ status: 'FLYING', actualStartTime });
    });
  });

  test('gives up its claim of the primary role if the take-off is refused', async () => {
    await connect(false);
    await press(fly);
    expect(message()).toContain('No network connection');
    await connect(true);
    expect(stored()).toMatchObject({ status: 'ON_SITE', localPrimaryDeviceInfo: undefined });
    expect(sent()).not.toContain('deviceRole');
  });

  test.each([
    { deviceIdentifier: 'tablet', shown: 1001 },
    { deviceIdentifier: DEVICE_ID, shown: 1002 },
  ])(
    'is replaced by a flight from a refresh only if $deviceIdentifier is this device',
    async ({ deviceIdentifier, shown }) => {
      platform.routes[CREATE_INSTANT]({ body: { name: 'In the air' } } as ServerCall);
      const devices = [buildDeviceEntry({ deviceIdentifier })];
      platform.servers[1]?.edit({ status: MissionStatus.FLYING, actualStartTime: minute(4), devices });
      phone.dispatch(actions.refreshInstantMission());
      await pass(2);
      expect(phone.select(getMissionList)).toHaveLength(2);
      expect(running().id).toBe(shown);
    },
  );

  test.each([
    { steps: [fly], last: finish, hasFlown: false },
    { steps: [fly, finish], last: complete, hasFlown: false },
    { steps: [fly], last: cancel, hasFlown: false },
    { steps: [fly], last: cancel, hasFlown: true },
    { steps: [fly], last: finish, hasFlown: true },
    { steps: [fly], last: finish, hasFlown: true, answer: 'windy' },
    { steps: [fly, finish], last: complete, isUnclaimed: true },
  ])(
    'stays completed by another device, and gets the unsent answer of this one (%#)',
    async ({ steps, last, hasFlown, answer, isUnclaimed }) => {
      await press(...steps);
      if (answer) {
        server.on(FLYING, refusal(503));
        phone.dispatch(saveInstantForm(running(), answer));
        await pass(1);
      }
      const tablet = buildDeviceEntry({ deviceIdentifier: 'tablet' });
      const devices = hasFlown ? [buildDeviceEntry({ endTime: minute(6) }), tablet] : [tablet];
      const end = { status: MissionStatus.COMPLETED, actualEndTime: minute(6) };
      platform.servers[0]?.edit({ ...end, devices: isUnclaimed ? [] : devices });
      await press(last);
      expect(onServer()).toMatchObject(end);
      expect([running(), message()]).toEqual([undefined, 'Mission has been closed. You may start again.']);
      expect([...(platform.servers[0]?.answers.values() ?? [])]).toEqual(answer ? [answer] : []);
      expect(phone.select(getMissionResultList).filter(isUnsent)).toEqual([]);
    },
  );

  const { COMPLETED, DONE_FLYING: LANDED, FLYING: IN_THE_AIR } = MissionStatus;
  const takeOver = async () => {
    phone.dispatch(actions.takeOverInstantMission());
    await pass(3);
  };

  type Here = { steps: Step[]; last: Step; shown?: string; isRefreshed?: boolean };

  test.each<[string, string, Here, Partial<DisplayableMission>]>([
    ['a take-off', 'flying', { steps: [], last: fly, shown: 'flying' }, { status: IN_THE_AIR }],
    ['a cancellation', 'flying', { steps: [], last: cancel, shown: 'flying' }, { status: IN_THE_AIR }],
    ['a cancellation', 'still flying', { steps: [fly], last: cancel, shown: 'flying' }, { status: IN_THE_AIR }],
    [
      'a cancellation',
      'landed, which a refresh has told,',
      { steps: [], last: cancel, shown: 'post_mission', isRefreshed: true },
      { status: LANDED },
    ],
    ['a take-off', 'landed', { steps: [], last: fly, shown: 'post_mission' }, { status: LANDED }],
    ['a landing', 'landed', { steps: [fly], last: finish, shown: 'post_mission' }, { status: LANDED }],
    ['a landing', 'completed', { steps: [fly], last: finish }, { status: COMPLETED }],
    ['an end', 'completed', { steps: [fly, finish], last: complete }, { status: COMPLETED }],
  ])('drops %s that led to a takeover if it is %s elsewhere by then', async (_, __, here, elsewhere) => {
    await press(...here.steps);
    const { actualStartTime } = onServer() ?? {};
    const start = here.steps.length > 0 ? actualStartTime : minute(2);
    platform.servers[0]?.edit({ ...taken, actualStartTime: start });
    const end = elsewhere.status === IN_THE_AIR ? {} : { actualEndTime: nowToTheSecond() };
    await pass(2);
    await press(here.last);
    expect(running()).toMatchObject({ takenOver: true });
    platform.servers[0]?.edit({ ...elsewhere, ...end });
    if (here.isRefreshed) phone.dispatch(refreshMissionList());
    await pass(2);
    const claims = server.asked('deviceRole').length;
    await takeOver();
    expect(onServer()).toMatchObject({ ...elsewhere, actualStartTime: start, ...end });
    expect(running()?.step).toBe(here.shown);
    if (here.shown) expect(running()).toMatchObject({ actualStartTime: start, ...end, takenOver: false });
    expect(server.asked('deviceRole')).toHaveLength(claims + (here.shown ? 1 : 0));
  });

  test.each([
    ['later', () => nowToTheSecond()],
    ['by a clock that is behind, at its take-off', () => onServer()?.actualStartTime],
  ])('keeps the landing time of the first press if another device has landed it %s', async (_, toEnd) => {
    await press(fly);
    platform.servers[0]?.edit(taken);
    const actualEndTime = await press(finish);
    platform.servers[0]?.edit({ status: LANDED, actualEndTime: toEnd() });
    await takeOver();
    expect([onServer(), running()]).toMatchObject([{ actualEndTime }, { actualEndTime, step: 'post_mission' }]);
  });

  test('keeps the earlier landing of another device if this one sends its own late from manual mode', async () => {
    await press(fly);
    const actualEndTime = nowToTheSecond();
    platform.servers[0]?.edit({ ...taken, status: LANDED, actualEndTime });
    phone.dispatch(updateIsAutoSync(false));
    await pass(2);
    await press(finish);
    phone.dispatch(updateIsAutoSync(true));
    await press(complete);
    await takeOver();
    expect([running(), onServer()]).toMatchObject([undefined, { status: COMPLETED, actualEndTime }]);
  });

  test('ends with the earlier landing that a refresh has brought from another device', async () => {
    await press(fly);
    const actualEndTime = nowToTheSecond();
    await pass(2);
    await press(finish);
    platform.servers[0]?.edit({ actualEndTime });
    phone.dispatch(refreshMissionList());
    await pass(2);
    await press(complete);
    expect(onServer()).toMatchObject({ status: COMPLETED, actualEndTime });
  });

  test.each([
    ['a landing', () => {}],
    ['a corrected duration', () => correctDuration(300)],
  ])('keeps the end that others have corrected after %s was sent, even while a form waits', async (_, correct) => {
    await press(fly);
    phone.dispatch(updateIsAutoSync(false));
    await press(finish);
    correct();
    phone.dispatch(updateIsAutoSync(true));
    phone.dispatch(refreshMissionList());
    await pass(5);
    phone.dispatch(updateIsAutoSync(false));
    phone.dispatch(saveInstantForm(running(), 'no damage'));
    const actualEndTime = minute(90);
    platform.servers[0]?.edit({ actualEndTime });
    phone.dispatch(updateIsAutoSync(true));
    phone.dispatch(refreshMissionList());
    await pass(5);
    expect([onServer(), running()]).toMatchObject([{ actualEndTime }, { actualEndTime }]);
    await press(complete);
    expect(onServer()).toMatchObject({ status: COMPLETED, actualEndTime });
  });

  test('keeps a corrected duration if the reply to an earlier, mistyped one was lost', async () => {
    await press(fly, finish);
    await pass(60);
    const { actualEndTime: landing, duration = 0 } = running();
    server.on(FLYING, takeAndLose(platform.routes[FLYING]), 1);
    const mistyped = correctDuration(720);
    await pass(5);
    expect(onServer()).toMatchObject({ actualEndTime: mistyped });
    correctDuration(duration);
    await pass(5);
    phone.dispatch(refreshMissionList());
    await pass(5);
    await press(complete);
    expect(Date.parse(onServer()?.actualEndTime ?? '')).toBe(Date.parse(landing ?? ''));
  });

  test.each([
    ['got no reply', () => takeAndLose(platform.routes[COMPLETE])],
    ['was refused', () => refusal(503)],
  ])('lets the crew correct its duration after a completion that %s', async (_, answer) => {
    await press(fly, finish);
    server.on(COMPLETE, answer(), 1);
    await press(complete);
    for (const [seconds, isOnline] of [
      [3000, true],
      [4000, false],
      [300, true],
    ] as const) {
      if (!isOnline) await connect(false);
      const actualEndTime = correctDuration(seconds);
      await pass(10);
      if (!isOnline) await connect(true);
      phone.dispatch(refreshMissionList());
      await pass(10);
      // Only a landed mission shows its duration for editing.
      expect([running(), onServer()]).toMatchObject([{ status: LANDED, forDelete: false }, { actualEndTime }]);
    }
    await press(complete);
    expect([running(), onServer()]).toMatchObject([undefined, { status: COMPLETED }]);
  });

  test('sends a corrected duration at once', async () => {
    await press(fly, finish);
    const actualEndTime = correctDuration(300);
    await pass(5);
    expect(onServer()).toMatchObject({ status: LANDED, actualEndTime });
  });

  describe.each([
    ['longer', 300],
    ['shorter', 1],
  ])('keeps a duration that was corrected to a %s one', (_, seconds) => {
    test('while another device has completed it', async () => {
      await press(fly, finish);
      phone.dispatch(updateIsAutoSync(false));
      const actualEndTime = correctDuration(seconds);
      platform.servers[0]?.edit({ ...taken, status: COMPLETED });
      phone.dispatch(updateIsAutoSync(true));
      phone.dispatch(refreshMissionList());
      await pass(10);
      expect([onServer(), stored()]).toMatchObject([{ status: COMPLETED, actualEndTime }, { dirty: false }]);
    });

    test('after another device has landed it', async () => {
      await press(fly);
      platform.servers[0]?.edit({ ...taken, status: LANDED, actualEndTime: nowToTheSecond() });
      phone.dispatch(refreshMissionList());
      await pass(2);
      const actualEndTime = correctDuration(seconds);
      await press(complete);
      await takeOver();
      expect([running(), onServer()]).toMatchObject([undefined, { status: COMPLETED, actualEndTime }]);
    });
  });

  test('is not started again when the take-off of another device arrives during the takeover', async () => {
    platform.servers[0]?.edit(taken);
    await press(fly);
    const elsewhere = { status: IN_THE_AIR, actualStartTime: minute(2) };
    server.on(DEVICE_ROLE, (call: ServerCall) => {
      platform.servers[0]?.edit(elsewhere);
      return platform.routes[DEVICE_ROLE](call);
    });
    await takeOver();
    expect([onServer(), running()]).toMatchObject([elsewhere, { ...elsewhere, step: 'flying' }]);
  });

  test('never lands before its take-off, even if that comes from a device whose clock is ahead', async () => {
    platform.servers[0]?.edit({ ...taken, status: IN_THE_AIR, actualStartTime: minute(9) });
    await press(fly);
    await takeOver();
    await press(finish);
    const times = { actualStartTime: minute(9), actualEndTime: minute(9) };
    expect([onServer(), running()]).toMatchObject([times, { ...times, duration: 0 }]);
    await press(complete);
    expect(onServer()).toMatchObject({ status: COMPLETED, ...times });
  });

  test('is taken over only after its current state has been fetched', async () => {
    platform.servers[0]?.edit({ ...taken, status: IN_THE_AIR, actualStartTime: minute(2) });
    await press(fly);
    server.on(MISSION, lostReply, 1);
    await takeOver();
    expect([server.asked('deviceRole'), running()]).toMatchObject([[], { takenOver: true, status: 'ON_SITE' }]);
  });

  test('can be landed while the takeover from another device gets no answer', async () => {
    await press(fly);
    platform.servers[0]?.edit({ devices: [buildDeviceEntry({ deviceIdentifier: 'tablet' })] });
    await press(finish);
    server.on(DEVICE_ROLE, silence, 1);
    phone.dispatch(actions.takeOverInstantMission());
    await pass(1);
    expect(phone.select(getInstantMissionLoading)).toBe(true);
    await pass(15);
    expect([running().status, phone.select(getInstantMissionLoading)]).toEqual(['FLYING', false]);
  });

  test.each([
    [
      'another device was to be asked',
      () => platform.servers[0]?.edit({ devices: [buildDeviceEntry({ deviceIdentifier: 'tablet' })] }),
    ],
    ['the session had ended', () => server.on(MISSION, refusal(401), 1)],
    ['the server was silent', () => server.on(MISSION, silence, 1)],
  ])('counts as landed since the first press, though %s', async (_, disturb) => {
    const actualStartTime = await press(fly);
    disturb();
    const actualEndTime = await press(finish);
    await pass(80);
    expect(running()).toMatchObject({ status: 'FLYING', actualStartTime });
    if (running().takenOver) phone.dispatch(actions.takeOverInstantMission());
    else await press(finish);
    await pass(2);
    expect(onServer()).toMatchObject({ status: 'DONE_FLYING', actualStartTime, actualEndTime });
  });

  test.each([
    ['take-off', 0],
    ['landing', 1],
  ])('keeps its times in the backup if the office closes it while its %s is being sent', async (_, accepted) => {
    let posts = 0;
    server.on(FLYING, (call: ServerCall) => {
      if (posts++ === accepted) platform.servers[0]?.edit({ status: MissionStatus.CANCELLED });
      return platform.routes[FLYING](call);
    });
    const actualStartTime = await press(fly);
    expect(running()).toMatchObject({ status: IN_THE_AIR, actualStartTime });
    const actualEndTime = await press(finish);
    phone.dispatch(updateMissionForBackUpIsFlying(true));
    phone.dispatch(initMissionForBackUp(1001));
    await pass(3);
    const backup = { id: 1002, status: LANDED, actualStartTime, actualEndTime };
    expect(platform.servers.at(-1)?.mission).toMatchObject(backup);
  });

  test('is completed with its corrected duration, even if the landing is refused after that', async () => {
    await press(fly);
    server.on(MISSION, silence, 1);
    await press(finish);
    await pass(15);
    const actualEndTime = correctDuration(60);
    await press(complete);
    await pass(60);
    expect([running(), onServer()]).toMatchObject([undefined, { status: 'COMPLETED', actualEndTime }]);
  });

  test.each([
    ['the look before it', MISSION],
    ['its upload', FLYING],
  ])('keeps a duration in its backup that was corrected during %s, when its landing is refused', async (_, route) => {
    await press(fly);
    server.on(FLYING, refusal(403), 1);
    server.on(route, after(17_000, route === FLYING ? refusal(403) : platform.routes[MISSION]), 1);
    await press(finish);
    await pass(15);
    const actualEndTime = correctDuration(60);
    await pass(2);
    phone.dispatch(updateMissionForBackUpIsFlying(true));
    phone.dispatch(initMissionForBackUp(1001));
    await pass(3);
    await press(complete);
    expect(platform.servers.at(-1)?.mission).toMatchObject({ id: 1002, status: 'COMPLETED', actualEndTime });
  });

  test('leaves neither notification nor name when the user gives it up', async () => {
    phone.dispatch(actions.updateInstantMissionName('North pier'));
    const cancelAll = jest.spyOn(localNotifications, 'cancelAll');
    phone.dispatch(actions.completeAndWipeInstantMission(1001, true));
    await pass(1);
    expect([running(), phone.select(getInstantMissionName), message()]).toEqual([undefined, null, null]);
    expect(cancelAll).toHaveBeenCalled();
  });

  test('that the office has cancelled is offered for a backup with its flight', async () => {
    await press(fly);
    platform.servers[0]?.edit({ status: MissionStatus.CANCELLED });
    const actualEndTime = await press(finish);
    expect(running()).toMatchObject({ forBackup: true, forDelete: true, status: 'DONE_FLYING', actualEndTime });
    expect(phone.select(getMissionList)).toMatchObject([{ status: 'CANCELLED' }]);
    expect(sent()).toEqual(['instant', 'deviceRole', 'flying']);
  });

  test('that the office has completed with a corrected landing needs no backup, though a form waits', async () => {
    await press(fly, finish);
    server.on(FLYING, lostReply, 1);
    phone.dispatch(saveInstantForm(running(), 'no damage'));
    await pass(2);
    platform.servers[0]?.edit({ status: MissionStatus.COMPLETED, actualEndTime: minute(20) });
    phone.dispatch(refreshMissionList());
    await pass(10);
    expect(stored()?.forBackup).toBeFalsy();
    expect([...(platform.servers[0]?.answers.values() ?? [])]).toEqual(['no damage']);
  });

  test('to which the pilot has lost access is offered for a backup with its flight', async () => {
    await press(fly);
    server.on(MISSION, refusal(403));
    const actualEndTime = await press(finish);
    expect(running()).toMatchObject({ forBackup: true, status: 'DONE_FLYING', actualEndTime });
    expect(running().forBackupMessage).toMatch(/^You no longer have access/);
    expect(message()).toBeNull();
  });

  describe.each([
    ['given the access back', () => server.on(MISSION, refusal(403), 1)],
    ['opened it again', () => platform.servers[0]?.edit({ status: MissionStatus.CANCELLED })],
  ])('goes on without a backup when the office has %s', (_, disturb) => {
    test('while it is in the air', async () => {
      await press(fly);
      disturb();
      phone.dispatch(retrySyncMission(1001));
      await pass(2);
      expect(running().forBackup).toBe(true);
      platform.servers[0]?.edit({ status: MissionStatus.FLYING });
      phone.dispatch(finish(1001));
      expect(running().forBackup).toBeFalsy();
      await pass(2);
      expect([running().forBackup, onServer()?.status]).toEqual([undefined, 'DONE_FLYING']);
    });

    test('after its landing', async () => {
      await press(fly);
      disturb();
      await press(finish);
      expect(running().forBackup).toBe(true);
      platform.servers[0]?.edit({ status: MissionStatus.FLYING });
      phone.dispatch(refreshMissionList());
      await pass(2);
      expect([running().forBackup, onServer()?.status]).toEqual([undefined, 'DONE_FLYING']);
    });
  });

  test.each([
    { mode: 'manual', steps: [finish, complete], status: COMPLETED },
    { mode: 'automatic', steps: [], status: IN_THE_AIR },
    { mode: 'automatic', steps: [finish], status: LANDED },
  ])(
    'that another device has completed gets nothing of the flight made here ($mode mode, $status)',
    async ({ mode, steps, status }) => {
      const theirs = { status: COMPLETED, actualStartTime: minute(2), actualEndTime: minute(4) };
      platform.servers[0]?.edit({ ...taken, ...theirs });
      phone.dispatch(updateIsAutoSync(mode === 'automatic'));
      server.on(MISSION, after(5000, platform.routes[MISSION]));
      const actualStartTime = await press(fly);
      phone.dispatch(saveInstantForm(running(), 'windy'));
      const actualEndTime = nowToTheSecond();
      await press(...steps);
      await pass(20);
      phone.dispatch(refreshMissionList());
      await pass(20);
      expect([stored(), onServer()]).toMatchObject([{ forBackup: true, status, actualStartTime }, theirs]);
      phone.dispatch(updateMissionForBackUpIsFlying(Boolean(running())));
      phone.dispatch(initMissionForBackUp(1001));
      await pass(20);
      const [source, backup] = platform.servers;
      expect(backup?.mission).toMatchObject({ status, actualStartTime, ...(steps.length > 0 && { actualEndTime }) });
      expect([source, backup].map((record) => [...(record?.answers.values() ?? [])])).toEqual([[], ['windy']]);
      expect(source?.mission).toMatchObject(theirs);
    },
  );

  test('is offered for a backup on its own screen, even if a refresh finds it cancelled', async () => {
    const actualStartTime = await press(fly);
    platform.servers[0]?.edit({ status: MissionStatus.CANCELLED });
    phone.dispatch(refreshMissionList());
    await pass(2);
    expect(running()).toMatchObject({ forBackup: true, forDelete: true, status: 'FLYING', actualStartTime });
  });

  test('goes on in its backup, and ends there with its times and its unsent answers', async () => {
    const actualStartTime = await press(fly);
    platform.servers[0]?.edit({ status: MissionStatus.CANCELLED });
    const actualEndTime = await press(finish);
    phone.dispatch(saveInstantForm(running(), 'windy'));
    await pass(1);
    phone.dispatch(updateMissionForBackUpIsFlying(true));
    phone.dispatch(initMissionForBackUp(1001));
    await pass(3);
    expect(running()).toMatchObject({ id: 1002, step: 'post_mission', dirty: false });
    await press(complete);
    const [, backup] = platform.servers;
    expect(backup?.mission).toMatchObject({ status: 'COMPLETED', actualStartTime, actualEndTime });
    expect([...(backup?.answers.values() ?? [])]).toEqual(['windy']);
    expect([running(), ...phone.select(getMissionResultList).filter(isUnsent)]).toEqual([undefined]);
  });

  test('keeps its times and answers for the backup when a later post is refused', async () => {
    const actualStartTime = await press(fly);
    server.on(FLYING, refusal(403));
    phone.dispatch(saveInstantForm(running(), 'windy'));
    await pass(1);
    expect(running()).toMatchObject({ forBackup: true, actualStartTime, formResponses: { 'pre-mission': [{}] } });
  });

  test('does not affect the next mission if its own upload is refused late', async () => {
    await press(fly);
    server.on(FLYING, after(15000, refusal(403)), 1);
    phone.dispatch(saveInstantForm(running(), 'windy'));
    await pass(1);
    phone.dispatch(updateIsAutoSync(false));
    await press(finish, complete);
    phone.dispatch(updateIsAutoSync(true));
    await start();
    await pass(15);
    expect(stored()).toMatchObject({ id: 1001, forBackup: true });
    expect(running().id).toBe(1002);
    expect(running().forBackup).toBeFalsy();
  });

  describe("whose app was ended during a step's upload", () => {
    const endAppDuring = async (step: Step, route: string) => {
      server.on(route, silence, 1);
      await press(step);
      phone = await startApp(INSTANT_WATCHERS);
      phone.dispatch(updateDeviceInfo(signedIn.NativeCapabilitiesReducer.deviceInfo));
    };

    test('keeps that step and later answers for the backup when a post is refused', async () => {
      await press(fly);
      await endAppDuring(finish, FLYING);
      const { actualEndTime } = running();
      server.on(FLYING, refusal(403));
      phone.dispatch(saveInstantForm(running(), 'windy'));
      await connect(true);
      expect(running()).toMatchObject({ forBackup: true, status: 'DONE_FLYING', actualEndTime });
      expect(running().formResponses).toMatchObject({ 'pre-mission': [{ values: { 1: ['windy'] } }] });
    });

    test('returns to its last step when the completion fails again', async () => {
      await press(fly, finish);
      await endAppDuring(complete, COMPLETE);
      expect(running().step).toBe('complete');
      server.on(COMPLETE, refusal(503));
      await connect(true);
      phone.dispatch(refreshMissionList());
      await pass(2);
      expect(running().step).toBe('post_mission');
    });
  });

  test('keeps the end of its flight when a form is saved after a completion that failed', async () => {
    const actualEndTime = await press(fly, finish);
    server.on(COMPLETE, refusal(503), 1);
    await press(complete);
    phone.dispatch(saveInstantForm(asSeen(), 'no damage'));
    await pass(2);
    // The mission is still open, so the crew can correct its duration.
    expect([running(), onServer()]).toMatchObject([
      { status: 'DONE_FLYING' },
      { status: 'DONE_FLYING', actualEndTime },
    ]);
    await press(complete);
    expect(onServer()).toMatchObject({ status: 'COMPLETED', actualEndTime });
  });

  test.each([
    ['', false],
    [', nor is a form that was saved since', true],
  ])('is not offered for a backup when the reply to its own completion was lost%s', async (_, hasForm) => {
    await press(fly, finish);
    server.on(COMPLETE, takeAndLose(platform.routes[COMPLETE]), 1);
    await press(complete);
    expect([running().step, message()]).toEqual(['post_mission', 'Failed to update the mission data on the server']);
    if (hasForm) phone.dispatch(saveInstantForm(asSeen(), 'no damage'));
    await press(complete);
    expect(running()).toBeUndefined();
    expect(stored()).toMatchObject({ status: 'COMPLETED', dirty: false, syncing: false });
    expect([...(platform.servers[0]?.answers.values() ?? [])]).toEqual(hasForm ? ['no damage'] : []);
  });

  test('is not landed once more when its landing was refused and the reply to its completion got lost', async () => {
    await press(fly);
    server.on(MISSION, silence, 1);
    const actualEndTime = await press(finish);
    server.on(COMPLETE, takeAndLose(platform.routes[COMPLETE]), 1);
    await press(complete);
    await pass(60);
    expect(running()).toMatchObject({ step: 'post_mission', status: 'DONE_FLYING', actualEndTime, duration: 2 });
    expect(onServer()).toMatchObject({ status: 'COMPLETED', actualEndTime });
  });

  test.each([
    { steps: [], request: 'cancel' },
    { steps: [fly], request: 'complete' },
  ])('is cancelled with PUT $request', async ({ steps, request }) => {
    await press(...steps, cancel);
    expect([sent().at(-1), onServer()?.status, stored()?.status]).toEqual([request, 'CANCELLED', 'CANCELLED']);
    expect([running(), message()]).toEqual([undefined, null]);
  });

  test.each([[[cancel]], [[fly, finish, complete]]])(
    'closes at its end without waiting for the notices (%#)',
    async (steps) => {
      await setAccessToken('token');
      server.on('QUERY findNotices', silence);
      await press(...steps);
      expect(server.asked('findNotices')).not.toEqual([]);
      expect([running(), phone.select(getInstantMissionLoading)]).toEqual([undefined, false]);
    },
  );

  test('stays open if its cancellation is not accepted', async () => {
    server.on(CANCEL, { portal: true });
    await press(cancel);
    expect([running().status, message()]).toEqual([
      'ON_SITE',
      'Error on cancelling the mission. Please try again later.',
    ]);
    server.on(COMPLETE, refusal(403));
    await press(fly, cancel);
    expect(running()).toMatchObject({ status: 'FLYING', forBackup: true });
  });

  test.each([
    { reply: 'no', goesOn: false, status: 'CANCELLED', forBackup: false },
    { reply: 'no', goesOn: true, status: 'FLYING', forBackup: true },
    { reply: 'a late', goesOn: true, status: 'FLYING', forBackup: true },
  ])('whose cancellation got $reply reply needs a backup only if it takes off after that ($goesOn)', async (given) => {
    const { reply, goesOn, ...expected } = given;
    const answer = platform.routes[CANCEL];
    server.on(CANCEL, reply === 'no' ? takeAndLose(answer) : after(3000, answer));
    await press(cancel);
    if (goesOn) await press(fly);
    phone.dispatch(refreshMissionList());
    await pass(2);
    expect({ status: stored()?.status, forBackup: Boolean(stored()?.forBackup) }).toEqual(expected);
  });

  test('stays on the device in manual mode, and is not taken up again once it has ended', async () => {
    await press(fly);
    phone.dispatch(updateIsAutoSync(false));
    const actualEndTime = await press(finish);
    phone.dispatch(saveInstantForm(running(), 'no damage'));
    await pass(1);
    await press(complete);
    expect(sent()).not.toContain('complete');
    expect(message()).toContain('Mission has been completed in the device');
    expect(phone.select(getMissionList)).toMatchObject([{ status: 'AWAITING_SYNC' }]);

    server.on(COMPLETE, lostReply);
    phone.dispatch(actions.refreshInstantMission());
    await pass(2);
    expect([running(), phone.select(getInstantMissionCalibrating)]).toEqual([undefined, false]);
    expect(bodyOf('complete')).toMatchObject({ actualEndTime, outcome: 'COMPLETED' });
  });

  test.each([
    { mode: 'manual', steps: [finish, complete] },
    { mode: 'automatic', steps: [] },
  ])('completed and answered by another device stays so, and needs no backup ($mode mode)', async ({ mode, steps }) => {
    const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('Theirs');
    await press(fly);
    phone.dispatch(updateIsAutoSync(mode === 'automatic'));
    server.on(FLYING, refusal(503));
    phone.dispatch(saveInstantForm(running(), 'calm'));
    await pass(1);
    await press(...steps);
    const end = { status: COMPLETED, actualEndTime: minute(6) };
    platform.servers[0]?.edit({ ...end, devices: [buildDeviceEntry({ deviceIdentifier: 'tablet' })] });
    const windy = buildFormResponse({ values: { 1: ['windy'] }, submittedTime: minute(7) });
    server.on(DOCUMENTATION, { missionId: 1001, missionDocumentation: { formResponses: { 'pre-mission': [windy] } } });
    if (running()) await press(finish);
    else phone.dispatch(actions.refreshInstantMission());
    await pass(4);
    expect(show.mock.calls.map(([title]) => title)).toEqual(['Answered on Two Devices']);
    expect([running(), platform.servers[0]?.answers.size, stored()?.dirty]).toEqual([undefined, 0, false]);
    expect(onServer()).toMatchObject(end);
  });

  test('lands when the button is pressed, even while the previous mission is sending its landing', async () => {
    await press(fly);
    server.on(FLYING, silence);
    await press(finish);
    await pass(14);
    phone.dispatch(updateIsAutoSync(false));
    await press(complete);
    await start();
    await press(fly);
    const actualEndTime = await press(finish);
    expect(running()).toMatchObject({ status: LANDED, actualEndTime });
  });

  test('returns to the start when its records are gone', async () => {
    const mission = running();
    phone.dispatch(deleteMissionByMissionId(mission.id));
    phone.dispatch(actions.updateSetupInstantMission(mission));
    await press(fly);
    expect([running(), message()]).toEqual([undefined, expect.stringContaining('Error in the mission.')]);
  });
});

describe('a mission made without a connection', () => {
  beforeEach(async () => {
    await connect(false);
    acknowledge(91);
    await start();
  });

  test('flies on after a restart, and under its new id once the sync has created it', async () => {
    acknowledge(92, running().id);
    const actualStartTime = await press(fly);
    phone = await startApp(INSTANT_WATCHERS);
    phone.dispatch(updateDeviceInfo(signedIn.NativeCapabilitiesReducer.deviceInfo));
    await connect(false);
    phone.dispatch(actions.initInstantMissionScreen());
    await pass(2);
    expect(running()).toMatchObject({ id: expect.any(String), step: 'flying', actualStartTime });

    await connect(true);
    expect(sent()).toEqual(['instant', 'deviceRole', 'flying']);
    expect(bodyOf('instant')).toMatchObject({ noticeAcknowledgementList: [{ noticeId: 91 }, { noticeId: 92 }] });
    expect(running()).toMatchObject({ id: 1001, status: 'FLYING', dirty: false });
    expect(server.asked('1001/documentation')).not.toEqual([]);
    await press(finish);
    expect(onServer()).toMatchObject({ status: 'DONE_FLYING', actualStartTime });
  });

  test.each([
    { hasAnswer: false, left: 0 },
    { hasAnswer: true, left: 1 },
  ])(
    'is deleted if its list record was never written, unless it has answers ($hasAnswer)',
    async ({ hasAnswer, left }) => {
      if (hasAnswer) phone.dispatch(saveInstantForm(running(), 'clear'));
      const { MissionResultsReducer } = phone.store.getState();
      phone = await startApp(INSTANT_WATCHERS, { ...readyToFlyInstantly(), MissionResultsReducer });
      phone.dispatch(actions.initInstantMissionScreen());
      await pass(2);
      expect([Boolean(running()), phone.select(getMissionResultList).length]).toEqual([hasAnswer, left]);
    },
  );

  test('is not reported as missing when a form is saved; an unknown mission is', async () => {
    phone = await startApp([...INSTANT_WATCHERS, offlineModeRoot]);
    const report = jest.spyOn(crashReporter, 'captureException');
    phone.dispatch(saveInstantForm(running(), 'clear'));
    expect(report).not.toHaveBeenCalled();
    phone.dispatch(saveInstantForm({ ...running(), id: 'unknown' }, 'clear'));
    expect(report.mock.calls).toMatchObject([[{ message: 'Offline mission not found' }, {}]]);
  });

  test('lands when the button is pressed, even while it is being created on the server', async () => {
    await press(fly);
    server.on(CREATE_INSTANT, after(8000, platform.routes[CREATE_INSTANT] as object));
    await connect(true);
    expect([sent(), phone.select(getInstantMissionLoading)]).toEqual([['instant'], false]);
    const actualEndTime = await press(finish);
    await pass(8);
    expect(onServer()).toMatchObject({ status: 'DONE_FLYING', actualEndTime });
    expect(running()).toMatchObject({ id: 1001, status: 'DONE_FLYING', dirty: false });
  });

  test('frees the screen after a while when its creation gets no answer', async () => {
    server.on(CREATE_INSTANT, silence);
    await connect(true);
    expect(phone.select(getInstantMissionLoading)).toBe(true);
    await pass(15);
    expect(phone.select(getInstantMissionLoading)).toBe(false);
  });

  test('is created once when a step and a sync meet', async () => {
    server.on(
      CREATE_INSTANT,
      after(3000, (call: ServerCall) => platform.routes[CREATE_INSTANT](call)),
    );
    await connect(true);
    await press(fly);
    await pass(2);
    expect(platform.servers.map(({ mission }) => mission.status)).toEqual(['FLYING']);
    expect(phone.select(getMissionList).map(({ id }) => id)).toEqual([1001]);
  });

  test.each([
    { end: complete, status: 'COMPLETED' },
    { end: cancel, status: 'CANCELLED' },
  ])('ends as $status on the device while its creation fails, and on the server later', async ({ end, status }) => {
    await press(fly, finish);
    server.on(CREATE_INSTANT, refusal(503));
    await connect(true);
    await press(end);
    expect([running(), stored()?.status]).toEqual([undefined, status]);
    server.on(CREATE_INSTANT, platform.routes[CREATE_INSTANT]);
    phone.dispatch(refreshMissionList());
    await pass(2);
    expect([onServer()?.status, stored()?.dirty]).toEqual([status, false]);
  });
});

test("the screen shows a mission in flight at once with its height and radius, but no other person's", async () => {
  phone.dispatch(updateIsAutoSync(false));
  const flying = { type: MissionType.INSTANT_MISSION, status: MissionStatus.FLYING, actualStartTime: minute(1) };
  phone.dispatch(
    updateMissions([buildMission({ ...flying, status: MissionStatus.ON_SITE, missionCrewDetails: [] })], DEVICE_ID),
  );
  phone.dispatch(actions.updateInstantMissionBasedOnStatus(1));
  expect(running().step).toBe('pre_mission');
  phone.dispatch(actions.initInstantMissionScreen());
  await pass(1);
  expect(running()).toBeUndefined();

  const features = [initCircle([149.1, -35.3], 200)].map(featureToLocationFeature);
  const location = { ...(buildMission().location as MissionLocation), features };
  phone.dispatch(updateMissions([buildMission({ ...flying, id: 2, maximumHeight: 250, location })], DEVICE_ID));
  phone.dispatch(updateIsAutoSync(true));
  server.on('GET /mobileapi/user/missions', silence);
  phone.dispatch(actions.initInstantMissionScreen());
  await pass(1);
  expect(running()).toMatchObject({ id: 2, step: 'flying', duration: 241 });
  expect(phone.select(getInstantMissionAirspaceCheckParameters)).toMatchObject({ maximumHeight: 250, radius: 200 });
});
