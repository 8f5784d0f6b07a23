import { boundsOf, touch } from '../geometry';
import type { MissionNotice, Notice, Time } from '../types';
import type { MissionRecord, NoticeRecord, World } from '../world';
import type { Acknowledgement } from './commands';
import { now } from './time';

export const noticeFor = (
  { organisationId: _organisationId, acknowledgements, ...notice }: NoticeRecord,
  userId: number,
): Notice => ({ ...notice, currentUserAcknowledgementTime: acknowledgements[userId] ?? null });

export const overlaps = (notice: Pick<Notice, 'startTime' | 'endTime'>, start: Time, end: Time): boolean =>
  Date.parse(notice.startTime) <= Date.parse(end) &&
  (notice.endTime === null || Date.parse(notice.endTime) >= Date.parse(start));

const relevance = {
  BLOCK: 'BLOCK',
  NONE: 'INFORMATIONAL',
  ACKNOWLEDGE: 'APPLICABLE',
  AUTOMATIC: 'APPLICABLE',
} as const;

/** The notices that concern a mission's place and time. */
export const missionNotices = (world: World, mission: MissionRecord, userId: number): MissionNotice[] => {
  const area = boundsOf(mission.location.features.map(({ geometry }) => geometry));
  if (!area) return [];
  const end = new Date(Date.parse(mission.missionDate) + mission.missionEstimatedTime * 1000).toISOString();
  return world.notices
    .filter((notice) => {
      if (notice.organisationId !== mission.organisationId || notice.audience !== 'FLIGHT_OPERATIONS') return false;
      if (notice.status !== 'ACTIVE' || !overlaps(notice, mission.missionDate, end)) return false;
      const place = boundsOf((notice.location ?? []).map(({ geometry }) => geometry));
      return place !== null && touch(place, area);
    })
    .map((notice) => ({
      notice: noticeFor(notice, userId),
      status: relevance[notice.operatingRequirement],
      acknowledgementList: mission.noticeAcknowledgementList
        .filter(({ noticeId }) => noticeId === notice.id)
        .map(({ personId, acknowledgementTime }) => ({ personId, acknowledgementTime })),
    }));
};

export const acknowledge = (world: World, mission: MissionRecord, userId: number, list: Acknowledgement[]): void => {
  for (const { noticeId, acknowledgementTime } of list) {
    const notice = world.notices.find(({ id }) => id === noticeId);
    if (notice?.organisationId !== mission.organisationId) continue;
    const time = acknowledgementTime ?? now();
    notice.acknowledgements[userId] = time;
    mission.noticeAcknowledgementList = [
      ...mission.noticeAcknowledgementList.filter((one) => one.noticeId !== noticeId || one.personId !== userId),
      { noticeId, personId: userId, acknowledged: true, acknowledgementTime: time },
    ];
  }
};
