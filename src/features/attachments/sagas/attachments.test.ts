import { waitFor } from '@testing-library/dom';
import { takeEvery } from 'typed-redux-saga';
import { replaceAuthTokens } from '@/core/tokens';
import { checkDeviceConnection, updateIsCameraPresent } from '@/features/device/actions';
import { getServerDocumentationSuccess } from '@/features/documentation/actions';
import { getCurrentMissionDocumentationProgress } from '@/features/documentation/selectors';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { logoutUser } from '@/features/login/actions';
import { skipSortie } from '@/features/missionDetails/actions/flights';
import { updateMissionResultForBackup } from '@/features/missions/actions/copies';
import {
  deleteMissionByMissionId,
  selectMission,
  updateMissions,
  updateSingleMission,
} from '@/features/missions/actions/list';
import { startMission } from '@/features/missions/actions/run';
import { moveFlightFiles, uploadMissionDone } from '@/features/missions/actions/sync';
import type { MissionId, Sortie } from '@/features/missions/types';
import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import type { Authority } from '@/features/planMission/types';
import { SortieStatus } from '@/features/sortie/types';
import { alerts } from '@/platform/alerts';
import { files } from '@/platform/files';
import { fileTransfer } from '@/platform/fileTransfer';
import { fileViewer } from '@/platform/fileViewer';
import { oidc } from '@/platform/oidc';
import { pickers } from '@/platform/pickers';
import { buildMission, buildMissionResult, buildServerSortie, buildSortie, DEVICE_ID } from '@/testing/builders';
import { buildServerDocumentation } from '@/testing/buildForms';
import { lostReply, refusal, type ServerCall, startFakeServer } from '@/testing/fakeServer';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import * as actions from '../actions';
import { toDownload, toRename } from '../rules/requests';
import * as selectors from '../selectors';
import type { Attachment, InitialisedAttachment, StoredAttachment } from '../types';
import { doUploadPendingAttachments } from './doUploadPendingAttachments';
import { attachmentsRoot } from './root';

const M = '/mobileapi/user/missions';
const UPLOAD = `POST ${M}/*/attachments`;
const FLIGHT_UPLOAD = `POST ${M}/*/flights/*/attachments`;
const RENAME = `PUT ${M}/*/attachments/*/details`;
const TOKENS = { accessToken: 'ada', refreshToken: 'again', idToken: 'id' };

const listed = (id: number, fields: Partial<Attachment> = {}): Attachment => ({
  ...{ id, attachmentVersionId: 1, name: 'Plan', purpose: null, contentType: 'application/pdf' },
  ...{ requirementId: null, uploadTime: '2026-03-01T00:00:00Z', ...fields },
});
const accept = ({ query }: ServerCall) => listed(70, { requirementId: Number(query.get('requirementId')) || null });
const echo = ({ body }: ServerCall) => body;

/** A reply that arrives only when the test calls `give`. */
const held = () => {
  let give: (answer: unknown) => void = () => {};
  const reply = new Promise((resolve) => {
    give = resolve;
  });
  return { answer: () => reply, give };
};

let syncs = 0;
function* syncOnRequest() {
  yield* takeEvery('sync', function* () {
    yield* doUploadPendingAttachments();
    syncs += 1;
  });
}

let phone: Awaited<ReturnType<typeof startApp>>;
let server: ReturnType<typeof startFakeServer>;
let alert: jest.SpyInstance;

