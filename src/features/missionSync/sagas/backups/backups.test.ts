import { call } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED as CHANGED,
  BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION as NO_ACCESS,
} from '@/core/constants/missions';
import { getMissionResultsBackupLoading } from '@/features/asyncState/selectors';
import { storeAttachment } from '@/features/attachments/actions';
import { getAttachmentList } from '@/features/attachments/selectors';
import type { StoredAttachment } from '@/features/attachments/types';
import { checkDeviceConnection } from '@/features/device/actions';
import { getMissionResponses, getServerDocumentation } from '@/features/documentation/selectors';
import type { ServerDocumentation } from '@/features/documentation/types';
import { storeFlightLog } from '@/features/flightLogs/actions';
import { getFlightLogList } from '@/features/flightLogs/selectors';
import type { FlightLog } from '@/features/flightLogs/types';
import { logoutUser } from '@/features/login/actions';
import { startSortie, updateSortieDetails } from '@/features/missionDetails/actions/flights';
import {
  deleteUnableToSyncMission,
  initMissionForBackUp,
  updateMissionResultForBackup,
} from '@/features/missions/actions/copies';
import {
  refreshMissionList,
  selectMission,
  updateMissions,
  updateSingleMission,
} from '@/features/missions/actions/list';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { TAKEOVER_STEP } from '@/features/missions/rules/primaryDevice';
import { getMissionList } from '@/features/missions/selectors/list';
import { getBackUpError, getMissionResultById, getMissionResultList } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import type { NewMissionDetails } from '@/features/planMission/types';
import { SortieStatus } from '@/features/sortie/types';
import { alerts } from '@/platform/alerts';
import { deviceInfo } from '@/platform/deviceInfo';
import { files } from '@/platform/files';
import {
  buildCraft,
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildOrganisation,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { after, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { FLYING, LIST, MISSION } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { BACKUP, createBackups, DOCUMENTATION } from '@/testing/replay/backups';
import { createMissionServer } from '@/testing/replay/server';
import { signedIn, startApp } from '@/testing/startApp';
import { toBackupCommand } from '../../rules/readyMissionCommands';
import { deleteMarkedCopy } from '../../service/deleteMarkedCopy';
import type { UpdateFlyingMissionCommand } from '../../types';
import { missionSyncRoot } from '../root';
import { maybeBackupData } from './maybeBackupData';

const flown = buildMission({ status: MissionStatus.FLYING, devices: [buildDeviceEntry()] });
const step = WorkflowStep.WFS_PRE_MISSION;
const theirs = buildFormResponse({ step, values: { 1: ['Theirs'] }, submittedTime: minute(3) });
const documentation = {
  missionId: 1,
  missionDocumentation: { formResponses: { [step]: [theirs] } },
} as unknown as ServerDocumentation;

/** Mission 1, cancelled by the office after one flight had been sent and another had not. */
const start = async (fields: Partial<MissionResult> = {}, isMarked = true) => {
  const backups = createBackups(createMissionServer({ ...flown, status: MissionStatus.CANCELLED }));
  const server = startFakeServer(backups.routes);
  const copy: MissionResult = {
    ...newRemoteMissionToMissionResult(flown, DEVICE_ID),
    dirty: true,
    ...(isMarked && { forBackup: true, originalMissionId: 1 }),
    sorties: [
      buildSortie({ id: 501, formResponses: { [WorkflowStep.WFS_PRE_FLIGHT]: [buildFormResponse()] } }),
      buildSortie({ unsavedId: 'second', number: 2, dirty: true }),
    ],
    ...fields,
  };
  const phone = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [flown] },
    MissionResultsReducer: { missionResults: [copy], backupIsFlying: true },
    MissionSelectionReducer: { currentMissionId: 1 },
    ServerDocumentationReducer: { serverDocumentation: { 1: documentation } },
  });
  jest.useFakeTimers();
  const held = (id: number) => phone.select((state) => getMissionResultById(state, id));
  const getCommand = () => server.calls.find(({ name }) => name === BACKUP)?.body;
  return { ...phone, server, backups, held, getCommand, backUp: () => phone.dispatch(initMissionForBackUp(1)) };
};

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

