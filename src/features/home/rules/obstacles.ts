import { type MissionResult, MissionStatus } from '@/features/missions/types';
import type { ServerMissionEntry } from '../types';
import { isMissionStarted } from './missionSections';

const NOT_BEGUN: (MissionStatus | undefined)[] = [MissionStatus.READY_TO_FLY, MissionStatus.PREPARED];

/** Returns the message for a mission that must not be opened now; undefined if it may be opened. */
export const whyStaysClosed = (
  { status, isUnsupported }: Pick<ServerMissionEntry, 'status' | 'isUnsupported'>,
  results: MissionResult[],
): string | undefined => {
  if (isUnsupported)
    return 'This mission uses features which are unsupported in this Orvane version. Please check for an update.';
  return NOT_BEGUN.includes(status) && results.some(isMissionStarted) ? 'Please complete flying mission!' : undefined;
};
