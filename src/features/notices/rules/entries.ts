import type { Geometry } from 'geojson';
import { type MissionNotice, type Notice, type NoticeListEntry, NoticeRelevance, OperatingRequirement } from '../types';
import { resolveAutomaticOperatingRequirement, resolveOfflineNoticeStatus } from './matching';

export const asUnacknowledged = <N extends Notice>(notice: N) => ({
  ...notice,
  noticeId: notice.id,
  acknowledged: false,
  acknowledgementTime: '',
});

export const withResolvedRequirement = <N extends Notice>(notice: N, searchGeometries: Geometry[]): N => ({
  ...notice,
  operatingRequirement: resolveAutomaticOperatingRequirement(notice, searchGeometries),
});

export const relevantOf = (entries: MissionNotice[] | null | undefined): MissionNotice[] =>
  (entries ?? []).filter((entry) => entry?.notice && entry.status !== NoticeRelevance.NOT_RELEVANT);

/** Whether a notice forbids a mission. The server may have judged so even if the notice itself leaves it open. */
export const forbidsFlying = ({ status, notice }: MissionNotice) =>
  status === NoticeRelevance.BLOCK || notice.operatingRequirement === OperatingRequirement.BLOCK;

/** The entry with the requirement that applies in this area: never AUTOMATIC, and BLOCK if the server has said so. */
export const withBindingRequirement = (entry: MissionNotice, searchGeometries: Geometry[]): MissionNotice => ({
  ...entry,
  notice: forbidsFlying(entry)
    ? { ...entry.notice, operatingRequirement: OperatingRequirement.BLOCK }
    : withResolvedRequirement(entry.notice, searchGeometries),
});

/** Turns a notice into an entry like those that the server adds to a mission. */
export const toMissionNotice = (
  entry: NoticeListEntry,
  searchGeometries: Geometry[],
  personId: number | undefined,
): MissionNotice => ({
  notice: withResolvedRequirement(entry, searchGeometries),
  status: resolveOfflineNoticeStatus(entry, searchGeometries),
  acknowledgementList:
    entry.acknowledged && personId !== undefined ? [{ personId, acknowledgementTime: entry.acknowledgementTime }] : [],
});
