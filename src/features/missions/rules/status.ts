import { MissionStatus } from '../types';

const RANKS: { [status: string]: number | undefined } = {
  [MissionStatus.DRAFT]: 1,
  [MissionStatus.READY_TO_FLY]: 2,
  [MissionStatus.ACTIVATED]: 3,
  [MissionStatus.PREPARED]: 4,
  [MissionStatus.ON_SITE]: 5,
  [MissionStatus.FLYING]: 6,
  [MissionStatus.DONE_FLYING]: 7,
  [MissionStatus.CANCELLED]: 8,
  [MissionStatus.COMPLETED]: 8,
  [MissionStatus.FINALISED]: 9,
  [MissionStatus.DELETED]: 10,
};

/** Orders the statuses of a mission's life. */
export const mapMissionStatusToNumber = (status?: MissionStatus | null): number => RANKS[status ?? ''] ?? 0;

/** 8 or more once the server takes no more posts of the mission. */
export const mapUnableToSyncMissionStatusToNumber = (status?: MissionStatus | null): number =>
  status === MissionStatus.COMPLETED || mapMissionStatusToNumber(status) < 8 ? 0 : mapMissionStatusToNumber(status);

export const isMissionCompleted = (status?: MissionStatus | null) => status === MissionStatus.COMPLETED;
export const isMissionCancelled = (status?: MissionStatus | null) => status === MissionStatus.CANCELLED;
export const isMissionCompletedOrCancelled = (status?: MissionStatus | null) =>
  isMissionCompleted(status) || isMissionCancelled(status);

/**
 * Positive when the server is ahead, negative when the device is. A crew that went back to flying is ahead of a server
 * that still says DONE_FLYING.
 */
export const compareMissionStatus = (server: MissionStatus, local: MissionStatus, backToFly?: boolean): number => {
  const lead = mapMissionStatusToNumber(server) - mapMissionStatusToNumber(local);
  return lead !== 0 && server === MissionStatus.DONE_FLYING && backToFly ? -1 : lead;
};