const authority = { id: 31 } as Authority;
const start = async (id: MissionId = 1, sorties: Sortie[] = []) => {
  const missionStep = { missionMainStep: MissionMainStep.PRE_FLIGHT, missionSubStep: MissionSubStep.PRE_FLIGHT };
  phone = await startApp([attachmentsRoot, syncOnRequest], {
    ...signedIn,
    MissionListReducer: { missionList: [buildMission({ additionalAuthorities: [authority] })] },
    MissionResultsReducer: { missionResults: [buildMissionResult({ id, sorties, missionStep })] },
    MissionSelectionReducer: { currentMissionId: id },
    SystemSettingsReducer: { isAutoSync: false }, // the tests themselves say when a file is sent
  });
};
const records = () => phone.select(selectors.getAttachmentList);
const first = () => records()[0] as StoredAttachment;
const sync = async () => {
  const before = syncs;
  phone.dispatch({ type: 'sync' });
  await waitFor(() => expect(syncs).toBeGreaterThan(before));
};
const until = (fields: object) => waitFor(() => expect(first()).toMatchObject(fields));
const asked = (count: number) => waitFor(() => expect(server.calls).toHaveLength(count));
const told = (title: string) => waitFor(() => expect(alert.mock.calls.map(([shown]) => shown)).toContain(title));

const photo = (fields: Partial<InitialisedAttachment> = {}): InitialisedAttachment => ({
  ...{ uri: 'file:///cache/shot.jpg', unsavedId: 'p1', name: 'A & B', contentType: 'image/jpeg' },
  ...{ entityType: 'Mission', entityId: 1, entityUnsavedId: null, description: null, purpose: null },
  ...{ requirementId: null, ...fields },
});
const take = async (fields?: Partial<InitialisedAttachment>) => {
  const before = records().length;
  await files.writeText('/cache/shot.jpg', 'picture');
  phone.dispatch(actions.addAttachment(photo(fields)));
  await waitFor(() => expect(records()).toHaveLength(before + 1));
};
const OF_FLIGHT = { entityType: 'Sortie', entityId: null, entityUnsavedId: 'f1', requirementId: 8 } as const;
const flight = buildSortie({ id: undefined, unsavedId: 'f1', dirty: true });

beforeEach(async () => {
  await replaceAuthTokens(TOKENS);
  await files.remove('/documents/attachments');
  server = startFakeServer({ [UPLOAD]: accept, [FLIGHT_UPLOAD]: accept, [RENAME]: echo });
  alert = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  await start();
});
afterEach(async () => {
  await endApp();
  jest.restoreAllMocks();
});

