import { createAction } from '@reduxjs/toolkit';
import type { MissionId } from '@/features/missions/types';
import type { NoticeAcknowledgement, NoticeContainerTypes, NoticeListEntry } from '@/features/notices/types';

export const navToNoticeDetails = createAction(
  'nav_to_notice_details',
  (missionId: MissionId, noticeId: number, forPlanMission?: boolean, forAirspace?: boolean) => ({
    payload: { missionId, noticeId, forPlanMission, forAirspace },
  }),
);
export const updateNoticeAcknowledgement = createAction<NoticeAcknowledgement, 'update_notice_acknowledgement'>(
  'update_notice_acknowledgement',
);
export const deleteNoticeAcknowledgementByMissionId = createAction(
  'delete_notice_acknowledgement_by_id',
  (missionId: MissionId, forPlanMission?: boolean) => ({ payload: { missionId, forPlanMission } }),
);
export const deleteAllNoticeAcknowledgement = createAction(
  'delete_all_notice_acknowledgement',
  (forPlanMission?: boolean) => ({ payload: { forPlanMission } }),
);
export const initiateFetchNotice = createAction('initiate_fetch_notice');
export const updateNoticeList = createAction(
  'update_notice_list',
  (missionId: MissionId | undefined, notices: NoticeListEntry[], type: NoticeContainerTypes) => ({
    payload: { missionId, notices, type },
  }),
);
export const updateNoticeListError = createAction(
  'update_notice_list_error',
  (missionId: MissionId | undefined, error: string, type: NoticeContainerTypes) => ({
    payload: { missionId, error, type },
  }),
);
