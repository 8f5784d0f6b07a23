import type { Time } from '../types';

export const now = (): Time => new Date().toISOString();

/** Now, but in any case later than `previous`. */
export const nowAfter = (previous: Time | undefined): Time =>
  new Date(Math.max(Date.now(), previous ? Date.parse(previous) + 1 : 0)).toISOString();

/** Tells the devices that this copy of the mission is newer than theirs. */
export const raise = (mission: { modificationTime: Time }): void => {
  mission.modificationTime = nowAfter(mission.modificationTime);
};