describe("a flight's photo", () => {
  test("waits for the flight's server id, is sent once, and counts for the flight from the beginning", async () => {
    await start(1, [flight]);
    await take({ ...OF_FLIGHT, missionId: 1 });
    const counted = () => phone.select(selectors.getRequiredCurrentMissionAllAttachments).length;
    await sync();
    expect([server.asked(), counted(), await files.exists('/cache/shot.jpg')]).toEqual([[], 1, false]);

    phone.dispatch(uploadMissionDone(buildMission({ sorties: [buildServerSortie({ id: 44, unsavedId: 'f1' })] })));
    expect(counted()).toBe(1);
    await Promise.all([sync(), until({ status: 'SYNCED', id: 70, entityId: 44 })]);
    await sync();
    expect([server.asked(), counted()]).toEqual([[`POST ${M}/1/flights/44/attachments`], 1]);
    const [{ query, body, headers }] = server.calls as [ServerCall];
    expect([...query, body, headers?.get('Content-Type')]).toEqual([
      ['name', 'A & B'],
      ['requirementId', '8'],
      'picture',
      'image/jpeg',
    ]);
  });

  test('that another device has taken counts as soon as the mission has been fetched', async () => {
    await start(1, [buildSortie({ id: 44 })]);
    phone.dispatch(updateSingleMission(buildMission({ flightAttachments: { 44: [listed(5, { requirementId: 8 })] } })));
    expect(phone.select(selectors.getRequiredCurrentMissionAllAttachments)).toMatchObject([{ requirementId: 8 }]);
  });

  test("counts for the steps of the flight, and a mission's photo for those of the mission", async () => {
    await start(1, [flight]);
    const entity = { id: 8, name: 'Site', instructions: '', minimumInstances: 1 };
    const step = { forms: [], attachments: [{ entity, requiringEntityType: 'Mission', requiringEntityId: 1 }] };
    const missionRequiredDocumentation = { 'pre-mission': step, 'pre-flight': step };
    phone.dispatch(updateIsCameraPresent(true));
    phone.dispatch(getServerDocumentationSuccess(1, buildServerDocumentation({ missionRequiredDocumentation })));
    const done = () => {
      const steps = phone.select(getCurrentMissionDocumentationProgress);
      return [steps?.preMissionDocumentation, steps?.preFlightDocumentation].map((one) => one?.calculatedProgress);
    };
    await take({ requirementId: 8 });
    expect(done()).toEqual([
      { progress: 1, total: 1 },
      { progress: 0, total: 1 },
    ]);
    await take({ ...OF_FLIGHT, missionId: 1, unsavedId: 'p2' });
    expect(done().map((one) => one?.progress)).toEqual([1, 1]);
  });

  test('moves to the same flight of a backup, even if it is just being sent to the old mission', async () => {
    await start(1, [buildSortie({ id: 44, unsavedId: undefined })]);
    const reply = held();
    server.on(FLIGHT_UPLOAD, reply.answer, 1);
    await take({ ...OF_FLIGHT, entityId: 44, entityUnsavedId: null, missionId: 1 });
    const synced = sync();
    await asked(1);
    phone.dispatch(updateFlightLogOnBackup(2, 1, [{ id: 44, unsavedId: 'f9' }]));
    reply.give(listed(69));
    await synced;
    const sorties = [buildServerSortie({ id: 45, unsavedId: 'f9' })];
    phone.dispatch(updateMissions([buildMission({ id: 2, sorties })], DEVICE_ID));
    await sync();
    expect(server.asked().at(-1)).toBe(`POST ${M}/2/flights/45/attachments`);
  });

  test.each([
    ['has been sent', true],
    ['is being sent', false],
  ])('is sent to the new id of its flight, even if it %s', async (_, isSent) => {
    await start(1, [buildSortie({ id: 44, unsavedId: 'f1' })]);
    const reply = held();
    server.on(FLIGHT_UPLOAD, reply.answer, 1);
    await take({ ...OF_FLIGHT, entityId: 44, missionId: 1 });
    const synced = sync();
    await asked(1);
    if (isSent) reply.give(listed(69));
    if (isSent) await synced;
    phone.dispatch(moveFlightFiles(1, { id: 44, unsavedId: 'f1' }, { unsavedId: 'f9' }));
    const sorties = [buildServerSortie({ id: 44 }), buildServerSortie({ id: 45, unsavedId: 'f9' })];
    phone.dispatch(updateMissions([buildMission({ sorties })], DEVICE_ID));
    reply.give(listed(69));
    await synced;
    await sync();
    expect(server.asked()).toEqual([44, 45].map((id) => `POST ${M}/1/flights/${id}/attachments`));
    expect(first()).toMatchObject({ id: 70, entityId: 45 });
  });

  test('is sent to its flight, even if the mission has just been started', async () => {
    phone.dispatch(updateMissions([buildMission({ sorties: [buildServerSortie({ id: 44 })] })], DEVICE_ID));
    await take({ ...OF_FLIGHT, entityId: 44, entityUnsavedId: null, missionId: 1 });
    phone.dispatch(startMission(1));
    await sync();
    expect(server.asked()).toEqual([`POST ${M}/1/flights/44/attachments`]);
  });

  test('is sent to the mission if its flight was skipped', async () => {
    const prepared = { ...flight, status: SortieStatus.NOT_STARTED };
    await start(1, [prepared]);
    await take({ ...OF_FLIGHT, missionId: 1 });
    phone.dispatch(skipSortie(1, prepared));
    await sync();
    expect(server.asked()).toEqual([`POST ${M}/1/attachments`]);
  });
});

