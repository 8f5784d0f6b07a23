import { NavigationRouteContext } from '@react-navigation/native';
import { act, screen } from '@testing-library/react';
import { takeEvery, takeLatest } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { setAccessToken } from '@/core/tokens';
import { logoutUser } from '@/features/login/actions';
import { LocationFeatureType as Kind, type LngLat, type MapFeature } from '@/features/map/types';
import { initiateFetchNotice, navToNoticeDetails } from '@/features/missionDetails/actions/notices';
import { getMissionResultList } from '@/features/missions/selectors/results';
import type { DisplayableMission, MissionLocation, MissionResult } from '@/features/missions/types';
import type { NewMissionDetails, NewMissionLocation } from '@/features/planMission/types';
import * as navigation from '@/navigation/service/navigation';
import { reducers } from '@/store/reducers';
import { buildMission, buildMissionResult, buildOrganisation, buildPerson, minute } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { after, startFakeServer } from '@/testing/fakeServer';
import { DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { pass } from '@/testing/pass';
import { press } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { upsertLotams } from './actions';
import { AirspaceNoticesView } from './components/AirspaceNoticesView';
import { Notices } from './components/Notices';
import { doHandleFetchNotices } from './sagas/doHandleFetchNotices';
import { NoticeDetails } from './screens/NoticeDetails';
import { getAllLotams, getNoticeListForMissionPlanningByMissionId, getNoticesForMapDisplay } from './selectors';
import { Audience, type Notice, NoticeRelevance, OperatingRequirement } from './types';

const ME = buildPerson().id;
const PIER: LngLat = [149.2, -35.3];
const areaAt = (place: LngLat, type = Kind.FLIGHT_AREA) => ({ name: '', type, geometry: squareAround(place) });
const drawnAt = (place: LngLat): MapFeature => ({
  type: 'Feature',
  geometry: squareAround(place),
  properties: { type: Kind.FLIGHT_AREA },
});
const crane = buildNotice({ id: 1, subject: 'Crane' });
const rocket = buildNotice({ id: 2, subject: 'Rocket', operatingRequirement: OperatingRequirement.BLOCK });
const listing = (notice: Notice, status = NoticeRelevance.APPLICABLE) => ({ notice, status, acknowledgementList: [] });

type Given = {
  lotams?: Notice[];
  mission?: Partial<DisplayableMission>;
  result?: Partial<MissionResult>;
  plan?: Partial<NewMissionDetails>;
  location?: Partial<NewMissionLocation>;
  airspace?: object;
};

const start = async ({ lotams, mission, result, plan, location, airspace }: Given) => {
  const opened: unknown[] = [];
  const initial = reducers.PlanMissionReducer(undefined, { type: 'start' });
  function* watch() {
    yield* takeEvery(navToNoticeDetails, ({ payload }) => opened.push(payload));
    yield* takeLatest(initiateFetchNotice, doHandleFetchNotices);
  }
  const app = await startApp([watch], {
    ...signedIn,
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [buildOrganisation({ featureFlags: [FeatureFlag.LOTAMS] })],
      missionList: [buildMission({ location: { features: [areaAt(DAM)] } as MissionLocation, ...mission })],
    },
    MissionResultsReducer: { missionResults: [buildMissionResult(result)] },
    MissionSelectionReducer: { currentMissionId: 1 },
    PlanMissionReducer: {
      newMissionDetails: { ...initial.newMissionDetails, organisationId: 5, missionDate: minute(10), ...plan },
      newMissionLocation: { ...initial.newMissionLocation, ...location },
    },
    AirspaceReducer: airspace ?? {},
  });
  app.dispatch(upsertLotams(lotams, 5));
  const listOf = (id: number | string) =>
    app.select((state) => getNoticeListForMissionPlanningByMissionId(state, id)).notices;
  return { ...app, opened, listOf };
};

const rows = () => screen.getAllByRole('button').map((row) => row.getAttribute('aria-label'));

afterEach(() => jest.useRealTimers());