describe('a backup of a mission', () => {
  test('gets the flights as new ones with their answers, and the crew goes on flying in it', async () => {
    const { server, backups, held, select, getCommand, backUp } = await start();
    backUp();
    await pass(1);

    expect(getCommand()).toMatchObject({
      mission: { name: 'Bridge inspection', originalMissionId: 1, craftIds: [21], readyTime: flown.missionDate },
      location: { name: 'North pier', features: flown.location?.features },
    });
    expect(server.asked('/flying')).toEqual([FLYING.replace('*', '2')]);
    const sent = server.calls.find(({ name }) => name.endsWith('/flying'))?.body as UpdateFlyingMissionCommand;
    expect(sent.sorties.map(({ id, unsavedId }) => [id, unsavedId])).toEqual([
      [undefined, expect.any(String)],
      [undefined, 'second'],
    ]);
    expect(backups.serverOf(2)?.answers.size).toBe(1);
    expect(held(2)).toMatchObject({ dirty: false, localPrimaryDeviceInfo: { status: 'SYNCED' } });
    expect(held(1)).toMatchObject({ status: MissionStatus.CANCELLED, dirty: false });
    expect(held(1)?.forBackup).toBeFalsy();
    expect(select(getCurrentMissionId)).toBe(2);
    expect([select(getBackUpError), select(getMissionResultsBackupLoading)]).toEqual([null, false]);
  });

  test('takes the plan as the office has changed it since the mission was downloaded', async () => {
    const { backups, dispatch, getCommand, backUp } = await start({}, false);
    const edited = { ...flown, modificationTime: minute(5), crewNotes: 'Gate code 4711', craftIds: [22] };
    dispatch(updateMissions([edited], DEVICE_ID));
    backups.servers[0]?.edit({});
    dispatch(updateMissionResultForBackup(1, true, ''));
    backUp();
    await pass(1);
    expect(getCommand()).toMatchObject({ mission: { crewNotes: 'Gate code 4711', craftIds: [22] } });
  });

  test('does not send the edits of the plan again, because it was created with them', async () => {
    const { server, backUp } = await start({ editedFields: ['crewNotes'] });
    backUp();
    await pass(1);
    expect(server.asked('missionPlanning')).toEqual([BACKUP]);
  });

  test('takes the NOTAMs that the crew has added since the mission was downloaded', async () => {
    const { backups, getCommand, backUp } = await start();
    const notam = { id: 'C12/26', location: 'YSSY', fir: 'YMMM' };
    backups.servers[0]?.edit({ notams: [{ ...notam, completeMessage: 'CRANE' }] });
    backUp();
    await pass(1);
    expect(getCommand()).toHaveProperty('mission.notams', [notam]);
  });

  test('of a completed copy is completed', async () => {
    const show = jest.spyOn(alerts, 'show');
    const ended = { status: MissionStatus.COMPLETED, actualEndTime: minute(9) };
    const { backups, backUp } = await start({ ...ended, isFlownOn: true });
    backUp();
    await pass(1);
    expect(backups.serverOf(2)?.mission).toMatchObject({ status: MissionStatus.COMPLETED, sorties: [{}, {}] });
    // Nobody is asked about a takeover: another device has flown the source, but not the backup.
    expect(show).not.toHaveBeenCalled();
  });

  test.each([
    ["the crew's answer that waits", { needsSync: true }, 'Ours'],
    ["the crew's answer that was held back", { needsSync: false, overtakenBy: theirs.values }, 'Ours'],
    ["others' correction of an answer that was sent", { needsSync: false, isSuperseded: true as const }, 'Theirs'],
  ])('takes %s where others have answered the same form', async (_, mark, expected) => {
    const show = jest.spyOn(alerts, 'show');
    const own = buildFormResponse({ step, values: { 1: ['Ours'] }, submittedTime: minute(2), ...mark });
    const { backups, backUp } = await start({ formResponses: { [step]: [own] } });
    backUp();
    await pass(1);
    expect([...(backups.serverOf(2)?.answers.values() ?? [])]).toContain(expected);
    expect(show).not.toHaveBeenCalled();
  });

  test('can be flown by the crew that makes it, even if another crew has taken the source over', async () => {
    const { held, backUp } = await start({ missionStep: { ...TAKEOVER_STEP }, localPrimaryDeviceInfo: undefined });
    backUp();
    await pass(1);
    expect(held(2)).toMatchObject({ dirty: false, localPrimaryDeviceInfo: { status: 'SYNCED' } });
    expect(held(2)?.missionStep).toBeUndefined();
  });

  test("takes the crew's answer to a flight's form that was held back", async () => {
    const ours = buildFormResponse({ step, values: { 1: ['Ours'] }, overtakenBy: theirs.values });
    const { backups, backUp } = await start({
      sorties: [buildSortie({ unsavedId: 'a', dirty: true, formResponses: { [step]: [theirs, ours] } })],
    });
    backUp();
    await pass(1);
    expect([...(backups.serverOf(2)?.answers.values() ?? [])]).toEqual(['Ours']);
  });

  test('can be flown before its documentation has been downloaded', async () => {
    const { server, select, backUp } = await start();
    server.on(DOCUMENTATION, silence);
    backUp();
    await pass(1);
    expect([select(getCurrentMissionId), select(getMissionResultsBackupLoading)]).toEqual([2, false]);
  });

  test("keeps the crew's work and checklists on the device if everything after its creation fails", async () => {
    const { server, held, select, backUp } = await start();
    for (const route of [MISSION, FLYING, DOCUMENTATION]) server.on(route, refusal(500));
    backUp();
    await pass(1);
    expect(held(2)).toMatchObject({ dirty: true, sorties: [{ dirty: true }, { dirty: true }] });
    expect(select(getServerDocumentation)[2]).toEqual({ missionId: 1, missionDocumentation: { formResponses: {} } });
    expect(select(getMissionList).map(({ id }) => id)).toEqual([2]);
    expect(select(getBackUpError)).toBeNull();
  });

  test.each([
    ['refuses', refusal(500)],
    ['is a portal', () => '<html>Sign in</html>'],
  ])('leaves the copy marked when the server %s', async (_, answer) => {
    const { server, held, select, backUp } = await start();
    server.on(BACKUP, answer);
    backUp();
    await pass(1);
    expect(held(1)).toMatchObject({ forBackup: true, dirty: true, sorties: [{ id: 501 }, { unsavedId: 'second' }] });
    expect([select(getBackUpError), select(getMissionResultsBackupLoading)]).toEqual(['error', false]);
  });

  test('is not made if the office has reopened the mission since the crew was asked', async () => {
    const { server, backups, held, select, backUp } = await start();
    backups.servers[0]?.edit({ status: MissionStatus.FLYING });
    backUp();
    await pass(1);
    expect([server.asked('/backup'), select(getBackUpError)]).toEqual([[], null]);
    expect(backups.servers[0]?.mission.sorties).toMatchObject([{ unsavedId: 'second' }]);
    expect(held(1)).toMatchObject({ dirty: false });
    expect(held(1)?.forBackup).toBeFalsy();
  });

  test('fails at once without a connection', async () => {
    const { server, dispatch, select, backUp } = await start();
    dispatch(checkDeviceConnection(false));
    backUp();
    await pass(1);
    expect([server.asked(), select(getBackUpError)]).toEqual([[], 'error']);
  });

  describe('whose reply is late', () => {
    const startSlowly = async () => {
      const phone = await start();
      phone.server.on(BACKUP, after(3000, phone.backups.routes[BACKUP]));
      phone.backUp();
      await pass(1);
      return phone;
    };

    test('is made once, from the latest copy, and a mission that was opened in the meantime stays selected', async () => {
      const { server, backups, dispatch, select, backUp } = await startSlowly();
      backUp();
      dispatch(updateSortieDetails(1, 2, { notes: 'Gusty' }));
      dispatch(selectMission(7));
      await pass(4);
      expect(server.asked('/backup')).toHaveLength(1);
      expect(backups.serverOf(2)?.mission.sorties[1]?.notes).toBe('Gusty');
      expect(select(getCurrentMissionId)).toBe(7);
    });

    test('stores nothing after a logout', async () => {
      const { dispatch, select } = await startSlowly();
      dispatch(logoutUser());
      await pass(4);
      expect(select(getMissionResultList)).toEqual([]);
    });

    test('does not bring back a copy that was deleted', async () => {
      const { dispatch, held } = await startSlowly();
      dispatch(deleteUnableToSyncMission(1));
      await pass(4);
      expect(held(2)).toMatchObject({ dirty: false, sorties: [] });
    });
  });

  test('is not offered again when an old list arrives late, from before the cancellation', async () => {
    const { server, backups, dispatch, select, held, backUp } = await start();
    const accepted = { entityType: 'Mission', entityId: 1, unsavedId: 'p1', status: 'SYNCED', path: '/site.jpg' };
    dispatch(storeAttachment([accepted] as StoredAttachment[]));
    server.on(MISSION, refusal(500));
    server.on(
      LIST,
      after(3000, () => [flown]),
    );
    dispatch(refreshMissionList());
    await pass(1);
    backUp();
    await pass(10);
    // The source is not on the device now, but the next refresh brings it back.
    expect([held(1), select(getAttachmentList)]).toEqual([undefined, [accepted]]);

    server.on(LIST, () => [{ ...flown, status: MissionStatus.CANCELLED }, backups.serverOf(2)?.fetch()]);
    dispatch(refreshMissionList());
    await pass(1);
    expect(held(1)?.forBackup).toBeFalsy();
    expect([held(1)?.status, held(2)?.status]).toEqual([MissionStatus.CANCELLED, MissionStatus.FLYING]);
  });

  test('takes the track of a flight in the air along', async () => {
    const { dispatch, held, backUp } = await start({}, false);
    dispatch(startSortie(1, buildSortie({ unsavedId: 'second', number: 2 }), []));
    dispatch(updateMissionResultForBackup(1, true));
    backUp();
    await pass(31);
    window.device.position.set({ latitude: -34.5, longitude: 151 });
    await pass(1);
    expect(JSON.stringify(held(2)?.sorties.at(-1)?.metaData)).toContain('-34.5');
    expect(held(1)?.dirty).toBe(false);
  });

  test('is completed in the other slices by the next start if the app has ended between two state files', async () => {
    const { select } = await startApp([missionSyncRoot], {
      ...signedIn,
      MissionResultsReducer: {
        missionResults: [
          { ...newRemoteMissionToMissionResult(flown, DEVICE_ID), id: 2, movingFrom: { missionId: 1, flights: [] } },
        ],
        backupIsFlying: true,
      },
      MissionListReducer: {
        ...signedIn.MissionListReducer,
        missionList: [{ ...flown, status: MissionStatus.CANCELLED }],
      },
      MissionSelectionReducer: { currentMissionId: 1 },
      DocumentationReducer: { missionResponses: [{ missionId: 1, documentationResponses: [] }] },
    });
    const backup = { id: 2, name: flown.name, originalMissionType: flown.type, status: 'READY_TO_FLY', sorties: [] };
    expect(select(getMissionList)).toMatchObject([backup]);
    expect(select(getMissionResponses)).toMatchObject([{ missionId: 2 }]);
    expect(select(getCurrentMissionId)).toBe(2);
  });

  test("names the workflow of each RPA's type, or else the one for any type", () => {
    const { mission } = toBackupCommand({
      originalMissionId: 1,
      plan: { craftIds: [null, 21, 22, 23] } as NewMissionDetails,
      workflow: { rpaTypeWorkflowVersionIds: { 0: 900, 7: 907 } } as unknown as WorkflowRequiredDocumentation,
      aircrafts: [buildCraft({ id: 21, rpaTypeId: 7 }), buildCraft({ id: 22, rpaTypeId: 9 })],
    });
    expect(mission.rpaTypeWorkflowVersionIds).toEqual({ 7: 907, 9: 900 });
  });
});

