import type { Time } from '../types';

export const now = (): Time => new Date().toISOString();

/** The current time, or a later one if `previous` is not in the past. */
export const nowAfter = (previous: Time | undefined): Time =>
  new Date(Math.max(Date.now(), previous ? Date.parse(previous) + 1 : 0)).toISOString();

/** Marks this copy of the mission as newer than those on the devices. */
export const raise = (mission: { modificationTime: Time }): void => {
  mission.modificationTime = nowAfter(mission.modificationTime);
};
