import { FeatureFlag } from '@/core/constants/featureFlags';
import { initiateFetchNoticeAirspace, updateAirspaceFeatures } from '@/features/airspace/actions';
import { airspaceRoot } from '@/features/airspace/sagas/root';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { startFreshDraft } from '@/features/planMission/rules/freshDraft';
import { buildOrganisation } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { squareAround } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { upsertLotams } from './actions';
import { getNoticeListForMissionPlanningByMissionId, getNoticesInCheckedArea, getPlanningMissionId } from './selectors';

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
