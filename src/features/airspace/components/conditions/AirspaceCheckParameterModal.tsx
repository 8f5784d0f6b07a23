import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { Overlay } from '@/components/modals/Overlay';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { KeyboardAwareScrollView } from '@/platform/keyboard/KeyboardAwareScrollView';
import { OptionButton, optionStyles } from './OptionButton';

export type ModalContent = {
  title: string;
  options: { title: string; selected: boolean; onPress: () => void }[];
  /** The input for any other value. With it, the options are shown in two columns. */
  custom?: ReactNode;
};

type Props = ModalContent & { onClose: () => void };

/** The dialog for one condition of the check. */
export const AirspaceCheckParameterModal = ({ title, options, custom, onClose }: Props) => {
  const { isLandscape } = useWindow();
  return (
    <Overlay label={title} onPressOutside={onClose} style={styles.layer}>
      <View style={[styles.box, isLandscape ? styles.sideways : styles.upright]}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <KeyboardAwareScrollView
          keyboardShouldPersistTaps="handled"
          extraScrollHeight={moderateScale(80)}
          contentContainerStyle={styles.options}
        >
          {options.map((option) => (
            <OptionButton key={option.title} {...option} isHalf={Boolean(custom)} />
          ))}
          {custom && <Text style={optionStyles.label}>OR Customise</Text>}
          {custom}
        </KeyboardAwareScrollView>
      </View>
    </Overlay>
  );
};

const styles = StyleSheet.create({
  layer: { alignItems: 'center', justifyContent: 'center' },
  box: { maxWidth: moderateScale(620), borderRadius: moderateScale(10), backgroundColor: appColors.white },
  upright: { width: '90%', height: '80%' },
  sideways: { width: '95%', height: '95%' },
  title: { ...commonFonts.textMediumDp18Default, textAlign: 'center', padding: moderateScale(14) },
  options: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: moderateScale(10),
    paddingHorizontal: moderateScale(14),
    paddingBottom: moderateScale(14),
  },
});
