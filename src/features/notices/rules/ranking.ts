import { sortBy } from 'es-toolkit';
import { type MissionNotice, type Notice, NoticeRelevance, OperatingRequirement } from '../types';

export const getNoticePriorityRank = (requirement?: OperatingRequirement | null): number => {
  if (requirement === OperatingRequirement.BLOCK) return 0;
  return requirement === OperatingRequirement.ACKNOWLEDGE ? 1 : 2;
};

export const isMissionNotice = (entry: MissionNotice | Notice): entry is MissionNotice =>
  'notice' in entry && Boolean(entry.notice);

export const noticeOf = (entry: MissionNotice | Notice): Notice => (isMissionNotice(entry) ? entry.notice : entry);

const rankOf = (entry: MissionNotice | Notice) =>
  entry.status === NoticeRelevance.BLOCK ? 0 : getNoticePriorityRank(noticeOf(entry).operatingRequirement);

const startOf = (entry: MissionNotice | Notice) => Date.parse(noticeOf(entry).startTime ?? '') || 0;

/**
 * Sorts blocking notices first, then those to be acknowledged, then the rest; within each group the earliest first.
 */
export const sortLocalNotices = <Entry extends MissionNotice | Notice>(entries: readonly Entry[]): Entry[] =>
  sortBy(entries, [rankOf, startOf]);

/** @alias */
export const sortLotams: <N extends Notice>(notices: readonly N[]) => N[] = sortLocalNotices;
/** @alias */
export const sortMissionLotams: (entries: readonly MissionNotice[]) => MissionNotice[] = sortLocalNotices;
