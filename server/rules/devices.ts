import type { DeviceEntry } from '../types';
import type { MissionRecord } from '../world';
import { now } from './time';

/** Gives a device the primary role, which one device holds at a time; null takes it from all. */
export const takeRole = (
  mission: MissionRecord,
  device: Pick<DeviceEntry, 'deviceIdentifier' | 'deviceName'> | null,
): void => {
  const time = now();
  const isOurs = (entry: DeviceEntry) => entry.endTime === null && entry.deviceIdentifier === device?.deviceIdentifier;
  mission.devices = mission.devices.map((entry) =>
    entry.endTime === null && !isOurs(entry) ? { ...entry, endTime: time } : entry,
  );
  if (device && !mission.devices.some(isOurs))
    mission.devices.push({ ...device, role: 'PRIMARY_MISSION_DEVICE', startTime: time, endTime: null });
};
