import { useState } from 'react';
import { Text, TextInput, type TextInputProps } from 'react-native';
import { Slider } from '@/components/inputs/Slider';
import { useTypedNumber } from '@/components/inputs/useTypedNumber';
import { writeNumber } from '@/core/typedNumbers';
import { deviceInfo } from '@/platform/deviceInfo';
import { boundsOf } from '../../rules/controls';
import { toWholeNumber, validateNumberInputProp } from '../../rules/numbers';
import { ControlFrame } from './ControlFrame';
import { fonts, styles } from './styles';
import type { ControlProps } from './types';

type InputProps = TextInputProps & { of: ControlProps };

const Input = ({ of: { inputRef, control, value, viewingMode, onChangeText }, style, ...input }: InputProps) => (
  <TextInput
    ref={inputRef}
    accessibilityLabel={control.label}
    value={value ?? ''}
    readOnly={viewingMode}
    onChangeText={onChangeText}
    style={[fonts.input, styles.textInput, !viewingMode && styles.editable, style]}
    {...input}
  />
);

/** The maximum length of the text. A limit of 0 is ignored, because it would make it impossible to answer. */
const maxLengthOf = ({ control }: ControlProps) => Math.max(toWholeNumber(control.config?.max), 0) || undefined;

export const TextControl = (props: ControlProps) => (
  <ControlFrame {...props}>
    <Input of={props} maxLength={maxLengthOf(props)} returnKeyType="next" />
  </ControlFrame>
);

export const TextAreaControl = (props: ControlProps) => (
  <ControlFrame {...props}>
    <Input of={props} maxLength={maxLengthOf(props)} multiline style={styles.textArea} />
  </ControlFrame>
);

const getLimitText = ({ min, max }: ReturnType<typeof boundsOf>) =>
  (min === null ? '' : `Min: ${min}   `) + (max === null ? '' : `Max: ${max}`);

/** The number pad of iOS has no minus. */
const keyboardFor = ({ min }: ReturnType<typeof boundsOf>) =>
  deviceInfo.os === 'ios' && (min ?? 0) < 0 ? 'numbers-and-punctuation' : 'numeric';

/**
 * Text that is not a number is marked as wrong and not stored. A number outside the bounds is marked as wrong, but
 * stored.
 */
export const NumberControl = (props: ControlProps) => {
  const { control, value } = props;
  const [isTouched, setIsTouched] = useState(false);
  const { text, isUnclear, onChangeText } = useTypedNumber({
    value: value ?? '',
    onChange: (number) => {
      setIsTouched(true);
      props.onChangeText(number);
    },
    onUnclearChange: props.onUnclearChange,
  });
  const bounds = boundsOf(control);
  // Until the user types something, an empty field shows its limits.
  const hasError = !validateNumberInputProp({ ...bounds, value }) && !(isTouched && value === '');
  return (
    <ControlFrame {...props}>
      <Input
        of={props}
        value={text}
        keyboardType={keyboardFor(bounds)}
        returnKeyType="next"
        onChangeText={onChangeText}
        onSubmitEditing={props.onSubmitEditing}
      />
      {isUnclear && (
        <Text style={[fonts.limit, fonts.attention]}>{`Enter a number such as 5200 or ${writeNumber('5.2')}`}</Text>
      )}
      {hasError && <Text style={[fonts.limit, Boolean(value) && fonts.attention]}>{getLimitText(bounds)}</Text>}
    </ControlFrame>
  );
};

/** The slider has one more position below the minimum, which means "no answer". */
export const RangeControl = (props: ControlProps) => {
  const { label, config } = props.control;
  const none = (toWholeNumber(config?.min) || 0) - 1;
  const answer = toWholeNumber(props.value);
  const isAnswered = !Number.isNaN(answer);
  return (
    <ControlFrame {...props}>
      <Slider
        label={label}
        min={none}
        max={toWholeNumber(config?.max) || 0}
        step={1}
        value={isAnswered ? answer : none}
        valueText={isAnswered ? undefined : 'No answer'}
        color={props.stepThemeColor}
        disabled={props.viewingMode}
        onChange={(position) => props.onChangeText(position === none ? '' : String(position))}
      />
      {isAnswered && <Text style={fonts.input}>{answer}</Text>}
    </ControlFrame>
  );
};
