import type { MissionNoticeAcknowledgement } from '@/features/missions/types';

/**
 * The user's own acknowledgement. The list may also have those of other crew members, which do not count for the user.
 */
export const findOwnAcknowledgement = (
  acknowledgements: MissionNoticeAcknowledgement[],
  noticeId: number,
  personId: number | undefined,
): MissionNoticeAcknowledgement | undefined =>
  acknowledgements.find((entry) => entry.noticeId === noticeId && (entry.personId ?? personId) === personId);
