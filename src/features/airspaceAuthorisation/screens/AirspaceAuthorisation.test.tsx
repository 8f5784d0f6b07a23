import { act, screen } from '@testing-library/react';
import { updateSingleMission } from '@/features/missions/actions/list';
import { buildMission, buildMissionResult } from '@/testing/builders';
import { DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import type { AirspaceAuthorisation as Authorisation } from '../types';
import { AirspaceAuthorisation } from './AirspaceAuthorisation';

jest.mock('@/components/hooks/useWindow', () => ({
  useWindow: () => ({ width: 844, height: 390, isLandscape: true }),
}));

afterEach(() => jest.useRealTimers());

test('in landscape without an authorisation, the screen can still be closed', async () => {
  drawWith(await startApp([], {}), <AirspaceAuthorisation />);
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['Cancel']);
});

const granted = {
  id: 55,
  status: 'APPROVED',
  authorisationType: 'NZL_AIRSHARE',
  updateTime: '2030-04-30T00:00:00Z',
  startTime: '2030-05-01T00:00:00Z',
  endTime: '2030-05-01T01:00:00Z',
  operatingArea: squareAround(DAM),
} as Authorisation;

test.each([
  ['its time ends', [granted], 31],
  ['it is cancelled', [{ ...granted, status: 'CANCELLED' } as Authorisation], 0],
  ['the mission loses it', [], 0],
])('an open authorisation shows "Good to Fly" only until %s', async (_, airspaceAuthorisationList, minutes) => {
  const mission = buildMission({ timeZone: 'UTC', airspaceAuthorisationList: [granted] });
  const app = await startApp([], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [mission] },
    MissionResultsReducer: { missionResults: [buildMissionResult()] },
    MissionSelectionReducer: { currentMissionId: 1 },
  });
  jest.useFakeTimers({ now: new Date('2030-05-01T00:30:00Z') });
  drawWith(app, <AirspaceAuthorisation />);
  screen.getByText(/Good to Fly/);
  await act(async () => {
    app.dispatch(updateSingleMission({ ...mission, airspaceAuthorisationList }));
    await jest.advanceTimersByTimeAsync(minutes * 60_000);
  });
  expect(screen.queryByText(/Good to Fly/)).toBeNull();
});
