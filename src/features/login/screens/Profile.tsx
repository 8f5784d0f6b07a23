import { ScrollView, StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { CircularIcon } from '@/components/icons/CircularIcon';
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
            <TouchableOpacity
              key={label}
              accessibilityRole="button"
              onPress={() => dispatch(open())}
              style={styles.row}
            >
              <Text style={styles.label}>{label}</Text>
              <CircularIcon
                name="chevron-right"
                radius={moderateScale(22)}
                iconSize={moderateScale(22)}
                borderWidth={0}
                style={elevationShadowStyle(2)}
              />
            </TouchableOpacity>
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
