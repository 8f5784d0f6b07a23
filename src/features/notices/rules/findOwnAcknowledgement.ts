import type { MissionNoticeAcknowledgement } from '@/features/missions/types';

/** A mission's list can hold what the rest of the crew has acknowledged, which never counts for this person. */
export const findOwnAcknowledgement = (
  acknowledgements: MissionNoticeAcknowledgement[],
  noticeId: number,
  personId: number | undefined,
): MissionNoticeAcknowledgement | undefined =>
  acknowledgements.find((entry) => entry.noticeId === noticeId && (entry.personId ?? personId) === personId);