const confirmEach = () =>
  jest.spyOn(alerts, 'show').mockImplementation(async (_title, _message, buttons) => {
    buttons?.at(-1)?.onPress?.();
    return null;
  });

describe('a flight that has landed since the office changed the mission or took the access to it away', () => {
  const { STARTED, COMPLETED } = SortieStatus;
  const inTheAir = buildServerSortie({ id: 501, status: STARTED, startTime: minute(1) });
  const landed = { status: COMPLETED, startTime: minute(1), endTime: minute(9) };
  const landHere = async (forBackupMessage = CHANGED) => {
    const phone = await start({
      forBackupMessage,
      knownPlan: { missionId: 1, pilotId: 11, readyTime: minute(-20) },
      sorties: [buildSortie({ id: 501, ...landed, dirty: true, editedFields: ['status', 'endTime'] })],
    });
    const [source] = phone.backups.servers;
    source?.edit({ status: MissionStatus.FLYING, readyTime: minute(2), sorties: [inTheAir] });
    if (source) phone.dispatch(updateSingleMission(source.fetch()));
    const hasLanded = () => {
      expect(source?.mission.sorties).toMatchObject([{ id: 501, ...landed }]);
      expect(phone.held(1)).toMatchObject({ dirty: false, sorties: [landed] });
      expect(phone.held(1)?.forBackup).toBeFalsy();
    };
    return { ...phone, source, hasLanded };
  };

  test.each([
    ['is backed up', false],
    ['is backed up, or with the next refresh if the source cannot be fetched then', true],
  ])('lands in the source too when it %s', async (_, isCutOff) => {
    const { server, backups, dispatch, backUp, hasLanded } = await landHere();
    let isLost = false;
    server.on(BACKUP, () => {
      isLost = isCutOff;
      return backups.routes[BACKUP]();
    });
    server.on(MISSION, (request) => {
      if (!isLost || request.parts[0] !== '1') return backups.routes[MISSION](request);
      isLost = false;
      return refusal(500);
    });
    backUp();
    await pass(5);
    if (isCutOff) dispatch(refreshMissionList());
    await pass(5);
    hasLanded();
    expect(backups.serverOf(2)?.mission.sorties).toMatchObject([landed]);
  });

  test('lands in the server copy that the crew chooses, and nobody is asked again', async () => {
    const show = jest.spyOn(alerts, 'show');
    const { store, held, hasLanded } = await landHere();
    deleteMarkedCopy(store, 1);
    expect(held(1)).toMatchObject({ sorties: [landed] });
    await pass(5);
    hasLanded();
    expect(show).not.toHaveBeenCalled();
  });

  test.each([
    ['has backed it up', ({ backUp }: Awaited<ReturnType<typeof landHere>>) => backUp(), 0],
    ['has deleted it', ({ store }: Awaited<ReturnType<typeof landHere>>) => deleteMarkedCopy(store, 1), 1],
  ])('lands in the source once the crew has access again, also if it %s', async (_, answer, questions) => {
    const show = confirmEach();
    const phone = await landHere(NO_ACCESS);
    const { server, backups, source, dispatch, held, hasLanded } = phone;
    let hasAccess = false;
    const isShut = ({ parts }: ServerCall) => !hasAccess && parts[0] === '1';
    server.on(MISSION, (request) => (isShut(request) ? refusal(403) : backups.routes[MISSION](request)));
    server.on(LIST, (request) =>
      backups.routes[LIST](request).filter((mission) => hasAccess || mission?.id !== source?.mission.id),
    );
    answer(phone);
    await pass(5);
    dispatch(refreshMissionList());
    await pass(5);
    expect([held(1), source?.mission.sorties]).toMatchObject([undefined, [{ status: STARTED }]]);
    hasAccess = true;
    dispatch(refreshMissionList());
    await pass(5);
    hasLanded();
    expect(show).toHaveBeenCalledTimes(questions);
  });
});

