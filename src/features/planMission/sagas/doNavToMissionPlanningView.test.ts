import { FeatureFlag } from '@/core/constants/featureFlags';
import { setAccessToken } from '@/core/tokens';
import { initiateFetchNotice } from '@/features/missionDetails/actions/notices';
import { missionDetailsRoot } from '@/features/missionDetails/sagas/root';
import { getAllLotams } from '@/features/notices/selectors';
import * as navigation from '@/navigation/service/navigation';
import { buildOrganisation } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { after, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { clearUpCurrentPlanningDetails } from '../actions/draft';
import { navToMissionPlanningView } from '../actions/navigation';
import { planMissionRoot } from './root';

jest.mock('@/navigation/service/navigation', () => ({
  ...jest.requireActual('@/navigation/service/navigation'),
  navigate: jest.fn(),
  getCurrentRoute: jest.fn(),
}));
afterEach(() => jest.useRealTimers());

test('a long list of notices neither keeps the form from opening nor takes away what that has fetched', async () => {
  await setAccessToken('token');
  const published = { findNotices: { count: 1, results: [buildNotice()] } };
  const listedBefore = after(10_000, { findNotices: { count: 0, results: [] } });
  startFakeServer({
    'QUERY findNotices': (call) =>
      'time' in (call.body as { criteria: object }).criteria ? published : listedBefore(call),
  });
  const { dispatch, select } = await startApp([planMissionRoot, missionDetailsRoot], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected: true },
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [buildOrganisation({ featureFlags: [FeatureFlag.LOTAMS] })],
    },
  });
  jest.useFakeTimers();
  dispatch(clearUpCurrentPlanningDetails(5));
  dispatch(navToMissionPlanningView());
  await pass(4);
  expect(navigation.navigate).toHaveBeenCalledWith('planMission');

  jest.mocked(navigation.getCurrentRoute).mockReturnValue({ name: 'planMission' } as never);
  dispatch(initiateFetchNotice());
  await pass(12);
  expect(Object.keys(select(getAllLotams))).toHaveLength(1);
});
