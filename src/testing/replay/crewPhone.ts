import { partition } from 'es-toolkit';
import { setAccessToken } from '@/core/tokens';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import type { Person } from '@/features/planMission/types';
import { buildServerDocumentation } from '../buildForms';
import type { ServerCall } from '../fakeServer';
import { COMPLETE, FLYING, LIST, MISSION, missionRoutes } from '../missionRoutes';
import { signedIn } from '../startApp';
import type { Diary } from './diary';
import { startPhone } from './phone';
import { createPhotos } from './photos';
import type { Random } from './random';
import type { MissionServer } from './server';

type Setup = {
  deviceId: string;
  owner: Person;
  server: MissionServer;
  diary: Diary;
  firstPhotoId: number;
  onRestart: () => void;
  /**
   * Called when a request reaches the server. `seen` is the time of the newest copy of the mission that the phone had
   * when it sent the request.
   */
  onArrival: (call: ServerCall, seen: number) => void;
};

const SHOWING = [LIST, MISSION, FLYING, COMPLETE].map((route) => new RegExp(`^${route.replace('*', '\\d+')}$`));

/** Starts the phone of one member of a crew, with the photos that are taken on it. */
export const startCrewPhone = async (random: Random, setup: Setup) => {
  const { deviceId, owner, server, diary, firstPhotoId, onRestart, onArrival } = setup;
  const { AuthReducer, NativeCapabilitiesReducer } = signedIn;
  const { id, modificationTime: missionTime } = server.mission;
  const deviceInfo = { ...NativeCapabilitiesReducer.deviceInfo, uniqueId: deviceId };
  const shown: { call: ServerCall; time: number }[] = [];
  /**
   * The time of the newest copy that the phone knows for sure. If several arrive at the same moment, only the oldest
   * of them counts.
   */
  const findSeen = () => {
    const heard = shown.filter(({ call }) => call.end === 200);
    const [now, before] = partition(heard, ({ call }) => call.endTime === Date.now());
    return Math.max(0, ...before.map(({ time }) => time), now[0]?.time ?? 0);
  };
  const seen = new Map<ServerCall, number>();
  const photos = createPhotos(random, {
    ...{ diary, firstPhotoId },
    dispatch: (action) => phone.dispatch(action),
    state: () => phone.state(),
    missionOf: () => server.mission,
  });
  const phone = await startPhone(random, {
    watchers: [missionSyncRoot, attachmentsRoot],
    slices: {
      ...signedIn,
      AuthReducer: { user: { ...AuthReducer.user, ...owner } },
      NativeCapabilitiesReducer: { ...NativeCapabilitiesReducer, deviceInfo },
      // Without this documentation the crew would wait for every sync.
      ServerDocumentationReducer: { serverDocumentation: { [id]: { ...buildServerDocumentation(), missionTime } } },
    },
    traffic: {
      routes: { ...missionRoutes(server), ...photos.routes },
      onRequest: (call) => seen.set(call, findSeen()),
      onReply: (call) => {
        onArrival(call, seen.get(call) ?? 0);
        if (SHOWING.some((route) => route.test(call.name))) shown.push({ call, time: Date.now() });
      },
    },
    diary,
    onRestart: () => {
      photos.restart();
      onRestart();
    },
  });
  await setAccessToken(deviceId);
  return { phone, photos };
};
