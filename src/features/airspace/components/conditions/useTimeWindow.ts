import { useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { AIRSPACE_CHECK_RESULT } from '@/core/constants/analyticsEvents';
import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { updateGeneralMissionDetails } from '@/features/planMission/actions/draft';
import { isOverdue } from '@/features/planMission/rules/form/footer';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { PlanMissionTitles } from '@/features/planMission/types';
import { updateAirspaceCheckSettingTime } from '../../actions';
import { secondsOf, type TimeWindow, toWholeSeconds, windowFromNow } from '../../rules/card/timeWindow';
import { toDatePickerFormatValue } from '../../rules/texts';
import { getAirspaceCheckParameters, getCheckpointTimeZone } from '../../selectors';
import { useAirspaceEvent } from '../useAirspaceEvent';

const { TITLE_PLANNED_TIME, TITLE_ESTIMATED_TIME } = PlanMissionTitles;

/** The choice of the check's time window. Picked times are held until they are saved. */
export const useTimeWindow = (refresh: () => void) => {
  const dispatch = useDispatch();
  const log = useAirspaceEvent(AIRSPACE_CHECK_RESULT);
  const { startTime, endTime } = useSelector(getAirspaceCheckParameters) ?? {};
  const timeZone = useSelector(getCheckpointTimeZone);
  const plan = useSelector(getNewMissionDetails);
  const { params } = useRoute();
  // A plan's check takes its window from the plan, so the choices are written there too.
  const isPlanning = params && 'previousRouteName' in params && params.previousRouteName === 'planMission';

  const [picked, setPicked] = useState<Partial<TimeWindow>>({});
  const now = windowFromNow(0).startTime;
  const held: TimeWindow = { startTime: startTime ?? now, endTime: endTime ?? now, ...picked };
  const [picking, setPicking] = useState<keyof TimeWindow>();
  const [isCustomDate, setIsCustomDate] = useState(false);

  const onTimePickerChange = (time: Date) => {
    if (!picking) return;
    setPicking(undefined);
    setIsCustomDate(true);
    setPicked({ ...picked, [picking]: toWholeSeconds(time) });
  };

  const writeStartToPlan = (window: TimeWindow) =>
    dispatch(updateGeneralMissionDetails(TITLE_PLANNED_TIME, new Date(window.startTime).toISOString()));

  return {
    held,
    isCustomDate,
    pick: setPicking,
    picker: {
      isVisible: Boolean(picking),
      timeZone,
      value: picking && toDatePickerFormatValue(timeZone, held[picking]),
      minimumDate: picking === 'endTime' ? toDatePickerFormatValue(timeZone, held.startTime) : undefined,
      onDatePickerDone: onTimePickerChange,
      onDatePickerCancel: () => setPicking(undefined),
    },
    onTimeSelect: (hours: number) => {
      log('next_hour(s)_selected', { duration: hours });
      setIsCustomDate(false);
      setPicked({});
      const next = windowFromNow(hours);
      dispatch(updateAirspaceCheckSettingTime(next.startTime, next.endTime, hours));
      if (isPlanning) {
        const missionEstimatedTime = hours * SECONDS_IN_AN_HOUR;
        // A plan for later keeps its start. One that would be overdue with the new duration begins now.
        if (isOverdue({ ...plan, missionEstimatedTime }, Date.now())) writeStartToPlan(next);
        dispatch(updateGeneralMissionDetails(TITLE_ESTIMATED_TIME, missionEstimatedTime));
      }
      refresh();
    },
    cancel: () => {
      log('custom_time_cancelled');
      setPicked({});
    },
    save: () => {
      log('custom_time_applied');
      setPicked({});
      dispatch(updateAirspaceCheckSettingTime(held.startTime, held.endTime, null));
      if (isPlanning) {
        writeStartToPlan(held);
        dispatch(updateGeneralMissionDetails(TITLE_ESTIMATED_TIME, secondsOf(held)));
      }
      refresh();
    },
  };
};