const waiting = { entityType: 'Sortie', missionId: 1, status: 'REQUIRES_UPLOADING' };

test('the deletion of a flight removes its photos, and no others', async () => {
  confirmEach();
  const phone = await start();
  const photos = [
    { ...waiting, entityUnsavedId: 'second', path: '/second.jpg' },
    { ...waiting, entityId: 501, path: '/first.jpg' },
    { ...waiting, entityType: 'Mission', entityId: 1, path: '/site.jpg' },
  ];
  phone.dispatch(storeAttachment(photos as StoredAttachment[]));
  phone.dispatch(updateSingleMission({ ...flown, sorties: [buildServerSortie({ id: 501 })] }));
  deleteMarkedCopy(phone.store, 1);
  expect(phone.select(getAttachmentList).map(({ path }) => path)).toEqual(['/first.jpg', '/site.jpg']);
});

test.each([
  ["a record of another crew's flight does not get its photo and log", minute(-30), [], undefined],
  ['a record that has its take-off gets them', minute(1), ['/site.jpg'], 1],
])('once the crew has deleted its instant flight, %s', async (_, actualStartTime, photos, missionId) => {
  confirmEach();
  const phone = await start({ sorties: [], actualStartTime: minute(1), actualEndTime: minute(9) });
  const times = { actualStartTime, actualEndTime: minute(2) };
  phone.dispatch(updateSingleMission({ ...flown, ...times, type: MissionType.INSTANT_MISSION, sorties: [] }));
  const photo = { ...waiting, entityType: 'Mission', entityId: 1, path: '/site.jpg' };
  phone.dispatch(storeAttachment([photo] as StoredAttachment[]));
  phone.dispatch(storeFlightLog({ ...waiting, id: 'log', flightLogUnsavedId: 'log' } as FlightLog));
  deleteMarkedCopy(phone.store, 1);
  expect(phone.select(getAttachmentList).map(({ path }) => path)).toEqual(photos);
  expect(phone.select(getFlightLogList).map((log) => log.missionId)).toEqual([missionId]);
});

