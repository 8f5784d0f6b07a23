import { isEqual } from 'es-toolkit';
import type { MissionNoticeAcknowledgement } from '@/features/missions/types';
import {
  type MissionNotice,
  type NoticeContainer,
  type NoticeCriteria,
  type NoticeListEntry,
  NoticeRelevance,
  NoticeStatus,
  OperatingRequirement,
} from '@/features/notices/types';

export const activeNoticesForMissionPlanning = (container: NoticeContainer | undefined): NoticeListEntry[] =>
  container?.notices?.filter(({ status }) => status === NoticeStatus.ACTIVE) ?? [];

const applicableNotices = (entries: MissionNotice[]) =>
  entries.filter(
    ({ status, notice }) => status !== NoticeRelevance.NOT_RELEVANT && notice.status === NoticeStatus.ACTIVE,
  );

/** The facts about a notice that decide whether the crew may start or take off. */
type Candidate = { requirement: OperatingRequirement; isAccepted: boolean };

export const candidatesBeforeStart = (notices: NoticeListEntry[]): Candidate[] =>
  notices.map((notice) => ({
    requirement: notice.operatingRequirement,
    isAccepted: Boolean(notice.acknowledgementTime),
  }));

/**
 * `entries` must have the requirements that apply to this mission. An acknowledgement by one person counts for the
 * whole crew.
 */
export const candidatesBeforeFlying = (entries: MissionNotice[], own: MissionNoticeAcknowledgement[]): Candidate[] =>
  applicableNotices(entries).map(({ notice: { id, operatingRequirement }, acknowledgementList }) => ({
    requirement: operatingRequirement,
    isAccepted:
      acknowledgementList?.some(({ acknowledgementTime }) => acknowledgementTime) ||
      own.some(({ noticeId, acknowledged }) => noticeId === id && acknowledged),
  }));

const areNoticesAccepted = (candidates: Candidate[]) =>
  candidates.every(({ requirement, isAccepted }) => requirement !== OperatingRequirement.ACKNOWLEDGE || isAccepted);

export const validateNoticeState = (candidates: Candidate[]): boolean =>
  !candidates.some(({ requirement }) => requirement === OperatingRequirement.BLOCK) && areNoticesAccepted(candidates);

/**
 * Milliseconds for which the last answer about the notices still counts. Each airspace check asks about a new hour,
 * and the next answer takes a moment.
 */
const ANSWER_LIFE = 5 * 60_000;

const isSameArea = (held: NoticeCriteria | undefined, asked: NoticeCriteria): held is NoticeCriteria =>
  held !== undefined && isEqual({ ...held, time: null }, { ...asked, time: null });

/** Whether the crew has to wait for the notices. `givenUp` is a question that nobody has answered in time. */
export const isAwaitingNotices = (
  asked: NoticeCriteria,
  { answered, givenUp }: { answered?: NoticeCriteria; givenUp?: NoticeCriteria },
): boolean => {
  const startOf = ({ time }: NoticeCriteria) => Date.parse(time?.start ?? '');
  const isKnown = isSameArea(answered, asked) && Math.abs(startOf(asked) - startOf(answered)) < ANSWER_LIFE;
  return !isKnown && !isSameArea(givenUp, asked);
};
