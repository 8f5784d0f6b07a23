import { FeatureFlag } from '@/core/constants/featureFlags';
import { setAccessToken } from '@/core/tokens';
import { getWorkUnderWay } from '@/features/home/selectors/body';
import { initiateFetchNotice } from '@/features/missionDetails/actions/notices';
import { missionDetailsRoot } from '@/features/missionDetails/sagas/root';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { pilotChangesOrganisation, selectMission } from '@/features/missions/actions/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { MissionStatus } from '@/features/missions/types';
import { getAllLotams } from '@/features/notices/selectors';
import * as navigation from '@/navigation/service/navigation';
import { buildMissionResult, buildOrganisation, minute } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { buildPlanningDetails } from '@/testing/buildPlanningDetails';
import { after, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { clearUpCurrentPlanningDetails, startLoadingDraftForPlanning } from '../actions/draft';
import { navToMissionPlanningView } from '../actions/navigation';
import { getPlannedWorkflow } from '../selectors';
import { initialPlanMissionState } from '../types';
import { planMissionRoot } from './root';

jest.mock('@/navigation/service/navigation', () => ({
  ...jest.requireActual('@/navigation/service/navigation'),
  navigate: jest.fn(),
  getCurrentRoute: jest.fn(),
}));
afterEach(() => {
  jest.useRealTimers();
  jest.resetAllMocks();
});

const withNotices = {
  orgSelected: 5,
  organisationList: [buildOrganisation({ featureFlags: [FeatureFlag.LOTAMS] })],
};

test('a slow list of notices neither delays the form nor replaces the notices that the form has fetched', async () => {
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
    MissionListReducer: withNotices,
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

test("the form opens at once if the device holds the organisation's lists", async () => {
  startFakeServer({ 'QUERY findNotices': silence });
  const { dispatch } = await startApp([planMissionRoot], {
    ...signedIn,
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [buildOrganisation({ featureFlags: [FeatureFlag.LOTAMS] })],
      orgUpdatedAt: { 5: minute(0) },
    },
  });
  jest.useFakeTimers();
  dispatch(clearUpCurrentPlanningDetails(5));
  dispatch(navToMissionPlanningView());
  expect(navigation.navigate).toHaveBeenCalledWith('planMission');
});

test('opening a draft whose workflow is newer than the lists refreshes the lists', async () => {
  const workflow = { id: 9, workflowId: 1, workflowName: 'Standard', expired: false };
  startFakeServer({ 'GET /mobileapi/user/missionPlanning': [{ organisationId: 5, missionWorkflows: [workflow] }] });
  const { dispatch, select } = await startApp([planMissionRoot], {
    ...signedIn,
    PlanMissionReducer: {
      missionPlanningDetails: [buildPlanningDetails()],
      newMissionDetails: { ...initialPlanMissionState.newMissionDetails, missionId: 1, missionWorkflowVersionId: 9 },
    },
  });
  jest.useFakeTimers();
  dispatch(navToMissionPlanningView());
  await pass(5);
  expect(select(getPlannedWorkflow)).toEqual(workflow);
});

const OPENINGS = [
  ['a new plan', [clearUpCurrentPlanningDetails(5), navToMissionPlanningView()]],
  ['a draft', [startLoadingDraftForPlanning(1, null)]],
] as const;

const startWithDraft = async () => {
  startFakeServer({ 'QUERY findNotices': silence });
  const draftDetails = { ...initialPlanMissionState.newMissionDetails, missionId: 1, organisationId: 5 };
  const phone = await startApp([planMissionRoot, missionSyncRoot], {
    ...signedIn,
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [5, 6].map((id) => buildOrganisation({ id, featureFlags: [FeatureFlag.LOTAMS] })),
    },
    MissionResultsReducer: {
      missionResults: [buildMissionResult({ id: 1, status: MissionStatus.DRAFT, draftDetails })],
    },
  });
  jest.useFakeTimers();
  return phone;
};

test.each(OPENINGS)('%s that is still opening is dropped when the user changes organisation', async (_, open) => {
  const { dispatch, select } = await startWithDraft();
  for (const action of open) dispatch(action);
  await pass(0.2);
  dispatch(pilotChangesOrganisation(6, 5));
  await pass(5);
  expect(navigation.navigate).not.toHaveBeenCalled();
  expect(select(getWorkUnderWay)).toBeUndefined();

  dispatch(pilotChangesOrganisation(5, 6));
  for (const action of open) dispatch(action);
  await pass(5);
  expect(navigation.navigate).toHaveBeenCalledWith('planMission');
});

test.each(OPENINGS)(
  '%s that is still opening shows a message, and does not cover a mission opened in the meantime',
  async (_, open) => {
    const { dispatch, select } = await startWithDraft();
    for (const action of open) dispatch(action);
    await pass(0.2);
    expect(select(getWorkUnderWay)).toMatch(/ing Draft/);
    dispatch(selectMission(7)); // a notification leads to it
    await pass(5);
    expect(navigation.navigate).not.toHaveBeenCalled();
    expect(select(getCurrentMissionId)).toBe(7);
    expect(select(getWorkUnderWay)).toBeUndefined();
  },
);
