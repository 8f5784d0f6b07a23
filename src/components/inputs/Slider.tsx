import PlatformSlider from '@react-native-community/slider';
import { clamp, round } from 'es-toolkit';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { onKeys } from './onKeys';

type Props = {
  /** For screen readers. */
  label: string;
  value: number;
  /** A text that a screen reader says instead of the number. */
  valueText?: string;
  min: number;
  max: number;
  /** The size of a step, counted from `min`. The last step is shorter if the range is no multiple of it. */
  step?: number | null;
  disabled?: boolean;
  color?: string;
  /** Called when the knob is released at another value, or moved by a key or a screen reader. */
  onChange: (value: number) => void;
  style?: StyleProp<ViewStyle>;
};

/** Removes rounding errors, so that three steps of 0.1 are 0.3. */
const exact = (value: number) => round(value, 8);

const ACTIONS = [{ name: 'increment' }, { name: 'decrement' }];

export const Slider = ({ label, value, valueText, min, max, disabled, onChange, style, ...props }: Props) => {
  const { color = appColors.continueBlue } = props;
  const step = props.step && props.step > 0 ? props.step : 1;
  // The platform's slider gets whole numbers only: Android, iOS and browsers each round fractions in their own way.
  const last = Math.max(Math.ceil(exact((max - min) / step)), 1);
  const position = value >= max ? last : clamp(Math.round((value - min) / step) || 0, 0, last);

  const moveTo = (wanted: number) => {
    const reached = Math.min(exact(min + clamp(Math.round(wanted), 0, last) * step), max);
    if (!disabled && reached !== value) onChange(reached);
  };
  const up = () => moveTo(position + 1);
  const down = () => moveTo(position - 1);

  return (
    <View
      accessible
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      aria-disabled={disabled}
      aria-valuemin={0}
      aria-valuemax={last}
      aria-valuenow={position}
      aria-valuetext={valueText ?? String(value)}
      accessibilityActions={ACTIONS}
      onAccessibilityAction={({ nativeEvent }) => (nativeEvent.actionName === 'increment' ? up() : down())}
      tabIndex={disabled ? -1 : 0}
      {...onKeys({
        ArrowRight: up,
        ArrowUp: up,
        ArrowLeft: down,
        ArrowDown: down,
        Home: () => moveTo(0),
        End: () => moveTo(last),
      })}
      style={style}
    >
      <View aria-hidden>
        <PlatformSlider
          minimumValue={0}
          maximumValue={last}
          step={1}
          value={position}
          disabled={disabled}
          tapToSeek
          onSlidingComplete={moveTo}
          minimumTrackTintColor={disabled ? appColors.gray2 : color}
          maximumTrackTintColor={appColors.gray3}
          thumbTintColor={disabled ? appColors.gray2 : color}
          style={styles.rail}
        />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({ rail: { height: 48 } });
