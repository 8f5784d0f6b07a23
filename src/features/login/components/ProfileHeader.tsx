import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Avatar } from '@/components/avatars/Avatar';
import { BackButton } from '@/components/buttons/BackButton';
import { commonFonts } from '@/components/styles/fonts';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { fullNameOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { AuthenticatedUser } from '../types';
import type { PageHeaderProps } from './PageHeader';

type Props = PageHeaderProps & { user: AuthenticatedUser | null };

export const ProfileHeader = ({ user, window, navigation, isLandscape }: Props) => {
  const [isLoading, setLoading] = useState(false);
  const longerSide = Math.max(window.width, window.height);
  const frame = longerSide * 0.1;

  return (
    <View style={[styles.panel, { height: window.height / 4 }, !isLandscape && styles.rounded]}>
      {!isLandscape && (
        <View style={styles.top}>
          <BackButton color={appColors.white} onPress={navigation.goBack} style={styles.side} />
          <Text accessibilityRole="header" style={styles.title}>
            My Profile
          </Text>
          <View style={styles.side} />
        </View>
      )}
      <View style={styles.person}>
        <View style={[styles.frame, { width: frame, height: frame, borderRadius: frame / 2 }]}>
          <Avatar
            key={user?.id}
            type={AVATAR_TYPE.PROFILE}
            userId={user?.id}
            size={longerSide * 0.07}
            onLoadStart={() => setLoading(true)}
            onLoadEnd={() => setLoading(false)}
          />
          {isLoading && (
            <ActivityIndicator
              size="large"
              color={appColors.gray3}
              accessibilityLabel="Loading the photo"
              style={StyleSheet.absoluteFill}
            />
          )}
        </View>
        <Text numberOfLines={2} style={styles.name}>
          {fullNameOf(user)}
        </Text>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  panel: { backgroundColor: appColors.brandPrimaryDarker },
  rounded: { borderBottomLeftRadius: moderateScale(24), borderBottomRightRadius: moderateScale(24) },
  top: { flexDirection: 'row', alignItems: 'center' },
  side: { width: moderateScale(64), minHeight: 48, alignItems: 'center', justifyContent: 'center' },
  title: { ...commonFonts.textBoldDp24White, flex: 1, textAlign: 'center' },
  person: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: moderateScale(16),
    gap: moderateScale(16),
  },
  frame: { alignItems: 'center', justifyContent: 'center', backgroundColor: appColors.white },
  name: {
    ...commonFonts.textBoldDp20Default,
    color: appColors.brandPrimaryDarker,
    flexShrink: 1,
    paddingVertical: moderateScale(8),
    paddingHorizontal: moderateScale(20),
    borderRadius: moderateScale(24),
    overflow: 'hidden',
    backgroundColor: appColors.white,
  },
});
