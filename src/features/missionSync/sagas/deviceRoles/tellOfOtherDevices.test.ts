import { getIsCrewAsked } from '@/features/asyncState/selectors';
import { updateMultipleServerDocumentation } from '@/features/documentation/actions';
import { updateMissions, updateSingleMission } from '@/features/missions/actions/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { alerts } from '@/platform/alerts';
import * as build from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

test('a crew is told once if its end of the mission does not count, because another device has flown on', async () => {
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('OK');
  startFakeServer();
  const ended = { status: MissionStatus.COMPLETED, dirty: true, actualEndTime: build.minute(5) };
  const { dispatch } = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionResultsReducer: { missionResults: [build.buildMissionResult(ended)] },
  });
  const mission = build.buildMission({
    ...{ name: 'Dam survey', status: MissionStatus.FLYING, modificationTime: build.minute(8) },
    devices: [build.buildDeviceEntry({ deviceIdentifier: 'other' })],
    sorties: [build.buildServerSortie({ startTime: build.minute(6), endTime: build.minute(7) })],
  });
  for (const minute of [8, 9])
    dispatch(updateMissions([{ ...mission, modificationTime: build.minute(minute) }], build.DEVICE_ID));
  expect(show.mock.calls).toEqual([['Flown on Two Devices', expect.stringContaining('still open')]]);
});

test('a crew is told once of each draft that others have submitted', async () => {
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('OK');
  startFakeServer();
  const ids = [1, 2, 3];
  const draft = { status: MissionStatus.DRAFT, dirty: true };
  const { dispatch } = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionResultsReducer: { missionResults: ids.map((id) => build.buildMissionResult({ ...draft, id })) },
  });
  const latestApproval = build.buildApproval({ status: ApprovalStatus.PENDING });
  const submitted = ids.map((id) =>
    build.buildMission({ id, name: `Dam ${id}`, status: MissionStatus.DRAFT, latestApproval }),
  );
  for (const _again of [1, 2]) dispatch(updateMissions(submitted, build.DEVICE_ID));
  expect(show.mock.calls.map(([, message]) => message?.slice(0, 5))).toEqual(['Dam 1', 'Dam 2', 'Dam 3']);
});

test.each([
  { served: MissionStatus.DONE_FLYING, asked: 1 },
  { served: MissionStatus.CANCELLED, asked: 0 },
])('a crew chooses between two answers, unless its own wait for a backup ($served)', async ({ served, asked }) => {
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('Theirs');
  startFakeServer();
  const formResponses = { 'pre-mission': [build.buildFormResponse({ overtakenBy: { 1: ['no'] } })] };
  const local = { status: MissionStatus.DONE_FLYING, dirty: true, formResponses };
  const { dispatch } = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionResultsReducer: { missionResults: [build.buildMissionResult(local)] },
  });
  const mission = build.buildMission({ status: served });
  // A fetched mission is stored first, and its documentation may arrive before the merge.
  dispatch(updateSingleMission(mission));
  dispatch(updateMultipleServerDocumentation([]));
  expect(show).toHaveBeenCalledTimes(asked);
  for (const _again of [1, 2]) dispatch(updateMissions([mission], build.DEVICE_ID));
  expect(show).toHaveBeenCalledTimes(asked);
});

test('the choice between two answers removes neither if the mission needs a backup by then', async () => {
  let answer: (button: string) => void = () => {};
  const reply = new Promise<string>((resolve) => {
    answer = resolve;
  });
  jest.spyOn(alerts, 'show').mockClear().mockReturnValue(reply);
  startFakeServer();
  const formResponses = { 'pre-mission': [build.buildFormResponse({ overtakenBy: { 1: ['no'] } })] };
  const local = build.buildMissionResult({ status: MissionStatus.DONE_FLYING, dirty: true, formResponses });
  const { dispatch, select } = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionResultsReducer: { missionResults: [local] },
  });
  const mission = build.buildMission({ status: MissionStatus.DONE_FLYING });
  dispatch(updateMissions([mission], build.DEVICE_ID));
  dispatch(updateMissions([{ ...mission, status: MissionStatus.CANCELLED }], build.DEVICE_ID));
  expect(select(getIsCrewAsked)).toBe(true);
  answer('Theirs');
  await reply;
  expect(select(getIsCrewAsked)).toBe(false);
  expect(select((state) => getMissionResultById(state, 1))?.formResponses).toEqual(formResponses);
});
