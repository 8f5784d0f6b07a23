import { useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { getDummyFlightLogging } from '@/features/missionDetails/selectors';
import { millisecondToHMS } from '@/features/missions/rules/flights/durations';

const TICK = 500;
const CALL_INTERVAL = 2000;

type Props = {
  startTime: string | null | undefined;
  options?: { container?: StyleProp<ViewStyle>; text?: StyleProp<TextStyle> };
  /** Called about every two seconds while `dummyFlightLogging` is set. */
  onInterval?: () => void;
  dummyFlightLogging?: object;
};

const timeSince = (start: number) => millisecondToHMS(Date.now() - start);
const lastFullSecond = () => Math.floor(Date.now() / 1000) * 1000;

/** The time since `startTime`, correct even after the app was in the background. A new start needs a new `key`. */
export const Stopwatch = ({ startTime, options, onInterval, dummyFlightLogging }: Props) => {
  // If another device started the flight and its clock is ahead, the start may be later than now.
  const [start] = useState(() => Math.min(Date.parse(startTime ?? '') || Date.now(), Date.now()));
  const [elapsed, setElapsed] = useState(() => timeSince(start));
  const callIfRecording = useEffectEvent(() => {
    if (dummyFlightLogging) onInterval?.();
    return Boolean(dummyFlightLogging);
  });

  useEffect(() => {
    let lastTime = lastFullSecond();
    const ticker = setInterval(() => {
      if (Date.now() - lastTime > CALL_INTERVAL && callIfRecording()) lastTime = lastFullSecond();
      setElapsed(timeSince(start));
    }, TICK);
    return () => clearInterval(ticker);
  }, [start]);

  return (
    <View style={options?.container}>
      <Text role="timer" style={options?.text ?? styles.text}>
        {elapsed}
      </Text>
    </View>
  );
};

type SortieProps = Pick<Props, 'options' | 'onInterval'> & { sortie: { startTime?: string | null } };

/** The stopwatch of a flight. It also sets the pace for recording a test flight log. */
export const SortieStopwatch = ({ sortie, ...props }: SortieProps) => (
  <Stopwatch {...props} startTime={sortie.startTime} dummyFlightLogging={useSelector(getDummyFlightLogging)} />
);

const styles = StyleSheet.create({
  text: {
    ...commonFonts.textRegularDp22Black, // a lighter font cannot be read in the sun
    fontSize: moderateScale(60),
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
  },
});
