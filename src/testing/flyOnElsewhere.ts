import { updateMissions } from '@/features/missions/actions/list';
import { MissionStatus, type ServerSortie } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import { buildDeviceEntry, buildMission, buildServerSortie, DEVICE_ID, minute } from './builders';

/**
 * The refresh by which this device learns that another one has taken the mission over and is in the air, with flight
 * 99 or the given one.
 */
export const flyOnElsewhere = (id = 1, flight: Partial<ServerSortie> = { id: 99, number: 2 }) => {
  const sorties = [buildServerSortie({ status: SortieStatus.STARTED, ...flight })];
  const devices = [buildDeviceEntry({ deviceIdentifier: 'other' })];
  const news = { status: MissionStatus.FLYING, modificationTime: minute(5) };
  return updateMissions([buildMission({ ...news, id, sorties, devices })], DEVICE_ID);
};

/** Two crews fly the planned flight 10: ours has landed when a refresh says that another one is in the air with it. */
export const PLANNED_TWICE = {
  ours: { id: 10, startTime: minute(1), dirty: true, takeOff: 'unsent' },
  theirs: { id: 10, startTime: minute(3), pilotId: 12 },
} as const;
