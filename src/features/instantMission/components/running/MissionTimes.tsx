import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { divideTime } from '@/core/durations';
import { formatOrgDate, formatOrgTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { calcDuration } from '@/features/missions/rules/flights/durations';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { DurationEditor } from '@/features/sortie/components/duration/DurationEditor';
import { Stopwatch } from '@/features/sortie/components/flight/Stopwatch';
import { correctInstantDuration } from '../../actions';
import { getShownTimes } from '../../rules/screen/times';
import type { InstantMissionResult } from '../../types';
import { DialogIcon } from '../parts';
import { getRunningRecord } from '../selectors';
import { GAP, shared, THEME } from '../styles';

type Timed = { label: string; instant: string | null | undefined };

const useTimeAndDate = (instant: Timed['instant']) => {
  const { dateFormats, timezone } = useOrgDateFormatting();
  const zone = useSelector(getRunningRecord)?.timeZone || timezone;
  return { time: formatOrgTime(instant, dateFormats, zone), date: formatOrgDate(instant, dateFormats, zone) };
};

const Labelled = ({ label, children }: { label: string; children: ReactNode }) => (
  <View style={styles.labelled}>
    <Text style={shared.label}>{label}</Text>
    <View style={[shared.box, shared.row]}>{children}</View>
  </View>
);

const TimeRow = ({ label, instant }: Timed) => {
  const { time, date } = useTimeAndDate(instant);
  if (!instant) return null;
  return (
    <Labelled label={label}>
      <Text style={[styles.value, shared.fill]}>{time}</Text>
      <View style={styles.rule} />
      <Text style={[styles.value, shared.fill]}>{date}</Text>
    </Labelled>
  );
};

const TimeColumn = ({ label, instant }: Timed) => {
  const { time, date } = useTimeAndDate(instant);
  return (
    <View style={styles.timeColumn}>
      <Text style={commonFonts.textRegularDp14Gray2}>{label}</Text>
      <Text style={styles.value}>{time}</Text>
      <Text style={commonFonts.textRegularDp14Black}>{date}</Text>
    </View>
  );
};

export const FlightTimer = () => {
  const running = useSelector(getInstantMissionResult);
  const record = useSelector(getRunningRecord);
  const start = running?.status === MissionStatus.FLYING && getShownTimes(running, record).start;
  if (!start) return null;
  return (
    <Labelled label="Duration">
      {running.landingTime ? (
        // The timer stops at the landing, even if that was refused.
        <Text role="timer" style={styles.timer}>
          {calcDuration(start, running.landingTime)}
        </Text>
      ) : (
        <Stopwatch key={start} startTime={start} options={{ text: styles.timer }} />
      )}
    </Labelled>
  );
};

export const MissionTimes = ({ running }: { running: InstantMissionResult }) => {
  const { isLandscape } = useWindow();
  const dispatch = useDispatch();
  const { startRow, start, end, seconds } = getShownTimes(running, useSelector(getRunningRecord));
  const hasLanded = running.status === MissionStatus.DONE_FLYING;

  return (
    <>
      {!hasLanded && <TimeRow label="Start Time" instant={startRow} />}
      {/* In landscape the timer is above the buttons, where it is visible without scrolling. */}
      {!isLandscape && <FlightTimer />}
      <TimeRow label="End Time" instant={end} />
      {hasLanded && (
        <View style={styles.card}>
          <Text accessibilityRole="header" style={styles.band}>
            Mission Duration
          </Text>
          <View style={styles.cardContent}>
            <Text style={commonFonts.textRegularDp14Gray2}>Duration</Text>
            <DurationEditor
              showUnits
              duration={divideTime(seconds)}
              header="Edit Duration"
              icon={<DialogIcon name="pencil-alt" />}
              color={THEME}
              onSave={(duration) => dispatch(correctInstantDuration(running.id, duration))}
            />
            <View style={shared.row}>
              <TimeColumn label="Start Time" instant={start} />
              <TimeColumn label="End Time" instant={end} />
            </View>
          </View>
        </View>
      )}
    </>
  );
};

const styles = StyleSheet.create({
  labelled: { gap: moderateScale(8) },
  value: { ...commonFonts.textMediumDp16Black, textAlign: 'center' },
  timer: { ...commonFonts.textMediumDp20Black, fontSize: moderateScale(36), fontVariant: ['tabular-nums'] },
  rule: { width: 1, alignSelf: 'stretch', backgroundColor: appColors.separatingLine },
  card: { borderRadius: moderateScale(10), overflow: 'hidden', backgroundColor: appColors.inputBackground },
  band: { ...commonFonts.textBoldDp18White, padding: GAP, backgroundColor: THEME },
  cardContent: { padding: GAP, gap: GAP },
  timeColumn: { flex: 1, alignItems: 'center' },
});
