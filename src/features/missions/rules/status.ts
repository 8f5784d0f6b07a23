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

/** The rank of a status in the life of a mission, or 0 without a known status. */
export const mapMissionStatusToNumber = (status?: MissionStatus | null): number => RANKS[status ?? ''] ?? 0;

const isPast = (mark: MissionStatus) => (status?: MissionStatus | null) =>
  mapMissionStatusToNumber(status) > mapMissionStatusToNumber(mark);

export const isPastDraft = isPast(MissionStatus.DRAFT);
/** Begun or ended. */
export const isPastReadyToFly = isPast(MissionStatus.READY_TO_FLY);
/** Ended, or waiting for its last forms. */
export const isPastFlying = isPast(MissionStatus.FLYING);
/** Completed, cancelled, finalised or deleted. */
export const hasMissionEnded = isPast(MissionStatus.DONE_FLYING);
export const isFinalisedOrDeleted = isPast(MissionStatus.COMPLETED);

/** Whether the server takes no more posts of a mission in this status. A completed one can still be amended. */
export const isClosedToPosts = (status?: MissionStatus | null) =>
  hasMissionEnded(status) && status !== MissionStatus.COMPLETED;

/** The rank of a status that is closed to posts, else 0. */
export const mapUnableToSyncMissionStatusToNumber = (status?: MissionStatus | null): number =>
  isClosedToPosts(status) ? mapMissionStatusToNumber(status) : 0;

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
