import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { numberToString } from '@/core/durations';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { readDurationDigits } from '../../rules/durationKeys';

type Props = {
  /** Up to six digits. The parent stores them and applies each key with `typeDurationKey`. */
  value: string;
  onValueChange: (key: string) => void;
  buttonColor?: string;
};

const KEYS = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
  ['AC', '0', 'B'],
];

export const DurationInput = ({ value, onValueChange, buttonColor = appColors.buttonColor }: Props) => {
  const { hours, minutes, seconds } = readDurationDigits(value);
  return (
    <View style={styles.frame}>
      <Text accessibilityLiveRegion="polite" style={styles.display}>
        {numberToString(hours)}
        <Text style={styles.unit}>h </Text>
        {numberToString(minutes)}
        <Text style={styles.unit}>m </Text>
        {numberToString(seconds)}
        <Text style={styles.unit}>s</Text>
      </Text>
      {KEYS.map((row) => (
        <View key={row[0]} style={styles.row}>
          {row.map((key) => (
            <Button
              key={key}
              autoHeight
              isRepeatable
              title={key === 'B' ? undefined : key}
              accessibilityLabel={key === 'B' ? 'Backspace' : key}
              color={buttonColor}
              onPress={() => onValueChange(key)}
              style={styles.key}
              titleStyle={commonFonts.textMediumDp24White}
            >
              {key === 'B' && (
                <IconFA
                  type="MaterialCommunityIcons"
                  name="backspace-outline"
                  size={moderateScale(26)}
                  color={getTextColorOnFill(buttonColor)}
                />
              )}
            </Button>
          ))}
        </View>
      ))}
    </View>
  );
};

const GAP = moderateScale(6);

const styles = StyleSheet.create({
  frame: { flexGrow: 1, width: '90%', maxWidth: moderateScale(360), justifyContent: 'center', gap: GAP },
  display: { ...commonFonts.textBoldDp30Gray1, textAlign: 'center', fontVariant: ['tabular-nums'] },
  unit: commonFonts.textRegularDp16Gray1,
  row: { flexDirection: 'row', flexGrow: 1, minHeight: 44, maxHeight: moderateScale(80), gap: GAP },
  key: { flex: 1, justifyContent: 'center', paddingVertical: 0 },
});
