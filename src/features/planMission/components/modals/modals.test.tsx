import { act, fireEvent, screen } from '@testing-library/react';
import { CustomErrorMessage, CustomErrorName } from '@/core/constants/errorNames';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { AerowyndError, ApiError } from '@/core/errors';
import { prepareSelectedOrgOfflineModeData, updateOfflineModeStatus } from '@/features/offlineMode/actions';
import { OfflineModeStatus } from '@/features/offlineMode/types';
import { buildOrganisation } from '@/testing/builders';
import { buildPlanningDetails } from '@/testing/buildPlanningDetails';
import { drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { fetchMissionPlanningDetails } from '../../actions/organisation';
import { createNewMission, createNewMissionFailed } from '../../actions/saving';
import { HintText } from '../hints/HintText';
import { PlanMissionCreateErrorModal } from './PlanMissionCreateErrorModal';
import { PlanMissionIndicators } from './PlanMissionIndicators';

const startDownload = async () => {
  const featureFlags = [FeatureFlag.FEATURE_OFFLINE_MISSION_PLANNING];
  const app = await startApp([], {
    ...signedIn,
    MissionListReducer: { organisationList: [buildOrganisation({ featureFlags })], orgSelected: 5 },
    PlanMissionReducer: { missionPlanningDetails: [buildPlanningDetails()] },
  });
  app.dispatch(updateOfflineModeStatus(5, OfflineModeStatus.SYNCING));
  return app;
};

test('the first download covers the form only while it runs, and can be tried again', async () => {
  const app = await startDownload();
  const dispatch = jest.spyOn(app.store, 'dispatch');
  app.dispatch(createNewMission(true));
  drawWith(app, <PlanMissionIndicators />);
  screen.getByText('Mission Syncing...');

  act(() => void app.dispatch(updateOfflineModeStatus(5, OfflineModeStatus.FAILED)));
  expect(screen.queryByText('Mission Syncing...')).toBeNull();
  screen.getByText('Ready To Fly...');
  fireEvent.click(screen.getByText('Retry'));
  expect(dispatch).toHaveBeenLastCalledWith(prepareSelectedOrgOfflineModeData(5));
});

test('a download that was interrupted by the end of the app does not cover the form', async () => {
  await startDownload();
  drawWith(await startApp([]), <PlanMissionIndicators />);
  expect(screen.queryByText('Mission Syncing...')).toBeNull();
  screen.getByText(/has not been downloaded/);
});

test.each([
  ['no lists covers the form', [], 1],
  ['its lists does not', [buildPlanningDetails()], 0],
])('a refresh of the planning data of an organisation with %s', async (_, missionPlanningDetails, count) => {
  const app = await startApp([], {
    ...signedIn,
    MissionListReducer: { organisationList: [buildOrganisation({ featureFlags: [] })], orgSelected: 5 },
    PlanMissionReducer: { missionPlanningDetails },
  });
  app.dispatch(fetchMissionPlanningDetails());
  drawWith(app, <PlanMissionIndicators />);
  expect(screen.queryAllByText('Data Syncing...')).toHaveLength(count);
});

const fields = { formResponses: { code: 'NotNull' } };

test.each([
  ['no JSON', 'Error type: Unknown'],
  [{ name: 'Error', status: 502, message: 'Bad', data: null }, 'Error type: Error\nStatus: 502\nDetails: Bad'],
  [{ type: 'response', data: '{"status":400,"message":"No"}' }, 'Error type: response\nStatus: 400\nDetails: No'],
  [{ data: { error: { fields } } }, undefined],
  [{ code: '', fields }, undefined],
])('the create error %j', async (failure, lines) => {
  const app = await startApp([], signedIn);
  app.dispatch(createNewMissionFailed(typeof failure === 'string' ? failure : JSON.stringify(failure)));
  drawWith(app, <PlanMissionCreateErrorModal />);
  const body = () => screen.queryByText(/^The server rejected/)?.textContent;
  expect(body()?.split('\n').slice(1).join('\n')).toBe(lines);
  if (lines) fireEvent.click(screen.getByText('OK'));
  expect(body()).toBeUndefined();
});

test.each([
  new ApiError('Network Error', 'request'),
  new AerowyndError(CustomErrorName.TIMEOUT),
  Object.assign(new AerowyndError(CustomErrorMessage.FETCH_MISSION_BY_ID), { name: CustomErrorName.TIMEOUT }),
])('a missing reply is not reported as a refusal: %#', async (failure) => {
  const app = await startApp([], signedIn);
  app.dispatch(createNewMissionFailed(JSON.stringify({ ...failure, message: failure.message })));
  drawWith(app, <PlanMissionCreateErrorModal />);
  screen.getByText('No Reply from the Server');
  expect(screen.queryByText(/rejected|could not be started/)).toBeNull();
});

test('a hint keeps the space between two words', async () => {
  const { container } = drawWith(await startApp([], signedIn), <HintText content={'Name  the \r\nmission'} />);
  expect(container.textContent).toBe('Name the mission');
});
