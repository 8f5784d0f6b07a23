import type { Polygon } from 'geojson';
import { takeEvery } from 'typed-redux-saga';
import { getExternalAirspaceAuthorizationOperationSummary as getSummary } from '@/api/airspace';
import { apiClient } from '@/api/client';
import * as tokens from '@/core/tokens';
import {
  getAirspaceCheckFetchNoticeLoading,
  getAirspaceCheckLoading,
  getPlanMissionStatus,
} from '@/features/asyncState/selectors';
import { logoutUser } from '@/features/login/actions';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import { initAirspaceCheckMarker } from '@/features/map/rules/mapFeatures';
import { type LngLat, LocationFeatureType, type MapFeature } from '@/features/map/types';
import { selectMission } from '@/features/missions/actions/list';
import { boundsToPolygon } from '@/features/notices/rules/visibleArea';
import { Audience } from '@/features/notices/types';
import { updateNotificationReadFlag } from '@/features/notifications/actions';
import { getJurisdictionNotifications } from '@/features/notifications/selectors';
import type { Organisation } from '@/features/organisations/types';
import { updateGeneralMissionDetails, updateMissionLocation } from '@/features/planMission/actions/draft';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { getNewMissionDetails, getPlanMissionJurisdiction } from '@/features/planMission/selectors';
import { PlanMissionTitles } from '@/features/planMission/types';
import * as navigation from '@/navigation/service/navigation';
import { getAirspaceState } from '@/store/rootState';
import { buildMission, buildOrganisation } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { after, lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import * as actions from '../actions';
import { getPlannedFeatures } from '../selectors';
import {
  type AirspaceCheckCommand,
  type AirspaceJurisdiction,
  type AuthorisationType,
  initialAirspaceState,
} from '../types';
import { refreshAirspaceJurisdiction } from './refreshAirspaceJurisdiction';
import { airspaceRoot } from './root';

const LOOK_UP = 'GET /mobileapi/user/missionPlanning/jurisdiction';
const CHECK = 'POST /mobileapi/airspace/check';
const OWN_CHECK = 'POST /nzl/checker';
const TOKEN = 'POST /mobileapi/airspace/token';
const NOTIFICATIONS = 'GET /mobileapi/airspace/notifications';

const jurisdiction = (identifier: string, west: number, rulesets: string[], airspaceCheckerUrl: string | null) =>
  ({
    identifier,
    airspaceCheckerUrl,
    rulesetList: rulesets.map((ruleset) => ({ identifier: ruleset })),
    boundary: {
      type: 'Polygon',
      coordinates: [
        [
          [west, -36],
          [west + 1, -36],
          [west + 1, -34],
          [west, -34],
          [west, -36],
        ],
      ],
    },
  }) as AirspaceJurisdiction;
const AUS = jurisdiction('AUS', 148, ['RECREATIONAL', 'EXCLUDED'], null);
const NZL = jurisdiction('NZL', 149, ['101', '102'], 'https://checker.example/nzl');
const IN_AUS: LngLat = [148.2, -35];
const ALSO_IN_AUS: LngLat = [148.6, -35];
const IN_NZL: LngLat = [149.5, -35];

const verdict = ({ body }: ServerCall) => ({
  flightStatus: (body as AirspaceCheckCommand).maximumHeight > 400 ? 'CANNOT_FLY' : 'CAN_FLY',
  timeZone: 'Australia/Sydney',
});
const around = (position: LngLat) => [initCircle(position, 50), initAirspaceCheckMarker(position)];

const OPEN_DRAFT = 'open_draft';
function* watchDraft() {
  yield* takeEvery(OPEN_DRAFT, () => refreshAirspaceJurisdiction(7));
}

const start = async (slices: Parameters<typeof startApp>[1] = signedIn) => {
  let issued = 0;
  const server = startFakeServer({
    [LOOK_UP]: ({ query }) => [AUS, NZL][Math.floor(Number(query.get('longitude'))) - 148] ?? refusal(404),
    [CHECK]: verdict,
    [OWN_CHECK]: verdict,
    [TOKEN]: ({ query }) => ({ accessToken: `${query.get('missionId') ?? 'general'}-${++issued}` }),
  });
  /** The `Authorization` headers that the jurisdiction's own checker has received. */
  const bearers: unknown[] = [];
  apiClient.interceptors.request.use(
    (request) => {
      if (request.url?.includes('checker.example')) bearers.push(request.headers.get('Authorization'));
      return request;
    },
    undefined,
    { synchronous: true },
  );
  await tokens.deleteExternalTokens();
  await tokens.setAccessToken('platform');
  const app = await startApp([airspaceRoot, watchDraft], slices);
  jest.useFakeTimers({ now: new Date('2026-05-01T10:00:00Z') });
  const slice = () => app.select(getAirspaceState);
  return {
    ...app,
    server,
    bearers,
    slice,
    sent: () => server.calls.filter(({ name }) => name === CHECK).map(({ body }) => body as AirspaceCheckCommand),
    tap: (position: LngLat, seconds = 1) => {
      const features = around(position);
      app.dispatch(actions.updateAirspaceFeatures(features));
      app.dispatch(actions.fetchJurisdiction(features));
      return pass(seconds);
    },
    climb: (feet: number, seconds = 1) => {
      app.dispatch(actions.updateAirspaceCheckSettingMaxHeight(feet));
      app.dispatch(actions.refreshAirspaceCheckQuery(slice().queryFeatures ?? []));
      return pass(seconds);
    },
  };
};
afterEach(() => jest.useRealTimers());

describe('a check', () => {
  test('two quick taps make one check, of the second place, with one look-up', async () => {
    const { tap, server, sent, slice, select } = await start();
    await tap(IN_AUS, 0.3);
    await tap(ALSO_IN_AUS, 0.1);
    expect(select(getAirspaceCheckLoading)).toBe(true);
    await pass(1);
    expect(server.asked()).toEqual([LOOK_UP, NOTIFICATIONS, CHECK]);
    expect(sent()[0]).toEqual({
      location: {
        type: 'Polygon',
        coordinates: [expect.arrayContaining([[expect.closeTo(148.6), expect.closeTo(-35)]])],
      },
      // The clock may move on while the secure storage is read.
      startTime: expect.stringMatching(/^2026-05-01T10:00:0[01]Z$/),
      endTime: expect.stringMatching(/^2026-05-01T11:00:0[01]Z$/),
      maximumHeight: 400,
      jurisdiction: 'AUS',
      ruleset: 'EXCLUDED',
      rpaList: [],
      nearestFeatureSearch: false,
      nearestFeatureSearchRadiusMeters: 0,
    });
    expect(slice()).toMatchObject({ airspaceResult: { flightStatus: 'CAN_FLY' }, timezone: 'Australia/Sydney' });
    expect(select(getAirspaceCheckLoading)).toBe(false);
  });

  test('is sent without a jurisdiction if the place is in none', async () => {
    const { tap, server, sent } = await start();
    await tap([10, 10]);
    expect(server.asked()).toEqual([LOOK_UP, CHECK]);
    expect(sent()[0]).not.toHaveProperty('jurisdiction');
  });

  test.each([
    ['a failure', refusal(500), undefined],
    ['no connection', lostReply, undefined],
    ['silence', silence, undefined],
    ["a portal's page", () => '<html>Sign in</html>', undefined],
    ['a record without a verdict', { message: 'ok' }, undefined],
    ['an empty reply', null, undefined],
    ['out of scope', refusal(404), null],
  ])('removes the verdict of the previous place after %s', async (_, answer, left) => {
    const { tap, server, slice, select } = await start();
    await tap(IN_AUS);
    server.on(CHECK, answer);
    await tap(ALSO_IN_AUS, 61);
    expect(slice().airspaceResult).toBe(left);
    expect(select(getAirspaceCheckLoading)).toBe(false);
    expect(slice().errorMessage).toBe(left === null ? null : 'Airspace could not be checked');

    server.on(CHECK, verdict);
    await tap(IN_AUS);
    expect(slice()).toMatchObject({ errorMessage: null, airspaceResult: { flightStatus: 'CAN_FLY' } });
  });

  test('is replaced by a newer one, even if another action asked for that', async () => {
    const { tap, climb, server, slice } = await start();
    server.on(LOOK_UP, after(5000, AUS), 1).on(CHECK, after(5000, verdict));
    await tap(IN_NZL);
    server.on(CHECK, verdict);
    await climb(500, 20);
    expect(slice()).toMatchObject({ jurisdiction: 'NZL', airspaceResult: { flightStatus: 'CANNOT_FLY' } });
  });

  test('begins at the current time if the last time window has passed', async () => {
    const { tap, climb, sent } = await start();
    await tap(IN_AUS);
    jest.setSystemTime(new Date('2026-05-02T08:00:00Z'));
    await climb(300);
    expect(sent()[1]).toMatchObject({
      startTime: expect.stringMatching(/^2026-05-02T08:00/),
      endTime: expect.stringMatching(/^2026-05-02T09:00/),
    });
  });

  test.each([
    ['its check', verdict],
    ['a failed one', refusal(500)],
    ['a place out of scope', refusal(404)],
  ])('keeps a time window picked by hand after %s, until the map is opened again', async (_, answer) => {
    const { tap, dispatch, server, slice } = await start();
    const [startTime, endTime] = ['2026-05-02T08:00:00Z', '2026-05-02T09:00:00Z'];
    dispatch(actions.updateAirspaceCheckSettingTime(startTime, endTime, null));
    server.on(CHECK, answer);
    await tap(IN_AUS);
    expect(slice().airspaceCheckParameters).toMatchObject({ startTime, endTime, duration: null });
    dispatch(actions.navToAirspaceView());
    expect(slice()).toMatchObject({ airspaceResult: undefined, airspaceCheckParameters: { startTime: undefined } });
  });

  test('drops its reply if a condition has changed meanwhile', async () => {
    const { tap, server, slice, dispatch } = await start();
    server.on(CHECK, after(3000, verdict));
    await tap(IN_AUS);
    dispatch(actions.updateAirspaceCheckSettingMaxHeight(900));
    await pass(5);
    expect(slice().airspaceResult).toBeUndefined();
  });

  test('keeps its verdict after a restart, unless a newer check was running when the app ended', async () => {
    const restarted = async () => {
      jest.useRealTimers();
      return (await startApp([airspaceRoot])).select(getAirspaceState).airspaceResult;
    };
    await (await start()).tap(IN_AUS);
    expect(await restarted()).toBeTruthy();
    const { tap, slice } = await start();
    await tap(IN_AUS);
    await tap(ALSO_IN_AUS, 0.2);
    expect(slice().airspaceResult).toBeTruthy();
    expect(await restarted()).toBeUndefined();
  });

  test.each([LOOK_UP, TOKEN, OWN_CHECK])('a logout during %s leaves nothing behind', async (route) => {
    const { tap, server, slice, dispatch } = await start();
    server.on(route, after(3000, { ...NZL, accessToken: 'late', flightStatus: 'CAN_FLY' }));
    await tap(IN_NZL);
    dispatch(logoutUser());
    await pass(5);
    expect(slice()).toEqual(initialAirspaceState);
    expect(await tokens.getExternalAirspaceAccessToken()).not.toBe('late');
  });

  test.each([
    ['the look-up', LOOK_UP, 1],
    ['the pause after it', undefined, 0.3],
    ['the fetch of a token', TOKEN, 1],
    ['the check', OWN_CHECK, 1],
  ])('a cancel during %s ends the run', async (_, route, seconds) => {
    const { tap, server, slice, dispatch, select } = await start();
    if (route) server.on(route, silence);
    await tap(IN_NZL, seconds);
    dispatch(actions.cancelAirspaceCheck());
    await pass(2);
    if (route) expect(server.calls.at(-1)).toMatchObject({ name: route, end: 'aborted' });
    expect([slice().airspaceResult, select(getAirspaceCheckLoading)]).toEqual([undefined, false]);
  });
});

describe("a jurisdiction's own checker", () => {
  test('keeps a token for 30 minutes and one mission, and loses it when another jurisdiction is checked', async () => {
    const { tap, bearers, dispatch } = await start();
    const tapAt = (time: string, missionId: number | null) => {
      jest.setSystemTime(new Date(`2026-05-01T${time}Z`));
      dispatch(selectMission(missionId));
      return tap(IN_NZL);
    };
    await tapAt('10:00:00', null);
    await tapAt('10:20:00', 1);
    await tapAt('10:21:00', 2);
    await tapAt('10:29:00', null);
    await tapAt('10:30:01', null);
    await tapAt('10:31:00', 2);
    const expected = ['general-1', '1-2', '2-3', 'general-1', 'general-4', '2-3'];
    expect(bearers).toEqual(expected.map((token) => `Bearer ${token}`));
    await tap(IN_AUS);
    expect(await tokens.getExternalAirspaceAuthorisationAccessToken()).toBeNull();
  });

  test("is asked without a token if there is none, never with the user's or another mission's", async () => {
    const { tap, bearers, dispatch, server } = await start();
    server.on(TOKEN, refusal(500), 1);
    await tap(IN_NZL);
    dispatch(selectMission(1));
    await tap(IN_NZL);
    server.on(TOKEN, {});
    dispatch(selectMission(2));
    await tap(IN_NZL);
    expect(bearers).toEqual([undefined, 'Bearer 1-1', undefined]);
  });

  test("the operation summary is asked for with the mission's token, at the checker's own path", async () => {
    const { bearers, server } = await start();
    jest.useRealTimers();
    server.on('GET /nzl/authorisations/*/operation/summary', { validity: 'VALID' });
    const ask = (id: number | string, kind: string) =>
      getSummary(
        { id, location: { airspaceJurisdiction: NZL } },
        { availableAutomatedAuthorisationList: [kind as AuthorisationType] },
      );
    expect(await ask('unsaved', 'NZL_AIRSHARE')).toBeUndefined();
    expect(await ask(1, 'NZL_AIRSHARE')).toEqual({ validity: 'VALID' });
    await ask(2, '../../admin?');
    expect(server.calls.at(-1)?.parts).toEqual(['..%2F..%2Fadmin%3F']);
    server.on(TOKEN, refusal(500));
    expect(await ask(3, 'NZL_AIRSHARE')).toEqual({ validity: 'FAIL' });
    expect(bearers).toEqual(['Bearer 1-1', 'Bearer 2-2']);
  });
});

describe('planning', () => {
  test("a look-up only sets the draft's jurisdiction; once that is known, the place is checked", async () => {
    const { dispatch, select, sent, slice } = await start();
    dispatch(actions.fetchJurisdiction(around(IN_AUS), true));
    await pass(1);
    expect([select(getPlanMissionJurisdiction), sent()]).toEqual(['AUS', []]);
    const features = around(ALSO_IN_AUS);
    dispatch(actions.fetchJurisdiction(features, true));
    await pass(1);
    expect(slice()).toMatchObject({ queryFeatures: features, airspaceResult: { flightStatus: 'CAN_FLY' } });
  });

  test.each([
    ['circle', initCircle(IN_AUS, 80), 80],
    [
      'drawn area',
      { type: 'Feature', geometry: AUS.boundary, properties: { type: LocationFeatureType.FLIGHT_AREA } } as MapFeature,
      null,
    ],
  ])('a plan with a %s has its own radius, not that of the place that was checked before', async (_, area, radius) => {
    const { tap, dispatch, select, slice } = await start();
    await tap(IN_AUS);
    dispatch(updateMissionLocation(null, null, [area]));
    dispatch(actions.initiateAirspaceCheck(select(getPlannedFeatures), true));
    await pass(1);
    expect(slice().airspaceCheckParameters?.radius).toBe(radius);
  });

  test("a check that replaces a look-up sets the draft's jurisdiction instead", async () => {
    const { dispatch, select, server } = await start();
    server.on(LOOK_UP, after(3000, AUS), 1);
    dispatch(actions.fetchJurisdiction(around(IN_AUS), true));
    await pass(1);
    dispatch(actions.initiateAirspaceCheck(around(IN_NZL), true));
    await pass(5);
    expect(select(getPlanMissionJurisdiction)).toBe('NZL');
  });

  test('a plan made from a check does not replace one that was opened while its name was looked up', async () => {
    const { tap, dispatch, select } = await start();
    await tap(IN_AUS);
    const route = jest.spyOn(navigation, 'getCurrentRoute').mockReturnValue({ key: 'first', name: 'airspace' });
    dispatch(actions.applyAirspaceCheckDataToMissionPlanning());
    dispatch(updateGeneralMissionDetails(PlanMissionTitles.TITLE_MISSION_NAME, 'Dam survey'));
    route.mockReturnValue({ key: 'second', name: 'airspace' });
    await pass(2);
    expect(select(getNewMissionDetails).name).toBe('Dam survey');
    route.mockRestore();
  });

  test("a plan made from a check has its height in the organisation's unit, and is checked in feet", async () => {
    const unitsPreferences = { heightUnit: 'METRE' } as Organisation['unitsPreferences'];
    const { tap, dispatch, select, sent } = await start({
      ...signedIn,
      MissionListReducer: { organisationList: [buildOrganisation({ unitsPreferences })], orgSelected: 5 },
    });
    await tap(IN_AUS);
    dispatch(actions.applyAirspaceCheckDataToMissionPlanning());
    await pass(2);
    expect(select(getNewMissionDetails)).toMatchObject({
      name: 'Airspace Check Mission',
      maximumHeight: 121,
      missionEstimatedTime: 3600,
    });
    dispatch(actions.updateAirspaceCheckParameters());
    dispatch(actions.initiateAirspaceCheck(around(IN_AUS), true));
    await pass(1);
    expect(sent()[1]).toMatchObject({
      maximumHeight: 397,
      startTime: '2026-05-01T20:00:00+10:00',
      endTime: '2026-05-01T21:00:00+10:00',
    });
  });
});

describe('opening a stored draft', () => {
  const open = async (airspaceJurisdiction: AirspaceJurisdiction, before?: LngLat) => {
    const features = featuresToLocationFeatures([initCircle(IN_NZL, 80)]);
    const mission = buildMission({ id: 7 });
    const location = { ...mission.location, features, airspaceJurisdiction } as typeof mission.location;
    const app = await start({
      ...signedIn,
      MissionListReducer: { ...signedIn.MissionListReducer, missionList: [{ ...mission, location }] },
    });
    if (before) await app.tap(before);
    app.dispatch({ type: OPEN_DRAFT });
    expect(app.select(getPlanMissionStatus).syncing).toBe(true);
    await pass(1);
    return app;
  };

  test("fetches the mission's token for a jurisdiction's own checker and ends the loading state", async () => {
    const { slice, select } = await open(NZL);
    expect(select(getPlanMissionJurisdiction)).toBe('NZL');
    expect(slice().externalParams).toEqual({ url: NZL.airspaceCheckerUrl, token: null, timestamp: null });
    expect(await tokens.getExternalAirspaceAuthorisationAccessToken()).toBe('7-1');
    expect(select(getPlanMissionStatus).syncing).toBe(false);
  });

  test('drops the verdict and the radius of the place that was checked before', async () => {
    const { slice, sent, tap } = await open(NZL, IN_AUS);
    expect(sent()).toHaveLength(1);
    expect(slice()).toMatchObject({
      airspaceResult: undefined,
      airspaceJurisdiction: NZL,
      airspaceCheckParameters: { radius: null },
    });
    await tap(IN_AUS);
    expect(slice().airspaceJurisdiction).toEqual(AUS);
  });
});

test('only the newest map view stores notices, and only LOTAMs that are in force', async () => {
  const { dispatch, select, server } = await start();
  const notice = (id: number, fields = {}) => buildNotice({ id, startTime: '2026-05-01T20:00:00Z', ...fields });
  const results = [
    notice(1),
    notice(2, { audience: Audience.GENERAL }),
    notice(3, { startTime: '2026-05-01T08:00:00Z', endTime: '2026-05-01T09:00:00Z' }),
    notice(4, { startTime: '2026-05-02T00:00:00Z' }),
  ];
  server.on('QUERY findNotices', { findNotices: { count: 4, results } }).on('QUERY findNotices', silence, 1);
  for (const { boundary } of [AUS, NZL]) {
    dispatch(actions.initiateFetchNoticeAirspace(boundary));
    expect(select(getAirspaceCheckFetchNoticeLoading)).toBe(true);
    await pass(1);
  }
  expect(server.calls.map(({ end }) => end)).toEqual(['aborted', 200]);
  expect(select((state) => Object.keys(state.LotamStoreReducer.notices))).toEqual(['1']);
  expect(select(getAirspaceCheckFetchNoticeLoading)).toBe(false);
});

test('a notice search without an answer delays the verdict by 15 seconds at most', async () => {
  const { dispatch, select, server, tap } = await start();
  dispatch(actions.initiateFetchNoticeAirspace(AUS.boundary));
  await pass(1);
  server.on('QUERY findNotices', silence);
  await tap(IN_AUS);
  expect(select(getAirspaceCheckLoading)).toBe(true);
  await pass(15);
  expect(select(getAirspaceCheckLoading)).toBe(false);
});

test('a check fetches the notices of the visible map and of the whole checked circle', async () => {
  const { dispatch, server, tap } = await start();
  dispatch(actions.initiateFetchNoticeAirspace(boundsToPolygon([148.1999, -35.01, 148.2001, -34.99])));
  await pass(1);
  await tap(IN_AUS);
  const asked = server.calls.filter(({ name }) => name === 'QUERY findNotices').map(({ body }) => body);
  expect(asked).toHaveLength(2);
  const { searchArea } = (asked[1] as { criteria: { searchArea: Polygon } }).criteria;
  const corners = searchArea.coordinates.flat();
  expect(Math.max(...corners.map(([longitude = 0]) => longitude))).toBeGreaterThan(148.2005);
  expect(Math.max(...corners.map(([, latitude = 0]) => latitude))).toBe(-34.99);
});

test("a jurisdiction's notification stays read until the server changes it", async () => {
  const { tap, dispatch, select, server } = await start();
  const publish = (...bodies: string[]) =>
    server.on(NOTIFICATIONS, ({ query }) => ({
      jurisdictionCode: query.get('jurisdictionCode'),
      notifications: [null, ...bodies.map((body) => ({ body, operatorTypes: ['AU_REOC'] }))],
    }));
  publish('Fires', 'Fees');
  await tap(IN_AUS);
  dispatch(updateNotificationReadFlag('AUS', 'AU_REOC', true));
  publish('Fires', 'Higher fees');
  await tap(IN_NZL);
  await tap(IN_AUS);
  expect(select(getJurisdictionNotifications)?.map((one) => one.AU_REOC)).toEqual([true, false]);
});
