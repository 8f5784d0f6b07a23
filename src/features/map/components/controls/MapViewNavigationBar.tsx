import { LinearGradient } from 'expo-linear-gradient';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Avatar } from '@/components/avatars/Avatar';
import { BackButton } from '@/components/buttons/BackButton';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { headerStyles } from '@/components/styles/sheets';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { NAVIGATION_BAR_COLOR_GRADIENT } from '@/features/missionWorkflow/rules/constants';

type Props = {
  /** Hides everything except the organisation's avatar. */
  hidden?: boolean;
  headerText: string;
  onNavBack: () => void;
  organisationAvatar?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
  /** Disables the back button. */
  isAirspaceInfoCardVisible?: boolean;
};

export const MapViewNavigationBar = ({ hidden, headerText, organisationAvatar, containerStyle, ...host }: Props) => {
  const { width, height, isLandscape } = useWindow();
  const size = width * (isLandscape ? 0.05 : 0.1);
  return (
    <View pointerEvents="box-none" style={[styles.bar, { height: height * 0.1 }, containerStyle]}>
      {!hidden && (
        <>
          <LinearGradient colors={NAVIGATION_BAR_COLOR_GRADIENT} style={StyleSheet.absoluteFill} />
          <BackButton
            color={appColors.white}
            disabled={host.isAirspaceInfoCardVisible}
            hitSlop={moderateScale(10)}
            onPress={host.onNavBack}
            style={[styles.back, { width: size }]}
          />
          <Text accessibilityRole="header" numberOfLines={1} style={styles.title}>
            {headerText}
          </Text>
        </>
      )}
      <View style={{ width: size }}>
        {organisationAvatar && <Avatar type={AVATAR_TYPE.ORGANISATION} size={size} />}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    zIndex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingHorizontal: moderateScale(12),
  },
  back: { alignSelf: 'stretch', justifyContent: 'center' },
  title: { ...headerStyles.headerTextStyle, ...commonFonts.textOnImage, flex: 1 },
});
