import type { CompleteMissionCommand, DeviceRoleClaim, UpdateFlyingMissionCommand } from '@/features/missionSync/types';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { buildDeviceEntry, buildPerson } from './builders';
import { lostReply, refusal, type ServerCall } from './fakeServer';
import type { MissionServer } from './replay/server';

const MISSIONS = '/mobileapi/user/missions';
export const LIST = `GET ${MISSIONS}`;
export const MISSION = `GET ${MISSIONS}/*`;
export const FLYING = `PUT ${MISSIONS}/*/flying`;
export const COMPLETE = `PUT ${MISSIONS}/*/complete`;
export const DEVICE_ROLE = `PUT ${MISSIONS}/*/deviceRole`;
export const MESSAGES = `GET ${MISSIONS}/*/discussions`;
export const NEW_MESSAGE = `POST ${MISSIONS}/*/discussions`;

const answer = (reply: DisplayableMission | 'refused') => (reply === 'refused' ? refusal(409) : reply);

/** The routes by which a phone reaches the simulated platform of a mission over HTTP. */
export const missionRoutes = ({ mission, fetch, putFlying, putComplete, postMessage }: MissionServer) => ({
  [LIST]: ({ query }: ServerCall) =>
    query.has('missionId') || ![MissionStatus.FINALISED, MissionStatus.DELETED].includes(mission.status)
      ? [fetch()]
      : [],
  [MISSION]: () => fetch(),
  [FLYING]: ({ body }: ServerCall) => answer(putFlying(body as UpdateFlyingMissionCommand)),
  [COMPLETE]: ({ body }: ServerCall) => answer(putComplete(body as CompleteMissionCommand)),
  [DEVICE_ROLE]: ({ body }: ServerCall) => {
    const startTime = nowToTheSecond();
    const past = (mission.devices ?? []).map((entry) => ({ ...entry, endTime: entry.endTime ?? startTime }));
    mission.devices = [...past, buildDeviceEntry({ ...(body as DeviceRoleClaim), startTime })];
    return mission.devices;
  },
  [MESSAGES]: () => fetch().discussions ?? [],
  [NEW_MESSAGE]: ({ body }: ServerCall) => postMessage((body as { body: string }).body, buildPerson()),
});

/** The platform carries out the request, but the phone never gets the reply. */
export const takeAndLose =
  (answer: (call: ServerCall) => unknown, heard = lostReply) =>
  (call: ServerCall) => {
    answer(call);
    return heard;
  };
