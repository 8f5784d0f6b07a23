import { use, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { Button, ItemButton } from '@/components/buttons';
import { DataTimePicker } from '@/components/inputs/DataTimePicker';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { COLLECT_ALL_FILES_PROCESS } from '@/core/constants/analyticsEvents';
import { getDefaultTimezone } from '@/core/general';
import { formatOrgDate } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { instantOf, wallClock } from '@/core/zones';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import { searchHistoricalFlightLog, updateHistoricalFlightStatus } from '../../actions';
import { HistoricalFlightsStatus } from '../../types';

/** From the first second of one day to the last second of another, on the device's clock. */
export type Period = { start?: Date; end?: Date };
type Side = keyof Period;

const SIDES = {
  start: { label: 'Start Date', time: '00:00:00' },
  end: { label: 'End Date', time: '23:59:59' },
};

const edgeOfDay = (day: Date, side: Side) => {
  const zone = getDefaultTimezone();
  return instantOf(`${wallClock(day, zone).format('YYYY-MM-DD')}T${SIDES[side].time}`, zone);
};

/**
 * The limits and the first value of the date picker. The value lies within the limits, because the picker returns it
 * if the user confirms without choosing.
 */
const choicesFor = (side: Side, period: Period) => {
  const now = new Date();
  const firstDay = instantOf('2010-01-01T00:00:00', getDefaultTimezone());
  const minimumDate = (side === 'end' && period.start) || firstDay;
  const maximumDate = side === 'start' && period.end && period.end < now ? period.end : now;
  const chosen = period[side];
  return { minimumDate, maximumDate, value: chosen && chosen < maximumDate ? chosen : maximumDate };
};

export const DateSelection = ({ period, onChange }: { period: Period; onChange: (period: Period) => void }) => {
  const dispatch = useDispatch();
  const { mixpanel } = use(MixpanelContext);
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const [picker, setPicker] = useState<{ side: Side; choices: ReturnType<typeof choicesFor> }>();
  const { start, end } = period;

  const search = () => {
    if (!start || !end) return;
    genericEventLogging(mixpanel, COLLECT_ALL_FILES_PROCESS, { action: 'historical_flight_log_searching' });
    dispatch(updateHistoricalFlightStatus(HistoricalFlightsStatus.SEARCHING));
    dispatch(searchHistoricalFlightLog(start.toISOString(), end.toISOString()));
  };

  return (
    <>
      {(['start', 'end'] as const).map((side) => (
        <ItemButton
          key={side}
          name={period[side] ? formatOrgDate(period[side], dateFormats) : SIDES[side].label}
          subtitle={period[side] && SIDES[side].label}
          completed={Boolean(period[side])}
          initialIcon="calendar"
          fulfilledIcon="calendar"
          backgroundColor={period[side] ? appColors.brandPrimaryDarker : appColors.defaultRefreshIconColor}
          onPress={() => setPicker({ side, choices: choicesFor(side, period) })}
          style={{ backgroundColor: appColors.white }}
        />
      ))}
      <Button title="Search" color={appColors.brandPrimaryDarker} disabled={!start || !end} onPress={search} />
      {picker && (
        <DataTimePicker
          isVisible
          isDateMode
          {...picker.choices}
          onDatePickerDone={(day) => {
            onChange({ ...period, [picker.side]: edgeOfDay(day, picker.side) });
            setPicker(undefined);
          }}
          onDatePickerCancel={() => setPicker(undefined)}
        />
      )}
    </>
  );
};
