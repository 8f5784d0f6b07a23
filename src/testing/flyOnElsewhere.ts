import { updateMissions } from '@/features/missions/actions/list';
import { MissionStatus } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import { buildDeviceEntry, buildMission, buildServerSortie, DEVICE_ID, minute } from './builders';

/** A refresh tells that another device has taken the mission over and is in the air with flight 99. */
export const flyOnElsewhere = (id = 1) => {
  const sorties = [buildServerSortie({ id: 99, number: 2, status: SortieStatus.STARTED })];
  const devices = [buildDeviceEntry({ deviceIdentifier: 'other' })];
  const news = { status: MissionStatus.FLYING, modificationTime: minute(5) };
  return updateMissions([buildMission({ ...news, id, sorties, devices })], DEVICE_ID);
};
