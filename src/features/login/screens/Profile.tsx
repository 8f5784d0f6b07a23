import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { IconButton } from '@/components/buttons/IconButton';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { navToAccountView } from '@/features/settings/actions';
import { navToUserAuthoritiesView } from '@/features/userAuthorities/actions';
import { useSmartNavigation } from '@/navigation/service/hooks';
import { PageBody } from '../components/PageBody';
import { ProfileHeader } from '../components/ProfileHeader';
import { getAuthUser } from '../selectors';

const ROWS = [
  { label: 'Account', open: navToAccountView },
  { label: 'My Authorities', open: navToUserAuthoritiesView },
];

export const Profile = () => {
  const dispatch = useDispatch();
  const { isLandscape, ...window } = useWindow();
  const navigation = useSmartNavigation();
  const user = useSelector(getAuthUser);

  return (
    <Container statusBarColor={appColors.brandPrimaryDarker} safeAreaBottomColor={appColors.white}>
      <ProfileHeader user={user} window={window} navigation={navigation} isLandscape={isLandscape} />
      <PageBody isLandscape={isLandscape} onBack={navigation.goBack}>
        <ScrollView contentContainerStyle={styles.list}>
          {ROWS.map(({ label, open }) => (
            <View key={label} style={styles.row}>
              <Text style={styles.label}>{label}</Text>
              <IconButton
                name="chevron-right"
                accessibilityLabel={label}
                iconSize={moderateScale(22)}
                backgroundColor={appColors.white}
                onPress={() => dispatch(open())}
                style={elevationShadowStyle(2)}
              />
            </View>
          ))}
        </ScrollView>
      </PageBody>
    </Container>
  );
};

const styles = StyleSheet.create({
  list: { padding: moderateScale(16), gap: moderateScale(12) },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: moderateScale(10),
    paddingHorizontal: moderateScale(16),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.gray6,
  },
  label: { ...commonFonts.textBoldDp18Black, flexShrink: 1 },
});
