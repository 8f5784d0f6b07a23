import type { MissionNotice } from '../types';

export const isLotamAcknowledgedOnServer = (
  missionNoticeList: MissionNotice[] | null | undefined,
  noticeId: number,
  personId: number | undefined,
): boolean =>
  missionNoticeList
    ?.find(({ notice }) => notice?.id === noticeId)
    ?.acknowledgementList?.some((entry) => entry.personId === personId && entry.acknowledgementTime) ?? false;