describe('the notices of a mission', () => {
  const lotams = [DAM, PIER].map((place, id) => buildNotice({ id, location: [areaAt(place, Kind.DANGER)] }));
  const [longitude, latitude] = PIER;
  test.each<[string, number, Given, number[]]>([
    ['its own area, while another is planned', 1, { location: { featureCollection: [drawnAt(PIER)] } }, [0]],
    ['what is drawn for it', 1, { plan: { missionId: 1 }, location: { featureCollection: [drawnAt(PIER)] } }, [1]],
    [
      'its own area before the centre',
      1,
      { plan: { missionId: 1 }, location: { centralCoordinate: { longitude, latitude } } },
      [0],
    ],
    ['a circle around the centre', 2, { location: { centralCoordinate: { longitude, latitude } } }, [1]],
    ['every place without any', 2, {}, [0, 1]],
  ])('are those of %s', async (_, missionId, given, ids) => {
    const { listOf, dispatch } = await start({ lotams, ...given });
    dispatch(upsertLotams([buildNotice({ id: 9 })], 6));
    expect(listOf(missionId).map(({ id }) => id)).toEqual(ids);
  });

  test.each<[string, Partial<NewMissionDetails>, number[]]>([
    ['its flight and of now, while another is planned', {}, [0, 1, 2]],
    ['the date that is planned for it', { missionId: 1 }, [3]],
  ])('are those of %s', async (_, plan, ids) => {
    const spans = [
      [minute(0), '2089-01-01T00:00:00Z'],
      ['2090-01-01T20:00:00Z', '2090-01-01T23:45:00Z'],
      ['2090-01-02T01:00:00Z', '2090-01-03T00:00:00Z'],
      ['2090-06-01T00:00:00Z', '2090-06-02T00:00:00Z'],
    ];
    const { listOf } = await start({
      lotams: spans.map(([startTime, endTime], id) => buildNotice({ id, startTime, endTime })),
      mission: { missionDate: '2090-01-01T23:30:00Z', missionEstimatedTime: 7200 },
      plan: { missionDate: '2090-06-01T10:00:00Z', ...plan },
    });
    expect(listOf(1).map(({ id }) => id)).toEqual(ids);
  });

  test.each([
    [ME, 'Acknowledged'],
    [ME + 1, 'Ack. Required'],
  ])('have to be acknowledged by each person: a record of %s shows "%s"', async (personId, word) => {
    const noticeAcknowledgementList = [{ noticeId: 1, personId, acknowledged: true, acknowledgementTime: minute(1) }];
    const app = await start({ lotams: [crane], result: { noticeAcknowledgementList }, plan: { missionId: 1 } });
    drawWith(app, [<AirspaceNoticesView key="panel" />, <Notices key="plan" planMissionNotices={app.listOf(1)} />]);
    expect(rows()).toEqual([`Crane, ${word}`, `Crane, ${word}`]);
  });

  test('show what blocks first, and nothing that the server finds not relevant', async () => {
    const missionNoticeList = [listing(crane), listing(rocket), listing(buildNotice(), NoticeRelevance.NOT_RELEVANT)];
    drawWith(await start({ mission: { missionNoticeList } }), <Notices />);
    expect(rows()).toEqual(['Rocket, Blocked', 'Crane, Ack. Required']);
    screen.getByText('There is a LOTAM over the operating area preventing this mission from proceeding');
  });

  test.each([
    [1, 1],
    [null, 'local'],
  ])('of a plan with the server id %s are opened with the id %s', async (missionId, expected) => {
    const app = await start({ lotams: [crane], plan: { missionId, unsavedMissionId: 'local' } });
    drawWith(app, <Notices planMissionNotices={app.listOf(expected)} />);
    press(/Crane/);
    expect(app.opened).toEqual([{ missionId: expected, noticeId: 1, forPlanMission: true, forAirspace: false }]);
  });
});

test('the map draws the notices in view; the check lists only those in its own area', async () => {
  const location = [areaAt(DAM, Kind.DANGER), areaAt(PIER, Kind.NO_FLY)];
  const app = await start({
    lotams: [
      { ...crane, location, operatingRequirement: OperatingRequirement.AUTOMATIC },
      { ...rocket, location: location.slice(1) },
      buildNotice({ id: 3, location: [areaAt([140, -30])] }),
    ],
    airspace: {
      lastLotamSearchGeometry: squareAround(DAM, 1),
      queryFeatures: [drawnAt(DAM)],
      airspaceCheckParameters: { startTime: minute(10) },
    },
  });
  expect(app.select(getNoticesForMapDisplay).notices.map(({ id }) => id)).toEqual([1, 2]);
  drawWith(app, <Notices forAirspace shortSection />);
  expect(rows()).toEqual(['Crane, LOTAM, Ack. Required']);
});

describe('the details', () => {
  const open = async (given: Given, params: object = {}) => {
    const app = await start(given);
    const route = { key: '', name: 'noticeDetails', params: { missionId: 1, noticeId: 1, ...params } };
    const screen = (
      <NavigationRouteContext value={route}>
        <NoticeDetails />
      </NavigationRouteContext>
    );
    return { ...app, ...drawWith(app, screen) };
  };

  test("store an acknowledgement under the mission's new id, and close once", async () => {
    const goBack = jest.spyOn(navigation, 'goBack');
    const app = await open(
      { lotams: [crane], result: { unsavedMissionId: 'local' } },
      { missionId: 'local', forPlanMission: true },
    );
    jest.useFakeTimers();
    press('Acknowledge');
    press('Loading...');
    await act(() => pass(1));
    expect(goBack).toHaveBeenCalledTimes(1);
    screen.getByRole('button', { name: 'Acknowledged' });
    expect(app.select(getMissionResultList)).toMatchObject([
      { id: 1, noticeAcknowledgementList: [{ missionId: 1, noticeId: 1, personId: ME, orgId: 5, acknowledged: true }] },
    ]);
  });

  test('of a blocking notice that only the server lists can be read, but not acknowledged', async () => {
    const notice = { ...rocket, upperLimit: { height: 400, units: 'ft', datum: 'AGL' } };
    await open({ mission: { missionNoticeList: [listing(notice)] } }, { noticeId: 2, forPlanMission: true });
    const texts = ['Rocket', 'This notice forbids flying.', '400 Ft AGL', 'SFC', '[PERM]', 'Blocked'];
    for (const text of texts) screen.getByText(text);
    expect(screen.queryByRole('button', { name: /Acknowledge/ })).toBeNull();
  });
});

test('planning stores the LOTAMs around the plan, but not after a logout', async () => {
  await setAccessToken('token');
  const results = [crane, null, buildNotice({ audience: Audience.GENERAL })];
  const server = startFakeServer({ 'QUERY findNotices': after(1000, { findNotices: { count: 3, results } }) });
  const app = await start({ location: { featureCollection: [drawnAt(DAM)] }, plan: { missionEstimatedTime: 600 } });
  jest.useFakeTimers();
  app.dispatch(initiateFetchNotice());
  await pass(2);
  expect(server.calls[0]?.body).toMatchObject({
    criteria: { organisationId: 5, searchArea: squareAround(DAM), time: { start: minute(10), end: minute(20) } },
    pageSize: 50,
  });
  expect(Object.keys(app.select(getAllLotams))).toEqual(['1']);

  app.dispatch(initiateFetchNotice());
  await pass(0.5);
  app.dispatch(logoutUser());
  await pass(2);
  expect(app.select(getAllLotams)).toEqual({});
});
