import { mapValues } from 'es-toolkit';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { getAttachmentList } from '@/features/attachments/selectors';
import { maintenanceRoot } from '@/features/maintenance/sagas/root';
import { initMissionForBackUp, updateMissionForBackUpIsFlying } from '@/features/missions/actions/copies';
import { refreshMissionList, selectMission, updateMissions } from '@/features/missions/actions/list';
import { syncMissionDiscussions } from '@/features/missions/actions/sync';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { getMissionResultById, getMissionResultList } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { MissionStatus } from '@/features/missions/types';
import { alerts } from '@/platform/alerts';
import { fileLimits } from '@/store/files/storedFile';
import { getAsyncState } from '@/store/rootState';
import { DEVICE_ID, minute } from '@/testing/builders';
import { refusal, type ServerCall } from '@/testing/fakeServer';
import { LIST } from '@/testing/missionRoutes';
import { createBackups } from '@/testing/replay/backups';
import { createCrew } from '@/testing/replay/crew';
import { createDiary } from '@/testing/replay/diary';
import { createMaintenance } from '@/testing/replay/maintenance';
import { createOffice } from '@/testing/replay/office';
import { startPhone } from '@/testing/replay/phone';
import { createPhotos, type Device } from '@/testing/replay/photos';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { createMissionServer } from '@/testing/replay/server';
import { signedIn } from '@/testing/startApp';
import { missionSyncRoot } from './sagas/root';

const WATCHERS = [missionSyncRoot, attachmentsRoot, maintenanceRoot];
const MISSION = 1;
const LIMITS = { ...fileLimits };

/** Plays one mission between the app and the server. The seed decides what is done, sent, lost, edited and ended. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  // With every other seed the state files count as large, so that their changes are written to a second file.
  Object.assign(fileLimits, seed % 2 ? { whole: 500 } : LIMITS);
  const random = createRandom(seed);
  const { chance } = random;
  const diary = createDiary();
  const platform = createMissionServer();
  const device: Device = {
    dispatch: (action) => phone.dispatch(action),
    state: () => phone.state(),
    diary,
    missionOf: (id) => backups.serverOf(id)?.mission,
  };
  const photos = createPhotos(random, device);
  const maintenance = createMaintenance(device);
  const backups = createBackups(platform);
  // With every third seed the office takes the crew's access away for a while. Nobody backs up then.
  const losesAccess = seed % 3 === 1;
  let isDenied = false;
  const routes = mapValues(
    backups.routes,
    (answer, route) => (call: ServerCall) => (isDenied ? (route === LIST ? [] : refusal(403)) : answer(call)),
  );

  // ---- the device
  window.device.position.set({ latitude: -34, longitude: 151 });
  const phone = await startPhone(random, {
    watchers: WATCHERS,
    slices: signedIn,
    traffic: { routes: { ...routes, ...photos.routes, ...maintenance.routes } },
    diary,
    onRestart: () => {
      office.corrections.clear();
      photos.restart();
    },
  });
  const flownId = () => phone.select(getCurrentMissionId) ?? MISSION; // after a backup, the backup's
  const held = () => phone.select((state) => getMissionResultById(state, flownId()));
  phone.dispatch(updateMissions([platform.fetch()], DEVICE_ID));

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
    // Access changes only while no request runs. If it came back between a refused post and the fetch after it, the
    // device would not notice before the mission had changed.
    if (losesAccess && chance(0.05) && (!isDenied || phone.network.isIdle())) isDenied = !isDenied;
    if (result?.forBackup && !losesAccess && chance(0.2)) backUp();
    else if (drawn < 0.15) {
      if (!result || result.forBackup) continue;
      office.giveWay();
      actAsCrew(result);
    } else if (drawn < 0.18) office.act();
    else if (drawn < 0.2) phone.kill();
    else if (drawn < 0.22) phone.connect(!phone.network.isOnline);
    else if (drawn < 0.24) phone.dispatch(refreshMissionList());
    else if (drawn < 0.26) phone.dispatch(syncMissionDiscussions(flownId()));
    else if (drawn < 0.32 && result && !result.forBackup) await photos.act(result);
    else if (drawn < 0.35 && result) maintenance.act(result.id);
    else phone.goOn();
    await phone.settle();
  }
  phone.calmDown();
  await phone.runOut();
  isDenied = false;
  for (let round = 0; round < 5; round++) {
    phone.dispatch(refreshMissionList());
    phone.dispatch(syncMissionDiscussions(flownId()));
    await phone.runOut();
  }

  // A finalised mission is no longer listed, and a copy without anything to send may go with it.
  const isGone = !held() && platform.mission.status === MissionStatus.FINALISED;
  const result = isGone ? newRemoteMissionToMissionResult(platform.fetch(), DEVICE_ID) : held();
  const faults = backups.judge({ diary, server: platform, result, office }, phone.select(getMissionResultList));
  faults.push(
    ...phone.network.judge(),
    ...photos.judge(result?.forBackup ? result : undefined),
    ...maintenance.judge(),
  );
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

test('whatever is lost, late or interrupted, the server ends up with all that the crew did, exactly once', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
