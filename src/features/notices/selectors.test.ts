import { FeatureFlag } from '@/core/constants/featureFlags';
import {
  initiateFetchNoticeAirspace,
  updateAirspaceCheckResult,
  updateAirspaceFeatures,
} from '@/features/airspace/actions';
import { airspaceRoot } from '@/features/airspace/sagas/root';
import { FlightStatus } from '@/features/airspace/types';
import type { MapFeature } from '@/features/map/types';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { startFreshDraft } from '@/features/planMission/rules/freshDraft';
import { buildOrganisation } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { squareAround } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { upsertLotams } from './actions';
import {
  getNoticeListForMissionPlanningByMissionId,
  getNoticesInCheckedArea,
  getPlanningMissionId,
  getShownFlightStatus,
} from './selectors';
import { OperatingRequirement } from './types';

const start = async (planned: object, InstantMissionReducer = {}) =>
  startApp([airspaceRoot], {
    ...signedIn,
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [buildOrganisation({ featureFlags: [FeatureFlag.LOTAMS] })],
    },
    PlanMissionReducer: { newMissionDetails: { ...startFreshDraft('UTC'), organisationId: 5, ...planned } },
    InstantMissionReducer,
  });

const AT_NOON = { startTime: '2090-05-01T12:00:00Z', endTime: '2090-05-01T13:00:00Z', duration: 3600 };

test.each([
  ['during it, after midnight UTC', '2090-05-01T23:30:00Z', '2090-05-02T01:30:00Z', {}, 1],
  ['during it, with an unflown instant mission', '2090-05-01T12:30:00Z', '2090-05-01T15:00:00Z', AT_NOON, 1],
  ['after its end, on the same day', '2090-05-01T00:30:00Z', '2090-05-01T05:00:00Z', {}, 0],
])(
  'the list for a planned flight of four hours, with a notice that begins %s',
  async (_, missionDate, startTime, instant, count) => {
    const plan = { missionDate, missionEstimatedTime: 4 * 3600 };
    const app = await start(plan, { airspaceCheckParameters: instant as never });
    app.dispatch(upsertLotams([buildNotice({ startTime })], 5));
    const list = app.select((state) => getNoticeListForMissionPlanningByMissionId(state, getPlanningMissionId(state)));
    expect(list.notices).toHaveLength(count);
  },
);

test('notices count in the checked circle, even outside the last fetched view of the map, and nowhere else', async () => {
  const app = await start({});
  const place: [number, number] = [149.2, -35.3];
  app.dispatch(initiateFetchNoticeAirspace(squareAround([149.1, -35.3])));
  app.dispatch(updateAirspaceFeatures([initCircle(place, 50)]));
  const location = [{ name: '', type: 'NO_FLY', geometry: squareAround(place) }];
  const elsewhere = [{ name: '', type: 'NO_FLY', geometry: squareAround([149.1, -35.3]) }];
  const notices = [location, elsewhere].map((area, id) => buildNotice({ id, location: area as never }));
  app.dispatch(upsertLotams(notices, 5));
  expect(app.select(getNoticesInCheckedArea)).toMatchObject([{ id: 0 }]);
});

const pointAt = (coordinates: [number, number]): MapFeature => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates },
  properties: {},
});

const HERE: [number, number] = [149.2, -35.3];
const THERE: [number, number] = [149.1, -35.3];

test.each([
  ['in the checked circle', initCircle(HERE, 50), THERE, FlightStatus.CANNOT_FLY],
  ['over the checked point of an open mission', pointAt(HERE), THERE, FlightStatus.CANNOT_FLY],
  ['only in the last section of the map', pointAt(THERE), HERE, FlightStatus.CAN_FLY],
])('the verdict on the map with a notice that forbids flying %s', async (_, checked, section, expected) => {
  const app = await start({});
  app.dispatch(initiateFetchNoticeAirspace(squareAround(section)));
  app.dispatch(updateAirspaceFeatures([checked]));
  app.dispatch(updateAirspaceCheckResult({ flightStatus: FlightStatus.CAN_FLY } as never));
  const location = [{ name: '', type: 'NO_FLY', geometry: squareAround(HERE) }] as never;
  app.dispatch(upsertLotams([buildNotice({ operatingRequirement: OperatingRequirement.BLOCK, location })], 5));
  expect(app.select(getShownFlightStatus)).toBe(expected);
});
