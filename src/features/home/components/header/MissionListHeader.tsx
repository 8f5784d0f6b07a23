import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getOrganisationTitle } from '../../selectors/header';
import { InvalidOrganisation } from './InvalidOrganisation';
import { OrganisationLogo } from './OrganisationLogo';
import { useHeaderSizes } from './useHeaderSizes';

type Props = {
  leftPanelNode?: ReactNode;
  onDrawerOpen: () => void;
  /** Tries again to load the organisations. */
  refreshMissions: () => void;
};

export const MissionListHeader = ({ leftPanelNode, onDrawerOpen, refreshMissions }: Props) => {
  const title = useSelector(getOrganisationTitle);
  const { bar, avatar } = useHeaderSizes();
  return (
    <View style={[styles.strip, { minHeight: bar + moderateScale(5) }]}>
      <View style={[styles.side, { minWidth: avatar }]}>{leftPanelNode}</View>
      <Text accessibilityRole="header" numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      <View style={[styles.side, { minWidth: avatar }]}>
        <OrganisationLogo onPress={onDrawerOpen} />
      </View>
      <InvalidOrganisation onRetry={refreshMissions} />
    </View>
  );
};

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: '4.5%',
    paddingVertical: 2,
    backgroundColor: appColors.white,
  },
  side: { alignItems: 'center' },
  title: { ...commonFonts.textRegularDp20Black, flex: 1, textAlign: 'center', marginHorizontal: moderateScale(6) },
});
