import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import type { Person } from '@/features/planMission/types';
import { missionRoutes } from '../missionRoutes';
import { signedIn } from '../startApp';
import type { Diary } from './diary';
import type { Traffic } from './network';
import { startPhone } from './phone';
import type { Random } from './random';
import type { MissionServer } from './server';

type Setup = {
  deviceId: string;
  owner: Person;
  server: MissionServer;
  diary: Diary;
  onRestart: () => void;
  onReply: Traffic['onReply'];
};

/** The phone of one of a crew. */
export const startCrewPhone = (random: Random, { deviceId, owner, server, diary, onRestart, onReply }: Setup) => {
  const { AuthReducer, NativeCapabilitiesReducer } = signedIn;
  const deviceInfo = { ...NativeCapabilitiesReducer.deviceInfo, uniqueId: deviceId };
  return startPhone(random, {
    watchers: [missionSyncRoot],
    slices: {
      ...signedIn,
      AuthReducer: { user: { ...AuthReducer.user, ...owner } },
      NativeCapabilitiesReducer: { ...NativeCapabilitiesReducer, deviceInfo },
    },
    traffic: { routes: missionRoutes(server), onReply },
    diary,
    onRestart,
  });
};
