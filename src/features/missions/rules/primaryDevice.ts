import { MissionMainStep, type MissionStep, MissionSubStep } from '@/features/missionWorkflow/types';
import {
  CalibratedMissionPrimaryDevice,
  type DeviceEntry,
  DeviceRole,
  type DisplayableMission,
  type LocalPrimaryDeviceInfo,
  type MissionResult,
} from '../types';
import { isLater, toTheSecond } from './instants';
import { hasMissionEnded, isMissionCompletedOrCancelled, isPastReadyToFly } from './status';

/** The step that asks the crew whether to take the mission over from another device. */
export const TAKEOVER_STEP: Readonly<MissionStep> = {
  missionMainStep: MissionMainStep.PRE_MISSION,
  missionSubStep: MissionSubStep.TAKEOVER_PRIMARY_ROLE,
};

/** This device's claim as the server lists it. The role in the entry does not matter. */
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

export const findPrimaryDevice = ({ devices }: Pick<DisplayableMission, 'devices'>): DeviceEntry | undefined =>
  devices?.find(({ endTime, role }) => !endTime && role === DeviceRole.PRIMARY_MISSION_DEVICE);

export const isHeldElsewhere = (
  mission: Pick<DisplayableMission, 'devices'>,
  deviceIdentifier: string | null | undefined,
): boolean => {
  const primary = findPrimaryDevice(mission);
  return Boolean(primary && primary.deviceIdentifier !== deviceIdentifier);
};

/** When a device last took the mission's primary role, by the server's clock. The year 1970 if none is known. */
export const getLastClaimTime = (mission: Pick<DisplayableMission, 'devices'> | undefined): string =>
  (mission?.devices ?? []).reduce(
    (last, { startTime }) => (startTime && isLater(startTime, last) ? startTime : last),
    toTheSecond(0),
  );

/** Whether this device's claim on the mission is still to be sent. The next merge sends it. */
export const hasWaitingClaim = ({ status, localPrimaryDeviceInfo }: MissionResult): boolean =>
  localPrimaryDeviceInfo?.status === 'REQUIRE_UPDATE' && isPastReadyToFly(status) && !hasMissionEnded(status);

export const hasOtherDevices = ({ devices }: Pick<DisplayableMission, 'devices'>, deviceIdentifier: string): boolean =>
  Boolean(devices?.some((entry) => entry.deviceIdentifier !== deviceIdentifier));

/** Whether other devices have had the mission's primary role, but never this one. */
export const hasOnlyLookedOn = (
  { devices }: Pick<DisplayableMission, 'devices'>,
  deviceIdentifier: string | null | undefined,
): boolean =>
  Boolean(deviceIdentifier && devices?.length && devices.every((entry) => entry.deviceIdentifier !== deviceIdentifier));

type Calibration = { calibration: CalibratedMissionPrimaryDevice; info?: LocalPrimaryDeviceInfo };

/** Compares the server's primary device with this device's own claim. */
export const calibrateMissionPrimaryDevice = (
  mission: Pick<DisplayableMission, 'devices' | 'status'>,
  { localPrimaryDeviceInfo: claim }: Pick<MissionResult, 'localPrimaryDeviceInfo'>,
  deviceIdentifier: string,
): Calibration => {
  const { CONTINUE_REMOTE, CONTINUE_LOCAL_NULL, CONTINUE_LOCAL_SYNCED, TAKE_OVER_MANUALLY, REGISTER_AUTOMATICALLY } =
    CalibratedMissionPrimaryDevice;
  const primary = findPrimaryDevice(mission);
  const asked = isMissionCompletedOrCancelled(mission.status) ? CONTINUE_LOCAL_NULL : TAKE_OVER_MANUALLY;
  if (claim) {
    if (primary?.deviceIdentifier === claim.deviceIdentifier)
      return { calibration: CONTINUE_LOCAL_SYNCED, info: { ...claim, status: 'SYNCED' } };
    // An older claim is not sent: it would take the role from a crew that has taken the mission over since.
    if (!primary || (claim.status === 'REQUIRE_UPDATE' && !isLater(primary.startTime, claim.startTime)))
      return { calibration: REGISTER_AUTOMATICALLY, info: { ...claim, status: 'REQUIRE_UPDATE' } };
    return { calibration: asked };
  }
  if (!primary) return { calibration: CONTINUE_LOCAL_NULL };
  if (primary.deviceIdentifier === deviceIdentifier)
    return { calibration: CONTINUE_REMOTE, info: { ...primary, status: 'SYNCED' } };
  return { calibration: asked };
};
