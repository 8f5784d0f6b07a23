import dayjs from 'dayjs';
import { offsetAt, wallClock } from '@/core/zones';
import { type Notice, NoticeStatus } from '@/features/notices/types';
import type { AirspaceCheckParameters } from '../types';

const TO_THE_SECOND = 'YYYY-MM-DDTHH:mm:ss';

/** "2024-05-01T13:04:05+10:00"; without a zone, or with an unknown one, "2024-05-01T03:04:05Z". */
export const toCheckTime = (instant: dayjs.ConfigType, zone?: string | null): string => {
  const offset = zone ? offsetAt(instant, zone) : Number.NaN;
  if (!zone || Number.isNaN(offset)) return `${dayjs.utc(instant).format(TO_THE_SECOND)}Z`;
  const distance = dayjs.utc(Math.abs(offset) * 60_000).format('HH:mm');
  return `${wallClock(instant, zone).format(TO_THE_SECOND)}${offset < 0 ? '-' : '+'}${distance}`;
};

/** The time for which the map's notices are fetched, and a test that tells which ones to keep. */
export const getNoticeWindow = ({ startTime, endTime }: Partial<AirspaceCheckParameters> = {}) => {
  const start = dayjs.utc(startTime || undefined);
  const end = endTime ? dayjs.utc(endTime) : start.endOf('day');
  return {
    time: { start: start.startOf('day').toISOString(), end: end.toISOString() },
    isInForce: (notice: Notice) =>
      notice.status === NoticeStatus.ACTIVE &&
      Boolean(notice.startTime) &&
      !(dayjs.utc(notice.startTime).startOf('day').isAfter(start) && dayjs.utc(notice.startTime).isAfter(end)) &&
      !(notice.endTime && dayjs.utc(notice.endTime).isBefore(start)),
  };
};
