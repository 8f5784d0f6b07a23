import { createSelector } from '@reduxjs/toolkit';
import { useSelector } from 'react-redux';
import { formatOrgDate, formatOrgDateTime, formatOrgDateTimeRange, formatOrgTime, type Instant } from '@/core/orgDates';
import { getSelectedOrgDateFormats, getSelectedOrgTimeZone } from '@/features/missions/selectors/list';

const getOrgDateFormatting = createSelector(
  [getSelectedOrgDateFormats, getSelectedOrgTimeZone],
  (dateFormats, timezone) => ({
    formatDate: (instant: Instant) => formatOrgDate(instant, dateFormats, timezone),
    formatDateTime: (instant: Instant) => formatOrgDateTime(instant, dateFormats, timezone),
    formatTime: (instant: Instant) => formatOrgTime(instant, dateFormats, timezone),
    formatDateTimeRange: (start: Instant, end: Instant) => formatOrgDateTimeRange(start, end, dateFormats, timezone),
    dateFormats,
    timezone,
  }),
);

/** Dates and times as the selected organisation writes them. The functions stay the same until its settings change. */
export const useOrgDateFormatting = () => useSelector(getOrgDateFormatting);
