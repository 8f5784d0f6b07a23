import { isHeldElsewhere } from '@/features/missions/rules/primaryDevice';
import { hasMissionEnded, mapMissionStatusToNumber } from '@/features/missions/rules/status';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';

/** Opening a mission claims a role that nobody holds. From another device it is taken by the takeover alone. */
export const claimsPrimaryRoleOnOpening = (
  mission: DisplayableMission,
  { status, localPrimaryDeviceInfo, forBackup }: MissionResult,
  deviceIdentifier: string | null | undefined,
): boolean => {
  const isUnderWay =
    mapMissionStatusToNumber(status) >= mapMissionStatusToNumber(MissionStatus.PREPARED) && !hasMissionEnded(status);
  return isUnderWay && !localPrimaryDeviceInfo && !forBackup && !isHeldElsewhere(mission, deviceIdentifier);
};
