import { delay } from 'es-toolkit';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { getAttachmentList } from '@/features/attachments/selectors';
import { checkDeviceConnection, updateDeviceInfo } from '@/features/device/actions';
import { maintenanceRoot } from '@/features/maintenance/sagas/root';
import { initMissionForBackUp, updateMissionForBackUpIsFlying } from '@/features/missions/actions/copies';
import { refreshMissionList, selectMission, updateMissions } from '@/features/missions/actions/list';
import { syncMissionDiscussions } from '@/features/missions/actions/sync';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { getMissionResultById, getMissionResultList } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { MissionStatus } from '@/features/missions/types';
import { alerts } from '@/platform/alerts';
import { stateFiles } from '@/platform/stateFiles';
import { changesFileOf, fileLimits } from '@/store/files/storedFile';
import { getAsyncState } from '@/store/rootState';
import { DEVICE_ID, minute } from '@/testing/builders';
import { lostReply, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { settle } from '@/testing/pass';
import { createBackups } from '@/testing/replay/backups';
import { createCrew } from '@/testing/replay/crew';
import { createDiary } from '@/testing/replay/diary';
import { createMaintenance } from '@/testing/replay/maintenance';
import { createOffice } from '@/testing/replay/office';
import { createPhotos, type Device } from '@/testing/replay/photos';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { createMissionServer } from '@/testing/replay/server';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from './sagas/root';

const WATCHERS = [missionSyncRoot, attachmentsRoot, maintenanceRoot];
const MISSION = 1;
const RESULTS = 'MissionResultsReducer';
const LIMITS = { ...fileLimits };

const write = stateFiles.write;

/** One mission between the app and the server: what is done, sent, lost, edited and ended is drawn from the seed. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  // With every other seed the files count as large ones, whose changes are written beside them.
  Object.assign(fileLimits, seed % 2 ? { whole: 500 } : LIMITS);
  const random = createRandom(seed);
  const { chance, pick } = random;
  const diary = createDiary();
  const platform = createMissionServer();
  const device: Device = {
    dispatch: (action) => phone.dispatch(action),
    state: () => phone.store.getState(),
    missionOf: (id) => backups.serverOf(id)?.mission,
  };
  const photos = createPhotos(random, device);
  const maintenance = createMaintenance(device);
  const backups = createBackups(platform);
  let isCalm = false;
  let isOnline = true;

  // ---- the network: a request or a reply may get lost or wait while others go on
  const onTheirWay = new Set<() => unknown>();
  const carry = (exchange: (call: ServerCall) => unknown) => async (call: ServerCall) => {
    const apply = () => exchange(call);
    const isLost = () => !isCalm && (!isOnline || chance(0.1));
    onTheirWay.add(apply);
    await delay(pick([5, 50, 2000]));
    if (!onTheirWay.delete(apply) || call.end || isLost()) return lostReply;
    const reply = apply();
    if (!isCalm && chance(0.02)) return silence();
    await delay(pick([5, 50, 2000]));
    return isLost() ? lostReply : reply;
  };
  startFakeServer(
    Object.fromEntries(
      Object.entries({ ...backups.routes, ...photos.routes, ...maintenance.routes }).map(([route, answer]) => [
        route,
        carry(answer),
      ]),
    ),
  );

  // ---- the device
  let isEnded = false;
  jest.spyOn(stateFiles, 'write').mockImplementation(async (name, text) => {
    if (isEnded) return;
    await write(name, text);
    if (name === RESULTS || name === changesFileOf(RESULTS)) diary.write();
  });
  window.device.position.set({ latitude: -34, longitude: 151 });
  let phone = await startApp(WATCHERS, signedIn);
  const flownId = () => phone.select(getCurrentMissionId) ?? MISSION; // after a backup, the backup's
  const held = () => phone.select((state) => getMissionResultById(state, flownId()));
  phone.dispatch(updateMissions([platform.fetch()], DEVICE_ID));

  /** The app is gone at once: what it had not written is lost, and what it had sent may still arrive. */
  const kill = async () => {
    for (const apply of onTheirWay) if (chance(0.5)) apply();
    onTheirWay.clear();
    jest.clearAllTimers();
    isEnded = true;
    await endApp();
    isEnded = false;
    diary.kill();
    phone = await startApp(WATCHERS);
    office.corrections.clear();
    photos.restart();
    phone.dispatch(updateDeviceInfo(signedIn.NativeCapabilitiesReducer.deviceInfo));
    phone.dispatch(checkDeviceConnection(isOnline));
  };
  const goOn = () => {
    if (jest.getTimerCount() > 0) jest.advanceTimersToNextTimer();
  };
  const changeConnection = () => {
    isOnline = !isOnline;
    phone.dispatch(checkDeviceConnection(isOnline));
  };

  // ---- the people
  const actAsCrew = createCrew(random, diary, {
    dispatch: (action) => phone.dispatch(action),
    sendMessage: () => {},
  });
  const backUp = () => {
    phone.dispatch(selectMission(MISSION));
    phone.dispatch(updateMissionForBackUpIsFlying(true));
    phone.dispatch(initMissionForBackUp(MISSION));
  };
  const office = createOffice(random, platform, {
    held: () => phone.select((state) => getMissionResultById(state, MISSION)),
    refresh: () => phone.dispatch(refreshMissionList()),
  });

  for (let i = 0; i < 120; i++) {
    const drawn = random.next();
    const result = held();
    // With every third seed the office cancels early, which leaves time for a backup and for flying on in it.
    if (i === 30 && seed % 3 === 0) office.cancel();
    if (result?.forBackup && chance(0.2)) backUp();
    else if (drawn < 0.15) {
      if (!result || result.forBackup) continue;
      office.giveWay();
      actAsCrew(result);
    } else if (drawn < 0.18) office.act();
    else if (drawn < 0.2) await kill();
    else if (drawn < 0.22) changeConnection();
    else if (drawn < 0.24) phone.dispatch(refreshMissionList());
    else if (drawn < 0.26) phone.dispatch(syncMissionDiscussions(flownId()));
    else if (drawn < 0.32 && result && !result.forBackup) await photos.act(result);
    else if (drawn < 0.35 && result) maintenance.act(result.id);
    else goOn();
    await settle();
  }
  isCalm = true;
  isOnline = true;
  phone.dispatch(checkDeviceConnection(true));
  for (let round = 0; round < 5; round++) {
    phone.dispatch(refreshMissionList());
    phone.dispatch(syncMissionDiscussions(flownId()));
    await settle();
    while (jest.getTimerCount() > 0) {
      goOn();
      await settle();
    }
  }

  // A finalised mission is no longer listed, and a copy without anything to send may go with it.
  const isGone = !held() && platform.mission.status === MissionStatus.FINALISED;
  const result = isGone ? newRemoteMissionToMissionResult(platform.fetch(), DEVICE_ID) : held();
  const faults = backups.judge({ diary, server: platform, result, office }, phone.select(getMissionResultList));
  faults.push(...photos.judge(diary, Boolean(result?.forBackup)), ...maintenance.judge());
  if (flownId() !== MISSION && phone.select(getAttachmentList).some(isUnsentFile)) faults.push('photo left behind');
  const { missionResults, missionList } = phone.select(getAsyncState);
  const isResting = !result?.syncing && result?.syncStatus !== 'syncing';
  if (!isResting || [missionResults, missionList].some((flags) => Object.values(flags).includes(true)))
    faults.push('a mark of running work');
  return faults;
};

afterEach(() => {
  jest.useRealTimers();
});

test('whatever gets lost, late or cut off, the server ends with all that the crew did, once', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
