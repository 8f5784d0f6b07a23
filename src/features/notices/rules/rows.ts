import { LOTAM_AUDIENCE } from '@/core/constants/notices';
import type { MissionNoticeAcknowledgement } from '@/features/missions/types';
import { type MissionNotice, type Notice, type NoticeListEntry, NoticeRelevance, OperatingRequirement } from '../types';
import { findOwnAcknowledgement } from './findOwnAcknowledgement';
import { isLotamAcknowledgedOnServer } from './isLotamAcknowledgedOnServer';

/** The content of a notice's row in a list. */
export type NoticeRowContent = {
  noticeId: number;
  subject: string;
  /** The first line is next to `word`. */
  lines: string[];
  word: 'Blocked' | 'Acknowledged' | 'Ack. Required' | 'Not Required' | '';
  tone: 'required' | 'done' | 'hidden';
  /** Whether the row has a red frame and chevron. */
  isFramed: boolean;
};

/** The user who reads the list, and the acknowledgements that the device has stored for the open mission. */
export type Reader = { personId: number | undefined; acknowledgements: MissionNoticeAcknowledgement[] };

const { ACKNOWLEDGE, BLOCK } = OperatingRequirement;

const hasLocally = ({ acknowledgements, personId }: Reader, noticeId: number) =>
  Boolean(findOwnAcknowledgement(acknowledgements, noticeId, personId)?.acknowledged);

const hasOnMission = (reader: Reader, { notice, acknowledgementList }: MissionNotice) =>
  hasLocally(reader, notice.id) ||
  (notice.operatingRequirement === ACKNOWLEDGE &&
    Boolean(acknowledgementList?.some(({ personId }) => personId === reader.personId)));

const toRow = (
  { id, subject, noticeType, operatingRequirement }: Notice,
  isAcknowledged: boolean,
): NoticeRowContent => {
  const row = { noticeId: id, subject, lines: [noticeType?.name ?? ''], isFramed: false };
  if (operatingRequirement === BLOCK) return { ...row, word: 'Blocked', tone: 'required', isFramed: true };
  if (operatingRequirement !== ACKNOWLEDGE)
    return { ...row, word: 'Not Required', tone: isAcknowledged ? 'done' : 'hidden' };
  return isAcknowledged
    ? { ...row, word: 'Acknowledged', tone: 'done' }
    : { ...row, word: 'Ack. Required', tone: 'required' };
};

export const toMissionRow = (entry: MissionNotice, reader: Reader): NoticeRowContent => {
  const row = { ...toRow(entry.notice, hasOnMission(reader, entry)), isFramed: false };
  if (row.word !== 'Not Required') return row;
  return { ...row, word: row.tone === 'done' ? 'Acknowledged' : '' };
};

/** The row in the mission's details. It only tells about acknowledgements, even if the notice blocks the mission. */
export const toPanelRow = (entry: MissionNotice, reader: Reader): NoticeRowContent => {
  const { notice } = entry;
  const asked = notice.operatingRequirement === BLOCK ? OperatingRequirement.NONE : notice.operatingRequirement;
  return toRow({ ...notice, operatingRequirement: asked }, hasOnMission(reader, entry));
};

type Planning = Reader & {
  /** The notices of the plan as they are now. */
  planned: NoticeListEntry[];
  /** The notices that the server has listed on the open mission. */
  listed: MissionNotice[];
};

export const toPlanRow = (given: NoticeListEntry, { planned, listed, ...reader }: Planning): NoticeRowContent => {
  const id = Number(given.id);
  const entry = { ...given, ...planned.find((notice) => notice.id === id), id };
  const applicable = listed.filter(({ status }) => status === NoticeRelevance.APPLICABLE);
  return toRow(
    entry,
    entry.acknowledged || hasLocally(reader, id) || isLotamAcknowledgedOnServer(applicable, id, reader.personId),
  );
};

export const toAirspaceRow = (entry: NoticeListEntry, reader: Reader): NoticeRowContent => ({
  ...toRow(entry, entry.acknowledged || hasLocally(reader, entry.id)),
  lines: [LOTAM_AUDIENCE[entry.audience] ?? '', entry.noticeType?.name ?? ''],
});

export const getBlockerMessage = (rows: NoticeRowContent[]): string | undefined => {
  const { length } = rows.filter(({ word }) => word === 'Blocked');
  if (length === 0) return undefined;
  return `There ${length === 1 ? 'is a LOTAM' : 'are LOTAMs'} over the operating area preventing this mission from proceeding`;
};
