import { createHash } from 'node:crypto';
import { waitFor } from '@testing-library/dom';
import { checkInstantMissionFlightLogs, completeInstantMission } from '@/features/instantMission/actions';
import { logoutUser } from '@/features/login/actions';
import { abortSortie } from '@/features/missionDetails/actions/flights';
import { updateMissionResultForBackup } from '@/features/missions/actions/copies';
import { deleteMissionByMissionId, updateSingleMission } from '@/features/missions/actions/list';
import {
  completeMission,
  startDummyFlightLogging,
  startingDummyFlightLogging,
  updateNextStep,
} from '@/features/missions/actions/run';
import { uploadMissionDone } from '@/features/missions/actions/sync';
import { type MissionId, type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { files } from '@/platform/files';
import {
  buildCraft,
  buildMission,
  buildMissionResult,
  buildOrganisation,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { refusal, silence } from '@/testing/fakeServer';
import {
  CHECK,
  checkedFiles,
  type FlightLogPhone,
  holding,
  leaveLog,
  startFlightLogPhone,
  UPLOAD,
} from '@/testing/flightLogPhone';
import { endApp } from '@/testing/startApp';
import { syncFlightLogs, updateFlightLogOnBackup } from '../../actions';
import { FlightLogMessage } from '../../types';

jest.mock('@/core/config', () => ({ ...jest.requireActual('@/core/config'), isSideLoadedVersion: true }));

const { SUCCESS, FAIL } = FlightLogMessage;
const FIRST = buildSortie({ id: 71, number: 1, startTime: minute(1), endTime: minute(5) });
const SECOND = buildSortie({ unsavedId: 'f2', number: 2, startTime: minute(10), endTime: minute(15), dirty: true });

let phone: FlightLogPhone;

const start = async (fields: Partial<MissionResult> = {}) => {
  const times = { actualStartTime: minute(0), actualEndTime: minute(20) };
  const result = buildMissionResult({ ...times, sorties: [FIRST, SECOND], ...fields });
  phone = await startFlightLogPhone({
    MissionListReducer: {
      organisationList: [buildOrganisation({ featureFlags: ['dummy-log-files'] })],
      orgSelected: 5,
      missionList: [buildMission({ organisationId: 5, crafts: [buildCraft({ nickname: 'The 7" one' })] })],
    },
    MissionResultsReducer: { missionResults: [result] },
    MissionSelectionReducer: { currentMissionId: result.id },
  });
};
/** An instant mission in which another crew has flown. */
const theirs = buildMission({
  ...{ type: MissionType.INSTANT_MISSION, organisationId: 5, status: MissionStatus.COMPLETED },
  ...{ actualStartTime: minute(-9), actualEndTime: minute(-5) },
});
const endMission = (status: MissionStatus) => completeMission(1, status, null, WorkflowStep.WFS_POST_MISSION, []);
const endFlying = (id: MissionId = 1) =>
  phone.dispatch(updateNextStep(id, MissionMainStep.POST_MISSION, MissionSubStep.POST_MISSION));
const collect = async (count: number, id?: MissionId) => {
  endFlying(id);
  await phone.until({ flightLogList: Array(count).fill({}), isSearchingForLogs: false });
};
const sync = async (message: FlightLogMessage) => {
  phone.dispatch(syncFlightLogs());
  await phone.until({ message });
};
const places = () => phone.uploads().map(({ body, query }) => [body, query.get('missionId'), query.get('flightId')]);
const statuses = () => phone.logs().map(({ status }) => status);

beforeEach(() => start());
afterEach(async () => {
  await endApp();
  jest.restoreAllMocks();
});

test('the logs of a mission are collected once, each for the flight that was in the air', async () => {
  for (const at of [0, 1, 5, 12, 20]) await leaveLog(`m${at}`, minute(at));
  await leaveLog('dynamic', minute(2), '', 'DJI/dji.prof.mg.gsp/LOG/day');
  await leaveLog('direct', minute(3), '', 'Android/data/dji.go.v5/files/FlightRecord');
  await leaveLog('elsewhere', minute(3), '', 'DJI/go/Other');
  for (const path of ['djitest_m300/DJIFlightRecord_mock.txt', 'mydjitest/DJIFlightRecord_no.txt'])
    await window.device.files.write(`/documents/${path}`, '', Date.parse(minute(4)));
  for (const name of ['DJIFlightRecord_x.TXT', 'DJIFlightRecord_x.txt.bak', 'djiflightrecord_x.txt'])
    await window.device.files.write(`/documents/djitest_m300/${name}`, '', Date.parse(minute(4)));

  phone.dispatch(checkInstantMissionFlightLogs(1));
  await collect(6);
  phone.dispatch(completeInstantMission(1));
  await phone.until({ message: SUCCESS });

  expect(phone.logs().map(({ name, sortieId, status }) => [name.slice(16, -4), sortieId, status])).toEqual([
    ['direct', 71, 'SYNCED'],
    ['dynamic', 71, 'SYNCED'],
    ['m1', 71, 'SYNCED'],
    ['m12', 'f2', 'REQUIRES_UPLOADING'],
    ['m5', null, 'SYNCED'],
    ['mock', 71, 'SYNCED'],
  ]);
  expect(phone.slice().deviceFlightLogSummary).toMatchObject({
    '/storage/emulated/0/DJI/go/FlightRecord/': { count: 5 },
  });
});

test('if two crews flew at once, a log belongs to the flight from this device', async () => {
  const own = buildSortie({ id: 72, number: 2, startTime: minute(2), endTime: minute(4), takeOff: 'sent' });
  await start({ sorties: [FIRST, own] });
  await leaveLog('a', minute(3));
  await collect(1);
  expect(phone.logs()).toMatchObject([{ sortieId: 72 }]);
});

test.each([
  ['the end of an aborted flight', () => abortSortie(1, FIRST)],
  ['the end of the mission', () => endMission(MissionStatus.COMPLETED)],
])('%s collects the logs, even if no further step follows', async (_, end) => {
  await leaveLog('a', minute(2));
  phone.dispatch(endMission(MissionStatus.DONE_FLYING));
  phone.dispatch(end());
  await phone.until({ flightLogList: [{ sortieId: 71 }] });
});

test('without access to the files, an instant mission collects no logs, but sends the waiting ones', async () => {
  await leaveLog('a', minute(2));
  await collect(1);
  await leaveLog('b', minute(3));
  window.device.permissions.setAllFilesAccess(false);
  phone.dispatch(completeInstantMission(1));
  await phone.until({ message: SUCCESS, flightLogList: [{ status: 'SYNCED' }] });
  expect(phone.slice().deviceFlightLogSummary).toEqual({});
});

test('a log is not sent until its mission and its flight have server ids', async () => {
  await start({ id: 'u1', sorties: [SECOND] });
  await leaveLog('a', minute(12));
  await collect(1, 'u1');
  phone.dispatch(syncFlightLogs());
  phone.dispatch(updatePostedOfflineMissionCandidate('u1', buildMission({ id: 9 }), DEVICE_ID));
  phone.dispatch(syncFlightLogs());
  expect(phone.slice().message).toBeNull();

  const sorties = [buildServerSortie({ id: 72, number: 2, startTime: minute(10), endTime: minute(15) })];
  phone.dispatch(uploadMissionDone(buildMission({ id: 9, sorties }), buildMissionResult({ id: 9, sorties: [SECOND] })));
  await phone.until({ message: SUCCESS });
  expect(places()).toEqual([['a', '9', '72']]);
});

test('a log of an instant mission waits for its flight, even if another crew has completed the mission', async () => {
  await start({ sorties: [], dirty: true });
  phone.dispatch(updateSingleMission(theirs));
  await leaveLog('a', minute(12));
  phone.dispatch(completeInstantMission(1));
  await phone.until({ flightLogList: [{ missionId: 1 }], isSearchingForLogs: false });
  phone.dispatch(syncFlightLogs());
  expect(phone.slice().message).toBeNull();

  phone.dispatch(uploadMissionDone(buildMission({ ...theirs, actualStartTime: minute(0), actualEndTime: minute(20) })));
  await phone.until({ message: SUCCESS });
  expect(places()).toEqual([['a', '1', null]]);
});

test('"Check now" finds the logs of a mission that was made offline', async () => {
  await start({ id: 'u1', sorties: [] });
  await leaveLog('a', minute(12));
  phone.dispatch(checkInstantMissionFlightLogs(null));
  await phone.until({ flightLogList: [{ missionId: 'u1' }] });
});

test('a log is still sent if the server has only another file of the same name', async () => {
  await leaveLog('a', minute(2), 'cut short', 'DJI/go/FlightRecord');
  await leaveLog('a', minute(3), 'whole', 'DJI/pilot/FlightRecord');
  await collect(2);
  phone.server.on(CHECK, (call) => checkedFiles(call).map(({ fileName }, i) => ({ fileName, exists: i === 0 })));
  await sync(SUCCESS);
  expect(places()).toContainEqual(['whole', '1', '71']);
});

test('a log whose mission is deleted is sent without a mission', async () => {
  await leaveLog('a', minute(12));
  await collect(1);
  phone.dispatch(deleteMissionByMissionId(1));
  await sync(SUCCESS);
  expect(places()).toEqual([['a', null, null]]);
});

test('all unsent logs move to the backup, including one that is being sent', async () => {
  await leaveLog('a', minute(2));
  await leaveLog('b', minute(3));
  await collect(2);
  phone.dispatch(updateMissionResultForBackup(1, true));
  phone.dispatch(syncFlightLogs());
  expect(phone.slice().message).toBeNull();
  phone.dispatch(updateMissionResultForBackup(1, false));
  phone.server.on(CHECK, holding('DJIFlightRecord_a.txt')).on(UPLOAD, silence);
  phone.dispatch(syncFlightLogs(1));
  await waitFor(() => expect(statuses()).toEqual(['SYNCED', 'UPLOADING']));
  phone.dispatch(updateFlightLogOnBackup(2, 1, [{ id: 71, unsavedId: 'f1' }]));
  expect(phone.logs()).toMatchObject([
    { missionId: 1, sortieId: 71 },
    { missionId: 2, sortieId: 'f1' },
  ]);
});

test('the copy of a log is hashed and sent, even if the original has changed or is gone', async () => {
  await leaveLog('a', minute(2), 'as collected');
  const gone = await leaveLog('b', minute(3));
  await collect(2);
  await leaveLog('a', minute(4), 'changed');
  await files.remove(gone);
  await sync(SUCCESS);
  expect(phone.server.calls.slice(0, 1).flatMap(checkedFiles)[0]).toMatchObject({
    fileName: 'DJIFlightRecord_a.txt',
    checksum: createHash('sha512').update('as collected').digest('hex'),
  });
  expect(places()).toEqual([
    ['as collected', '1', '71'],
    ['b', '1', '71'],
  ]);
  await phone.until({ message: null });
});

test.each([
  ['a refusal', UPLOAD, refusal(500), 'SYNCED'],
  ['status 200', UPLOAD, {}, 'SYNCED'],
  ["a portal's page for the check", CHECK, () => '<html>Sign in</html>', 'REQUIRES_UPLOADING'],
])('after %s the upload has failed, and the log waits again', async (_, route, answer, second) => {
  await leaveLog('a', minute(2));
  await leaveLog('b', minute(3));
  await collect(2);
  phone.server.on(route, answer, 1);
  await sync(FAIL);
  expect(statuses()).toEqual(['REQUIRES_UPLOADING', second]);
});

test('a missing copy is made again; if the original is missing too, the upload fails', async () => {
  await leaveLog('a', minute(2));
  const gone = await leaveLog('b', minute(3));
  await collect(2);
  await Promise.all([gone, '/documents/attachments'].map(files.remove));
  await sync(FAIL);
  expect(statuses()).toEqual(['SYNCED', 'REQUIRES_UPLOADING']);
});

test('the copy of a log is deleted once the server has it, at the latest with the next log', async () => {
  await leaveLog('held', minute(2));
  await leaveLog('new', minute(3));
  await leaveLog('waiting', minute(12));
  await collect(3);
  const copies = () => files.list('/documents/attachments');
  const [held, , waiting] = phone.logs();
  phone.server.on(CHECK, holding('DJIFlightRecord_held.txt'));
  await sync(SUCCESS);
  expect(await copies()).toEqual([`${waiting?.id}.txt`]);

  // The app may end before it deletes a copy.
  await files.copy(held?.originalPath ?? '', held?.path ?? '');
  const sorties = [buildServerSortie({ id: 72, number: 2, startTime: minute(10), endTime: minute(15) })];
  phone.dispatch(uploadMissionDone(buildMission({ sorties }), buildMissionResult({ sorties: [SECOND] })));
  await phone.until({ flightLogList: Array(3).fill({ status: 'SYNCED' }) });
  await waitFor(async () => expect(await copies()).toEqual([]));
});

test('a logout aborts the upload, and nothing else is sent', async () => {
  await leaveLog('a', minute(2));
  await leaveLog('b', minute(3));
  await collect(2);
  phone.server.on(UPLOAD, silence);
  phone.dispatch(syncFlightLogs());
  await waitFor(() => expect(phone.uploads()).toHaveLength(1));
  phone.dispatch(logoutUser());
  await waitFor(() => expect(phone.uploads()).toMatchObject([{ end: 'aborted' }]));
  expect(phone.logs()).toEqual([]);
});

test('a test log is sent as a table, whose columns are right even if the RPA has a quote in its name', async () => {
  await start({ actualEndTime: null, sorties: [{ ...FIRST, endTime: undefined }] });
  const coordinates = { latitude: -35, longitude: 149 };
  phone.dispatch({
    type: 'stored_state_loaded',
    payload: { NativeCapabilitiesReducer: { location: { coordinates } } },
  } as never);
  phone.dispatch(startDummyFlightLogging(1, 71, 'DJIFlightRecord_test.txt'));
  const append = jest.spyOn(files, 'appendText');
  for (let line = 0; line < 7; line++) {
    phone.dispatch(startingDummyFlightLogging());
    await waitFor(() => expect(append).toHaveBeenCalledTimes(line + 1));
    await append.mock.results[line]?.value;
    await files.exists('/documents/any');
  }
  await collect(1);
  await sync(SUCCESS);

  const [{ body, query, headers } = { body: '' }] = phone.uploads();
  const lines = String(body).split('\r\n');
  expect(lines[0]).toMatch(/^"Latitude","Longitude",/);
  expect(lines[1]).toMatch(/^-35,149,30,"[^"]+Z","The 7"" one","[^"]+","Unknown",80,50,10,10,10,"Orvane-[^"]+"$/);
  expect(
    lines.slice(4, 7).map((line) =>
      line
        .split(',', 2)
        .map((degrees) => Number(degrees).toFixed(5))
        .join(),
    ),
  ).toEqual(['-35.00000,149.00001', '-35.00000,148.99999', '-34.99999,148.99999']);
  expect([query?.get('fileName'), headers?.get('Content-Type')]).toEqual([
    'AerowyndFlightRecord_test.csv',
    'text/vnd.aerowynd-v1+csv',
  ]);
});
