import { type ReactNode, useState } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { indicatorColorStyle } from '@/components/styles/indicatorColorStyle';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { boundsOf } from '../../rules/controls';
import { AcknowledgeBar } from './AcknowledgeButton';
import { fonts, styles } from './styles';
import type { ControlProps } from './types';

type CardProps = ControlProps & { requiresAttention?: boolean; style?: StyleProp<ViewStyle>; children?: ReactNode };

/** The card around anything that can be answered, with a status stripe and an "Acknowledge" bar. */
export const ControlCard = ({ control, value, requiresAttention, style, children, ...props }: CardProps) => {
  const stripe = indicatorColorStyle({
    value,
    requiresAttention,
    required: control.required,
    controlType: control.type,
    ...(value && boundsOf(control)),
  });
  return (
    <View role="group" accessibilityLabel={control.label || undefined} style={[styles.card, style, stripe]}>
      <View style={styles.padded}>{children}</View>
      {props.isAcknowledgeVisible && !props.viewingMode && (
        <AcknowledgeBar color={props.stepThemeColor} onAcknowledge={props.onAcknowledge} style={styles.besideStripe} />
      )}
    </View>
  );
};

const ChevronTouchable = ({ showDescription, onPress }: { showDescription: boolean; onPress: () => void }) => (
  <TouchableOpacity
    accessibilityRole="button"
    accessibilityLabel="Description"
    aria-expanded={showDescription}
    onPress={onPress}
    style={styles.chevron}
  >
    <IconFA name={showDescription ? 'angle-down' : 'angle-right'} size={moderateScale(24)} color={appColors.black} />
  </TouchableOpacity>
);

const DescriptionArea = ({ description }: { description: string }) => (
  <View style={styles.description}>
    <Text style={fonts.input}>{description}</Text>
  </View>
);

/** A question with `buttons` beside its label and `children` below it. */
export const ControlFrame = ({ buttons, children, ...card }: CardProps & { buttons?: ReactNode }) => {
  const { label, description } = card.control;
  const [showDescription, setShowDescription] = useState(false);
  return (
    <ControlCard {...card}>
      <View style={styles.questionContainer}>
        {Boolean(description) && (
          <ChevronTouchable showDescription={showDescription} onPress={() => setShowDescription(!showDescription)} />
        )}
        <Text style={[fonts.input, styles.textBody, card.requiresAttention && fonts.attention]}>
          {card.requiresAttention ? `${label}*` : label}
        </Text>
        {buttons}
      </View>
      {children}
      {showDescription && <DescriptionArea description={description} />}
    </ControlCard>
  );
};
