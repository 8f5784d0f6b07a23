import { initInstantMissionScreen } from '@/features/instantMission/actions';
import { INSTANT_WATCHERS, readyToFlyInstantly } from '../instantPhone';
import { signedIn } from '../startApp';
import type { Diary } from './diary';
import { createInstantServer } from './instantServer';
import { startPhone } from './phone';
import type { Random } from './random';
import type { MissionServer } from './server';

/** Starts one of several phones with which a person flies the same instant missions. No request or reply gets lost. */
export const startInstantCrewPhone = async (
  random: Random,
  { deviceId, servers, diary }: { deviceId: string; servers: MissionServer[]; diary: Diary },
) => {
  const { NativeCapabilitiesReducer: native } = signedIn;
  const phone = await startPhone(random, {
    watchers: INSTANT_WATCHERS,
    slices: {
      ...readyToFlyInstantly(),
      NativeCapabilitiesReducer: { ...native, deviceInfo: { ...native.deviceInfo, uniqueId: deviceId } },
    },
    traffic: { routes: createInstantServer(servers).routes },
    diary,
    onRestart: () => phone.dispatch(initInstantMissionScreen()),
  });
  phone.network.isCalm = true;
  return phone;
};