describe('a backup of the state', () => {
  const folder = `${files.externalAppFolder}/Backups`;
  const OLD = ['2026-12-01T00:00:00Z.json', '2026-12-01T01:00:00Z.json', 'notes.json'];

  const backUpState = async (featureFlags: FeatureFlag[]) => {
    await files.remove(folder);
    await files.makeFolder(folder);
    for (const name of OLD) await files.writeText(`${folder}/${name}`, '{}');
    jest.replaceProperty(deviceInfo as { os: string }, 'os', 'android');
    jest.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-12-16T00:00:00Z'));
    await new Promise((resolve) =>
      startApp(
        [
          function* () {
            resolve(yield* call(maybeBackupData));
          },
        ],
        {
          AuthReducer: { user: { ...signedIn.AuthReducer.user, personalOrganisationId: 5 } },
          MissionListReducer: { organisationList: [buildOrganisation({ featureFlags })] },
        },
      ),
    );
  };

  test.each([
    [
      'is written, and backups from 15 days ago are removed',
      [FeatureFlag.AUTO_BACKUP],
      [OLD[1], '2026-12-16T00:00:00Z.json', OLD[2]],
    ],
    ['needs the flag', [], OLD],
  ])('%s', async (_, flags, names) => {
    await backUpState(flags);
    expect((await files.list(folder)).sort()).toEqual(names);
  });

  test('does not fail its caller when the folder cannot be read', async () => {
    jest.spyOn(files, 'list').mockRejectedValue(new Error('No storage'));
    await expect(backUpState([FeatureFlag.AUTO_BACKUP])).resolves.toBeUndefined();
  });
});
