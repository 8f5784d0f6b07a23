import { useState } from 'react';
import { Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { CollapsibleSelections } from '@/components/panels/CollapsibleSelections';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { ControlCard, ControlFrame } from './ControlFrame';
import { fonts, styles } from './styles';
import type { ControlProps } from './types';

export const SingleSelectControl = (props: ControlProps) => {
  const { control, value, stepThemeColor } = props;
  const [isCollapsed, setIsCollapsed] = useState(true);
  const options = (control.options ?? []).map((option) => ({ id: String(option.value), name: option.name }));
  const chosen = options.find(({ id }) => id === value);
  return (
    <ControlFrame {...props} requiresAttention={!chosen}>
      <CollapsibleSelections
        label={chosen && isCollapsed ? chosen.name : 'Select a Value'}
        list={options}
        isSelected={Boolean(value)}
        isCollapsed={isCollapsed}
        initialIcon="chevron-down"
        backgroundColor={appColors.white}
        fulfilledBackgroundColor={chosen ? stepThemeColor : appColors.exclamationYellow}
        viewingMode={props.viewingMode}
        onToggle={() => setIsCollapsed(!isCollapsed)}
        onSelect={props.onChangeText}
      />
    </ControlFrame>
  );
};

const fillOf = ({ stepThemeColor, viewingMode }: ControlProps, isChosen: boolean) => {
  if (isChosen) return stepThemeColor;
  return viewingMode ? appColors.borderColor : appColors.defaultRefreshIconColor;
};

const ANSWERS = [
  { answer: 'true', letter: 'Y', name: 'Yes' },
  { answer: 'false', letter: 'N', name: 'No' },
];

export const BooleanControl = (props: ControlProps) => {
  const buttons = ANSWERS.map(({ answer, letter, name }) => {
    const fill = fillOf(props, props.value === answer);
    return (
      <TouchableOpacity
        key={answer}
        accessibilityRole="radio"
        accessibilityLabel={name}
        aria-checked={props.value === answer}
        disabled={props.viewingMode}
        onPress={() => props.onChangeText(answer)}
        style={[styles.booleanButton, { backgroundColor: fill }]}
      >
        <Text style={[fonts.buttonYesNo, { color: getTextColorOnFill(fill) }]}>{letter}</Text>
      </TouchableOpacity>
    );
  });
  return <ControlFrame {...props} buttons={<View style={styles.questionBtns}>{buttons}</View>} />;
};

const CheckButton = ({ of, name }: { of: ControlProps; name: string }) => {
  const isTicked = of.value === 'true';
  const fill = fillOf(of, isTicked);
  const untickedColor = of.viewingMode ? appColors.defaultRefreshIconColor : appColors.notSelected;
  return (
    <TouchableOpacity
      accessibilityRole="checkbox"
      accessibilityLabel={name}
      aria-checked={isTicked}
      disabled={of.viewingMode}
      onPress={() => of.onChangeText(isTicked ? '' : 'true')}
      style={[styles.warningBtn, { backgroundColor: fill }]}
    >
      <IconFA name="check" size={moderateScale(20)} color={isTicked ? getTextColorOnFill(fill) : untickedColor} />
    </TouchableOpacity>
  );
};

export const CheckboxControl = (props: ControlProps) => (
  <ControlFrame {...props} buttons={<CheckButton of={props} name={props.control.label} />} />
);

export const WarningWithAcknowledgementControl = (props: ControlProps) => {
  const { description, required } = props.control;
  return (
    <ControlCard {...props} style={[styles.warningContainer, required && styles.requiredWarning]}>
      <View style={styles.questionContainer}>
        <Text style={[fonts.warningBody, styles.textBody]}>{description}</Text>
        <CheckButton of={props} name={description} />
      </View>
    </ControlCard>
  );
};