test('files wait while their mission is marked for backup, and then go there with the required photos', async () => {
  let id = 70;
  server.on(UPLOAD, (call: ServerCall) => ({ ...accept(call), id: ++id }));
  await take({ requirementId: 8 });
  await take({ unsavedId: 'p2' });
  await sync();
  await take({ unsavedId: 'p3' });
  phone.dispatch(updateMissionResultForBackup(1, true, 'No access'));
  server.calls.length = 0;
  await sync();
  expect([server.asked(), phone.select(selectors.getHasSendableAttachments)]).toEqual([[], false]);

  phone.dispatch(updateFlightLogOnBackup(2, 1, []));
  await sync();
  expect(server.asked()).toEqual([`POST ${M}/2/attachments`, `POST ${M}/2/attachments`]);
  expect(records().map(({ unsavedId, entityId }) => [unsavedId, entityId])).toEqual([
    ['p1', 2],
    ['p2', 1],
    ['p3', 2],
  ]);
});

test('files get the server id of their mission, even if they are stored after it has changed', async () => {
  await start('U', [flight]);
  const all = [
    { entityId: 'U' },
    { entityId: null, entityUnsavedId: 'x', description: 'U' },
    { ...OF_FLIGHT, missionId: 'U' },
  ];
  for (const [i, fields] of all.entries()) await take({ ...fields, unsavedId: `early${i}` });
  phone.dispatch(updatePostedOfflineMissionCandidate('U', buildMission({ id: 2 }), DEVICE_ID));
  for (const [i, fields] of all.entries()) await take({ ...fields, unsavedId: `late${i}` });
  expect(phone.select(selectors.getCurrentMissionAllAttachments)).toHaveLength(6);
  expect(JSON.stringify(records())).not.toContain('"U"');
});

test.each([
  ['a refusal', refusal(500)],
  ['a lost reply', lostReply],
  ["a portal's page", () => '<html>Sign in</html>'],
  ['a reply without an id', {}],
])('after %s the file waits, and the next one is still sent', async (_, answer) => {
  await take();
  await take({ unsavedId: 'p2' });
  server.on(UPLOAD, answer, 1);
  await sync();
  expect(records().map(({ status }) => status)).toEqual(['REQUIRES_UPLOADING', 'SYNCED']);
});

test.each([
  ['pickPhoto', actions.onAttachImage('')],
  ['pickFile', actions.onAttachFile('')],
] as const)('a file from %s belongs to the mission that was open before', async (picker, attach) => {
  await files.writeText('/cache/plan.pdf', 'plan');
  const { answer, give } = held();
  const pick = jest.spyOn(pickers, picker).mockImplementation(answer as never);
  phone.dispatch(attach);
  await waitFor(() => expect(pick).toHaveBeenCalled());
  phone.dispatch(selectMission(2));
  give({ path: '/cache/plan.pdf', type: 'application/pdf', name: 'plan.pdf' });
  await waitFor(() => expect(records()).toMatchObject([{ entityId: 1 }]));
});

test('a photo that is added twice keeps its file', async () => {
  await take();
  phone.dispatch(actions.addAttachment(photo()));
  await told('Unable to Save Photo');
  expect(await files.exists(first().path as string)).toBe(true);
});

test('the user is told about a missing file and about a full disk, and the other files are still sent', async () => {
  await take();
  await take({ unsavedId: 'p2' });
  await files.remove(first().path as string);
  await sync();
  await told('File Missing');
  expect(records()).toMatchObject([{ unsavedId: 'p2', status: 'SYNCED' }]);

  jest.spyOn(files, 'move').mockRejectedValue(new Error('No space left'));
  phone.dispatch(actions.addAttachment(photo({ unsavedId: 'p3' })));
  await told('Unable to Save Photo');
  expect(records()).toHaveLength(1);
});

test('a refresh during an upload adds no second record, and a new name is sent afterwards', async () => {
  const reply = held();
  server.on(UPLOAD, reply.answer);
  await take();
  phone.dispatch({ type: 'sync' });
  await asked(1);
  phone.dispatch(updateMissions([buildMission({ attachments: [listed(70)] })], DEVICE_ID));
  phone.dispatch(toRename(first(), 'Gate'));
  reply.give(listed(70));
  await asked(2);
  expect(records()).toMatchObject([{ id: 70, unsavedId: 'p1', name: 'Gate' }]);
  expect(server.calls[1]?.body).toEqual({ name: 'Gate', description: null });
});

