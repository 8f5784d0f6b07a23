import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BaseSwipeButton, SWIPE_HEIGHT } from '@/components/buttons/BaseSwipeButton';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useWindow } from '@/components/hooks/useWindow';
import { IconBase } from '@/components/icons/IconBase';
import { commonFonts } from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { SLIDES } from '../../rules/actionBar';
import type { MissionSubStep } from '../../types';
import { ModalFrame } from './ModalFrame';

type ArrowProps = { label: string; icon: string; fill: string; disabled?: boolean; onPress: () => void };

const Arrow = ({ label, icon, fill, disabled, onPress }: ArrowProps) => {
  const color = disabled ? appColors.white : getTextColorOnFill(fill);
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={[styles.piece, styles.arrow, { backgroundColor: fill }]}
    >
      <View
        style={[
          styles.circle,
          disabled ? styles.dimmed : [styles.raised, { borderColor: color, backgroundColor: fill }],
        ]}
      >
        <IconBase type={icon} color={color} />
      </View>
    </TouchableOpacity>
  );
};

type Props = {
  sliderType: MissionSubStep;
  sliderRequired?: boolean;
  text: string;
  /** Shown instead of `text` while the panel is open and the step complete, unless empty. */
  activeText: string;
  /** ">", a progress label or nothing. */
  aux: string;
  content: ReactNode;
  stepCompleted: boolean;
  backgroundColor: string;
  buttonModalVisible: boolean;
  modalsSuppressed?: boolean;
  /** The height of the timeline or note between the bar and the safe area. */
  footerHeight?: number;
  toggleModal: () => void;
  /** Called when the slide is completed or the done button is pressed. */
  onPress: () => void;
  /** Without it there is no back arrow. */
  onBackPress?: () => void;
};

const Toggle = ({ text, activeText, aux, stepCompleted, buttonModalVisible, backgroundColor, toggleModal }: Props) => {
  const color = getTextColorOnFill(backgroundColor);
  return (
    <TouchableOpacity
      accessibilityRole="button"
      aria-expanded={buttonModalVisible}
      onPress={toggleModal}
      style={[styles.piece, styles.wide, { backgroundColor }]}
    >
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.label, { color }]}>
        {(buttonModalVisible && stepCompleted && activeText) || text}
      </Text>
      {aux !== '>' && aux !== '' && <Text style={[commonFonts.textBoldDp16Black, { color }]}>{aux}</Text>}
    </TouchableOpacity>
  );
};

/** The controls of a step, a slide or buttons, with the step's panel above them while it is open. */
export const ButtonActionStep = (props: Props) => {
  const { sliderType, backgroundColor: fill, onPress, onBackPress } = props;
  const { width } = useWindow();
  const slide = props.sliderRequired ? SLIDES[sliderType] : undefined;
  const controls = (
    <View style={styles.bar}>
      {onBackPress && <Arrow label="Previous step" icon="chevron-left" fill={fill} onPress={onBackPress} />}
      {slide ? (
        <View style={[styles.piece, styles.rail, { backgroundColor: fill }]}>
          <BaseSwipeButton
            renderKey={`${sliderType} ${width}`}
            title={slide.title}
            thumbIconBackgroundColor={slide.knob}
            fill={fill}
            onSwipeSuccess={onPress}
          />
        </View>
      ) : (
        <>
          <Toggle {...props} />
          <Arrow label="Next step" icon="chevron-right" fill={fill} disabled={!props.stepCompleted} onPress={onPress} />
        </>
      )}
    </View>
  );
  return (
    <ModalFrame
      modalVisible={props.buttonModalVisible && !props.modalsSuppressed}
      label={props.text}
      content={props.content}
      button={controls}
      height={props.footerHeight ?? 0}
      onFold={props.toggleModal}
    />
  );
};

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', width: '95%', height: SWIPE_HEIGHT, gap: moderateScale(5), alignSelf: 'center' },
  piece: { borderRadius: moderateScale(10), alignItems: 'center', justifyContent: 'center' },
  rail: { flex: 1 },
  wide: { flex: 1, paddingHorizontal: moderateScale(6) },
  arrow: { width: '24%' },
  label: { ...commonFonts.textRegularDp18Black, textAlign: 'center' },
  circle: {
    width: moderateScale(40),
    height: moderateScale(40),
    borderRadius: moderateScale(20),
    alignItems: 'center',
    justifyContent: 'center',
  },
  raised: { ...elevationShadowStyle(5), borderWidth: 2 },
  dimmed: { backgroundColor: appColors.black, opacity: DISABLED_OPACITY },
});
