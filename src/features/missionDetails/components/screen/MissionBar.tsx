import { clamp } from 'es-toolkit';
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { BackButton } from '@/components/buttons/BackButton';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useScreenStatus } from '@/components/hooks/useScreenStatus';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { AvatarRatio, AvatarRatioLandscape } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { NAVIGATION_BAR_COLOR_GRADIENT } from '@/features/missionWorkflow/rules/constants';
import { MenuButton } from './MenuButton';

/** Limits for the logo's size: it can still be pressed with gloves on, and does not get too large on a tablet. */
const LOGO = { least: 44, most: 64 };

const useBarHeight = () => {
  const { height, isLandscape } = useWindow();
  return Math.max(height * (isLandscape ? 0.14 : 0.07), LOGO.least);
};

/** The back arrow. A panel that covers the bar shows one in the same place. */
export const BarArrow = ({ onPress }: { onPress: () => void }) => (
  <BackButton
    color={appColors.white}
    fades
    hitSlop={12}
    onPress={onPress}
    style={[styles.side, { height: useBarHeight() }]}
  />
);

type Props = { title: string; isDocsOpen: boolean; onBack: () => void; onOpenMenu: () => void };

export const MissionBar = ({ title, isDocsOpen, onBack, onOpenMenu }: Props) => {
  const { isLandscape } = useWindow();
  const { deviceLandscape, tabletFactor } = useScreenStatus();
  const height = useBarHeight();
  const logo = height * (isLandscape ? AvatarRatioLandscape : AvatarRatio);

  return (
    <LinearGradient colors={NAVIGATION_BAR_COLOR_GRADIENT} style={[styles.bar, { minHeight: height }]}>
      <BarArrow onPress={onBack} />
      {isDocsOpen && deviceLandscape && !tabletFactor ? (
        <TouchableOpacity accessibilityRole="button" onPress={onBack} style={styles.backToMission}>
          <Text style={commonFonts.textMediumDp16White}>Back to Mission</Text>
        </TouchableOpacity>
      ) : (
        <Text accessibilityRole="header" style={[commonFonts.textMediumDp20White, commonFonts.textOnImage]}>
          {title}
        </Text>
      )}
      <View style={[styles.side, styles.right]}>
        <MenuButton size={clamp(logo, LOGO.least, LOGO.most)} onPress={onOpenMenu} />
      </View>
    </LinearGradient>
  );
};

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  side: {
    width: moderateScale(80),
    justifyContent: 'center',
    paddingHorizontal: moderateScale(12),
  },
  right: { alignItems: 'flex-end' },
  backToMission: {
    minHeight: LOGO.least,
    justifyContent: 'center',
    paddingHorizontal: moderateScale(20),
    borderWidth: 1,
    borderRadius: moderateScale(6),
    borderColor: appColors.white,
    backgroundColor: appColors.transparentBlack,
  },
});