describe('tokens', () => {
  test('an expired one is renewed and the file sent again', async () => {
    jest.spyOn(oidc, 'refresh').mockResolvedValue({ ...TOKENS, accessToken: 'new', accessTokenExpirationDate: '' });
    server.on(UPLOAD, refusal(401), 1);
    await take();
    await sync();
    expect(server.calls.map(({ headers }) => headers?.get('Authorization'))).toEqual(['Bearer ada', 'Bearer new']);
    expect(first().status).toBe('SYNCED');
  });

  test('those of another person are used neither for the repeat nor for the next file', async () => {
    const reply = held();
    server.on(UPLOAD, reply.answer, 1);
    await take();
    await take({ unsavedId: 'p2' });
    const synced = sync();
    await asked(1);
    await replaceAuthTokens({ ...TOKENS, accessToken: 'bob' });
    reply.give(refusal(401));
    await synced;
    expect(server.calls).toHaveLength(1);
  });

  test('a logout ends the upload under way', async () => {
    server.on(UPLOAD, held().answer);
    await take();
    phone.dispatch({ type: 'sync' });
    await asked(1);
    phone.dispatch({ type: logoutUser.type, payload: {} });
    await waitFor(() => expect(server.calls[0]?.end).toBe('aborted'));
  });
});

describe('a new name', () => {
  beforeEach(async () => {
    await files.writeText('/cache/a b%.2.pdf', 'plan');
    jest.spyOn(pickers, 'pickFile').mockResolvedValue({ path: '/cache/a b%.2.pdf', name: 'a b%.2.pdf', type: null });
    phone.dispatch(actions.onAttachFile());
    await until({ name: 'a b%.2', contentType: 'application/pdf', description: '1' });
    await sync();
    server.calls.length = 0;
  });

  test('given offline is shown at once, survives a restart, and is sent without the link to the mission', async () => {
    phone.dispatch(checkDeviceConnection(false));
    phone.dispatch(toRename(first(), 'Site plan'));
    expect([first().name, server.asked()]).toEqual(['Site plan', []]);
    phone = await startApp([attachmentsRoot, syncOnRequest]);
    phone.dispatch(checkDeviceConnection(true));
    await sync();
    await sync();
    expect(server.calls).toMatchObject([
      { name: `PUT ${M}/1/attachments/70/details`, body: { name: 'Site plan', description: null } },
    ]);
  });

  test('is not undone by the reply to an older one', async () => {
    const reply = held();
    server.on(RENAME, reply.answer, 1);
    phone.dispatch(toRename(first(), 'Old'));
    await asked(1);
    phone.dispatch(toRename(first(), 'New'));
    reply.give({ name: 'Old' });
    await waitFor(() => expect(phone.select(selectors.getHasUnsentAttachments)).toBe(false));
    expect(first().name).toBe('New');
    expect(server.calls.map(({ body }) => body)).toMatchObject([{ name: 'Old' }, { name: 'New' }]);
  });

  test.each([
    ['waits after a failure', refusal(500), true],
    ['is dropped if the office has deleted the file', refusal(404), false],
  ])('%s', async (_, reply, isWaiting) => {
    server.on(RENAME, () => reply);
    phone.dispatch(toRename(first(), 'Site plan'));
    await asked(1);
    await sync();
    expect(phone.select(selectors.getHasUnsentAttachments)).toBe(isWaiting);
  });
});

test('the files of a deleted mission are deleted, and no others', async () => {
  await take();
  await take({ unsavedId: 'p2', entityId: 2 });
  phone.dispatch(deleteMissionByMissionId(1));
  await waitFor(async () => expect(await files.list('/documents/attachments')).toEqual(['p2.jpg']));
  expect(records()).toHaveLength(1);
});

