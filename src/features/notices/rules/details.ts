import { capitaliseWords } from '@/core/general';
import type { MissionNotice, Notice, NoticeListEntry } from '../types';
import { Audience, type HeightLimit, Importance, NoticeStatus, OperatingRequirement } from '../types';
import { forbidsFlying } from './entries';
import { findOwnAcknowledgement } from './findOwnAcknowledgement';
import { isMissionNotice, noticeOf } from './ranking';
import type { Reader } from './rows';

export const OperatingRequirementLabel: Record<OperatingRequirement, string> = {
  [OperatingRequirement.NONE]: 'None',
  [OperatingRequirement.ACKNOWLEDGE]: 'Acknowledge',
  [OperatingRequirement.BLOCK]: 'Blocked',
  [OperatingRequirement.AUTOMATIC]: 'Automatic',
};

export const AudienceLabel: Record<Audience, string> = {
  [Audience.GENERAL]: 'General',
  [Audience.FLIGHT_OPERATIONS]: 'Flight Operations',
};

export const ImportanceLabel: Record<Importance, string> = {
  [Importance.LOW]: 'Low',
  [Importance.MEDIUM]: 'Medium',
  [Importance.HIGH]: 'High',
};

const describeLimit = (limit: HeightLimit | null, withoutOne: string) =>
  limit?.height === undefined || limit.height === null
    ? withoutOne
    : [String(limit.height), limit.units, limit.datum].filter(Boolean).join(' ');

export const getNoticeInfoRows = (notice: Notice, formatTime: (time: string) => string) => {
  const { audience, startTime, endTime, operatingRequirement } = notice;
  const openEnd = startTime ? '[PERM]' : '';
  return Object.entries({
    Type: notice.noticeType?.name,
    'Upper Limit': describeLimit(notice.upperLimit, 'Unlimited'),
    'Lower Limit': describeLimit(notice.lowerLimit, 'SFC'),
    Priority: ImportanceLabel[notice.importance],
    'Point Of Contact': notice.pointOfContact,
    'Phone Number': notice.pointOfContactPhoneNumber,
    Audience: (AudienceLabel[audience] ?? audience)?.replace('_', ' ').trim(),
    'Start Time': startTime && formatTime(startTime),
    'End Time': endTime ? formatTime(endTime) : openEnd,
    'Operating Requirement': OperatingRequirementLabel[operatingRequirement] ?? operatingRequirement,
  }).map(([label, value]) => ({ label, value: capitaliseWords(value) }));
};

type Opened = { noticeId: number; forPlanMission: boolean; forAirspace: boolean; isSavedMission: boolean };

type Lists = {
  /** The notices that the device has found for the mission from which the details were opened. */
  planned: NoticeListEntry[];
  airspace: NoticeListEntry[];
  /** The notices that the server has listed on the open mission. */
  listed: MissionNotice[] | null | undefined;
};

/** The content of the details screen; undefined if no list has the notice. */
export const findNoticeDetails = (opened: Opened, lists: Lists, { personId, acknowledgements }: Reader) => {
  const { noticeId, forAirspace } = opened;
  const isPlanning = opened.forPlanMission && !forAirspace;
  const matched = lists.planned.find(({ id }) => id === noticeId);
  const planned = isPlanning && matched?.status === NoticeStatus.ACTIVE ? matched : undefined;
  const listed =
    isPlanning && !opened.isSavedMission ? undefined : lists.listed?.find((entry) => entry?.notice?.id === noticeId);
  const record = (forAirspace ? lists.airspace.find(({ id }) => id === noticeId) : listed) ?? matched;
  if (!record) return undefined;

  const isRecorded = isMissionNotice(record)
    ? record.acknowledgementList?.find((entry) => entry.personId === personId)?.acknowledgementTime
    : record.acknowledged;
  const isBlocking = [planned, noticeOf(record)].some(
    (notice) => notice?.operatingRequirement === OperatingRequirement.BLOCK,
  );
  return {
    // In a plan, the notice has the requirement that applies to the planned area.
    notice: planned ?? noticeOf(record),
    forbidsFlying: isBlocking || (!planned && isMissionNotice(record) && forbidsFlying(record)),
    canAcknowledge: !forAirspace && !isBlocking,
    isAcknowledged: Boolean(
      isRecorded || planned?.acknowledged || findOwnAcknowledgement(acknowledgements, noticeId, personId)?.acknowledged,
    ),
  };
};
