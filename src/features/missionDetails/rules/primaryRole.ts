import { hasMissionEnded, mapMissionStatusToNumber } from '@/features/missions/rules/status';
import { DeviceRole, type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';

/** Opening a mission claims a role that nobody holds. From another device it is taken by the takeover alone. */
export const claimsPrimaryRoleOnOpening = (
  { devices }: DisplayableMission,
  { status, localPrimaryDeviceInfo, forBackup }: MissionResult,
  deviceIdentifier: string | null | undefined,
): boolean => {
  const isUnderWay =
    mapMissionStatusToNumber(status) >= mapMissionStatusToNumber(MissionStatus.PREPARED) && !hasMissionEnded(status);
  const isFlownElsewhere = devices?.some(
    (entry) =>
      entry.role === DeviceRole.PRIMARY_MISSION_DEVICE && !entry.endTime && entry.deviceIdentifier !== deviceIdentifier,
  );
  return isUnderWay && !localPrimaryDeviceInfo && !forBackup && !isFlownElsewhere;
};