test('of a mission that has left the device, only the files that were sent are deleted', async () => {
  await take();
  await sync();
  await take({ unsavedId: 'p2' });
  phone.dispatch(actions.removeSentAttachments([1]));
  await waitFor(async () => expect(await files.list('/documents/attachments')).toEqual(['p2.jpg']));
  expect(records()).toMatchObject([{ unsavedId: 'p2' }]);
});

describe('a download', () => {
  const FILE = `GET ${M}/1/flights/44/attachments/5`;
  const fetchFirst = () => toDownload(first()).map(phone.dispatch);

  beforeEach(() => {
    const strays = [null, { ...listed(6), id: '../../state' }] as never[];
    const flightAttachments = { 44: [listed(5, { name: '../../state' }), ...strays] };
    for (const _ of [1, 2]) phone.dispatch(updateMissions([buildMission({ flightAttachments })], DEVICE_ID));
  });

  test('is stored in the attachment folder, and is offered again if its file is missing', async () => {
    expect(records()).toHaveLength(1);
    server.on(FILE, () => 'plan');
    fetchFirst();
    fetchFirst();
    const path = '/documents/attachments/5.pdf';
    await until({ status: 'SYNCED', path });
    expect([await files.readText(path), server.calls.length]).toEqual(['plan', 1]);

    await files.remove(path);
    phone.dispatch(actions.viewDocument(1, 5));
    await told('No local file found, please press to download again');
    await until({ status: 'REQUIRES_DOWNLOADING', path: null });
  });

  test.each([
    ['application/pdf', 1],
    ['application/vnd.android.package-archive', 0],
    ['*/*', 0],
  ])('of the type %s is opened %d times, so that no app is offered for installation', async (contentType, times) => {
    const open = jest.spyOn(fileViewer, 'open').mockResolvedValue();
    const path = '/cache/5.bin';
    await files.writeText(path, 'file');
    phone.dispatch(actions.viewAttachmentByPath(path, contentType, 5));
    await waitFor(() => expect([...open.mock.calls, ...alert.mock.calls]).toHaveLength(1));
    expect(open).toHaveBeenCalledTimes(times);
  });

  const cutShort = () =>
    jest.spyOn(fileTransfer, 'download').mockImplementation(async ({ path }) => {
      await files.writeText(path, 'pla');
      return { status: 200, header: (name) => (name === 'content-length' ? '4' : undefined) };
    });

  test.each([
    ['Server error: HTTP 404', () => {}],
    ['The reply is not the file', () => server.on(FILE, () => '<html>Sign in</html>')],
    ['Incomplete: got 3 of 4 bytes', cutShort],
  ])('that fails leaves no file: %s', async (error, arrange) => {
    arrange();
    fetchFirst();
    await until({ status: 'REQUIRES_DOWNLOADING', error });
    expect(await files.list('/documents/attachments')).toEqual([]);
  });
});

test("an authority's document stays on the device until its version changes or it is withdrawn", async () => {
  const LIST = 'GET /mobileapi/organisationAuthorities/31/attachments';
  const refresh = async (answer: Attachment[], expected: object[]) => {
    server.on(LIST, answer);
    phone.dispatch(actions.fetchAuthorityAttachment(1));
    await expectShown(expected);
  };
  const expectShown = (expected: object[]) =>
    waitFor(() => expect(phone.select(selectors.getCurrentMissionAuthorityAttachments)).toMatchObject(expected));
  const path = '/documents/attachments/5.pdf';

  await refresh([listed(5), listed(6)], [{ id: 5, description: '31', path: null }, { id: 6 }]);
  server.on(`${LIST}/5`, () => 'manual');
  phone.dispatch(actions.viewAuthorityAttachment(5));
  await expectShown([{ path, downloading: false }, {}]);
  await refresh([listed(5, { name: 'Manual' })], [{ name: 'Manual', path }]);
  await refresh([listed(5, { attachmentVersionId: 2 })], [{ path: null, status: 'REQUIRES_DOWNLOADING' }]);
});
