import { MissionMainStep, type MissionStep, MissionSubStep } from '@/features/missionWorkflow/types';
import {
  CalibratedMissionPrimaryDevice,
  type DeviceEntry,
  DeviceRole,
  type DisplayableMission,
  type LocalPrimaryDeviceInfo,
  type MissionResult,
} from '../types';
import { isLater } from './instants';
import { isMissionCompletedOrCancelled } from './status';

/** Another device has the mission's primary role; the crew is asked whether to take it over. */
export const TAKEOVER_STEP: Readonly<MissionStep> = {
  missionMainStep: MissionMainStep.PRE_MISSION,
  missionSubStep: MissionSubStep.TAKEOVER_PRIMARY_ROLE,
};

/** This device's claim as the server lists it, whatever the role of the entry. */
export const calcLocalPrimaryDeviceInfo = (
  devices: DeviceEntry[] | null | undefined,
  deviceIdentifier: string,
): LocalPrimaryDeviceInfo | undefined => {
  const open = devices?.find(({ endTime }) => endTime === null);
  return open && deviceIdentifier && open.deviceIdentifier === deviceIdentifier
    ? { ...open, status: 'SYNCED' }
    : undefined;
};

export const isDeviceInPrimaryRole = (
  info: Pick<LocalPrimaryDeviceInfo, 'deviceIdentifier' | 'endTime'> | null | undefined,
  deviceIdentifier: string,
): boolean => info?.deviceIdentifier === deviceIdentifier && info.endTime === null;

export const isHeldElsewhere = (
  { devices }: Pick<DisplayableMission, 'devices'>,
  deviceIdentifier: string | null | undefined,
): boolean =>
  Boolean(
    devices?.some(
      (entry) =>
        entry.role === DeviceRole.PRIMARY_MISSION_DEVICE &&
        !entry.endTime &&
        entry.deviceIdentifier !== deviceIdentifier,
    ),
  );

export const hasOtherDevices = ({ devices }: Pick<DisplayableMission, 'devices'>, deviceIdentifier: string): boolean =>
  Boolean(devices?.some((entry) => entry.deviceIdentifier !== deviceIdentifier));

/** Other devices have had the mission's primary role, and this one never has. */
export const hasOnlyLookedOn = (
  { devices }: Pick<DisplayableMission, 'devices'>,
  deviceIdentifier: string | null | undefined,
): boolean =>
  Boolean(deviceIdentifier && devices?.length && devices.every((entry) => entry.deviceIdentifier !== deviceIdentifier));

type Calibration = { calibration: CalibratedMissionPrimaryDevice; info?: LocalPrimaryDeviceInfo };

/** Compares the server's primary device with this device's own claim. */
export const calibrateMissionPrimaryDevice = (
  { devices, status }: Pick<DisplayableMission, 'devices' | 'status'>,
  { localPrimaryDeviceInfo: claim }: Pick<MissionResult, 'localPrimaryDeviceInfo'>,
  deviceIdentifier: string,
): Calibration => {
  const { CONTINUE_REMOTE, CONTINUE_LOCAL_NULL, CONTINUE_LOCAL_SYNCED, TAKE_OVER_MANUALLY, REGISTER_AUTOMATICALLY } =
    CalibratedMissionPrimaryDevice;
  const primary = devices?.find(({ endTime, role }) => endTime === null && role === DeviceRole.PRIMARY_MISSION_DEVICE);
  const asked = isMissionCompletedOrCancelled(status) ? CONTINUE_LOCAL_NULL : TAKE_OVER_MANUALLY;
  if (claim) {
    if (primary?.deviceIdentifier === claim.deviceIdentifier)
      return { calibration: CONTINUE_LOCAL_SYNCED, info: { ...claim, status: 'SYNCED' } };
    // An older claim would take the role unasked from a crew that has taken the mission over since.
    if (!primary || (claim.status === 'REQUIRE_UPDATE' && !isLater(primary.startTime, claim.startTime)))
      return { calibration: REGISTER_AUTOMATICALLY, info: { ...claim, status: 'REQUIRE_UPDATE' } };
    return { calibration: asked };
  }
  if (!primary) return { calibration: CONTINUE_LOCAL_NULL };
  if (primary.deviceIdentifier === deviceIdentifier)
    return { calibration: CONTINUE_REMOTE, info: { ...primary, status: 'SYNCED' } };
  return { calibration: asked };
};
