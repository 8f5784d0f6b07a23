import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgTime, NOT_AVAILABLE } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { wallClock } from '@/core/zones';
import { getReasonTitle, isInDaylight } from '../../rules/card/outcomes';
import { getStateText } from '../../rules/texts';
import { getAirspaceCheckParameters, getAirspaceCheckResult, getCheckpointTimeZone } from '../../selectors';
import type { RuleReason } from '../../types';

type Props = {
  number: number;
  reason?: RuleReason;
  color: string;
  /** The content for a reason of the type DAYTIME. */
  daytime: ReactNode;
  hasChevron?: boolean;
  /** Opens the details behind the reason, if there are any. */
  onPress?: () => void;
};

const { black, white, exclamationYellow, screenBackgroundColor, unserviceableRed } = appColors;

type Span = [start?: string, end?: string];
type Write = (time?: string) => string;
type SunTimesProps = { plan: Span; day: Span; write: Write; writePlanStart?: Write };

/** The planned times next to the times of civil twilight. */
export const SunTimes = ({ plan: [start, end], day, write, writePlanStart = write }: SunTimesProps) => {
  const planned = (time?: string) => [styles.bold, !isInDaylight(time, ...day) && { color: unserviceableRed }];
  return (
    <>
      <View style={styles.texts}>
        <Text style={planned(start)}>{`Plan Start: ${writePlanStart(start)}`}</Text>
        <Text style={styles.bold}>{`Day Start: ${write(day[0])}`}</Text>
      </View>
      <View style={styles.texts}>
        <Text style={planned(end)}>{`Plan End: ${write(end)}`}</Text>
        <Text style={styles.bold}>{`Day End: ${write(day[1])}`}</Text>
      </View>
    </>
  );
};

/** The sun times as the result card writes them. */
export const Daytime = ({ isLandscape }: { isLandscape: boolean }) => {
  const { startTime, endTime } = useSelector(getAirspaceCheckParameters) ?? {};
  const day = useSelector(getAirspaceCheckResult)?.sunsetAndRise?.results;
  const zone = useSelector(getCheckpointTimeZone);
  const { dateFormats } = useOrgDateFormatting();

  const long = (time?: string) => (isLandscape && !zone ? NOT_AVAILABLE : formatOrgTime(time, dateFormats, zone));
  const short = (time?: string) => {
    const clock = time && zone ? wallClock(time, zone) : undefined;
    return clock?.isValid() ? clock.format('HH:mm') : NOT_AVAILABLE;
  };
  return (
    <SunTimes
      plan={[startTime, endTime]}
      day={[day?.civil_twilight_begin, day?.civil_twilight_end]}
      write={isLandscape ? short : long}
      writePlanStart={long}
    />
  );
};

export const ReasonRow = ({ number, reason, color, daytime, onPress, hasChevron = Boolean(onPress) }: Props) => {
  const onColor = color === exclamationYellow ? black : white;
  const isActive = reason?.state === 'ACTIVATED';
  const title = reason && getReasonTitle(reason);
  return (
    <TouchableOpacity
      accessibilityRole={onPress && 'button'}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.row, { borderColor: color }]}
    >
      <View style={[styles.strip, { backgroundColor: color }]}>
        <Text style={[styles.bold, { color: onColor }]}>{number}</Text>
      </View>
      <View style={styles.content}>
        {reason?.type === 'DAYTIME' ? (
          daytime
        ) : (
          <>
            <View style={styles.texts}>
              {title && <Text style={styles.bold}>{title}</Text>}
              {reason?.name ? <Text style={commonFonts.textRegularDp14Black}>{reason.name}</Text> : null}
            </View>
            {hasChevron && <IconFA name="chevron-right" type="FontAwesome6" color={appColors.gray2} />}
          </>
        )}
      </View>
      <View style={[styles.strip, reason?.state && { backgroundColor: isActive ? color : screenBackgroundColor }]}>
        <Text style={[styles.state, { color: isActive ? onColor : black }]}>{getStateText(reason?.state)}</Text>
      </View>
    </TouchableOpacity>
  );
};

const HEIGHT = moderateScale(72);

const styles = StyleSheet.create({
  row: { minHeight: HEIGHT, flexDirection: 'row', borderWidth: 1, borderRadius: moderateScale(8), overflow: 'hidden' },
  strip: { width: '10%', alignItems: 'center', justifyContent: 'center' },
  content: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: moderateScale(6), padding: moderateScale(8) },
  texts: { flex: 1, gap: moderateScale(4) },
  bold: commonFonts.textBoldDp14Black,
  state: {
    ...commonFonts.textBoldDp12Black,
    position: 'absolute',
    width: HEIGHT,
    textAlign: 'center',
    transform: [{ rotate: '270deg' }],
  },
});
