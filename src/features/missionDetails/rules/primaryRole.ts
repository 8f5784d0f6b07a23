import { isHeldElsewhere } from '@/features/missions/rules/primaryDevice';
import { hasMissionEnded, mapMissionStatusToNumber } from '@/features/missions/rules/status';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';

/** Whether opening the mission makes this the primary device. From another device, the role has to be taken over. */
export const claimsPrimaryRoleOnOpening = (
  mission: DisplayableMission,
  { status, localPrimaryDeviceInfo, forBackup }: MissionResult,
  deviceIdentifier: string | null | undefined,
): boolean => {
  const isUnderWay =
    mapMissionStatusToNumber(status) >= mapMissionStatusToNumber(MissionStatus.PREPARED) && !hasMissionEnded(status);
  return isUnderWay && !localPrimaryDeviceInfo && !forBackup && !isHeldElsewhere(mission, deviceIdentifier);
};
