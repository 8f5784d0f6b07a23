import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { useSmartNavigation } from '@/navigation/service/hooks';
import { browser } from '@/platform/browser';
import { config } from '@/platform/config';
import { AccountHeader } from '../components/AccountHeader';
import { PageBody } from '../components/PageBody';
import { accountDetailsOf } from '../rules/accountDetails';
import { getAuthUser } from '../selectors';

export const Account = () => {
  const { isLandscape, ...window } = useWindow();
  const navigation = useSmartNavigation();
  const user = useSelector(getAuthUser);

  const deleteAccount = (
    <Button
      title="Delete My Account"
      color={appColors.requiredTextColor}
      onPress={() => browser.open(config.DELETE_ACCOUNT_URL).catch(() => {})}
    />
  );

  return (
    <Container safeAreaBottomColor={appColors.white}>
      <AccountHeader window={window} navigation={navigation} isLandscape={isLandscape} />
      <PageBody isLandscape={isLandscape} onBack={navigation.goBack} action={deleteAccount}>
        <ScrollView contentContainerStyle={styles.list}>
          {accountDetailsOf(user).map(({ label, value }) => (
            <View key={label} style={styles.card}>
              <Text style={commonFonts.textBoldDp16Gray2}>{label}</Text>
              <Text style={commonFonts.textBoldDp18Black}>{value || ' '}</Text>
            </View>
          ))}
        </ScrollView>
      </PageBody>
    </Container>
  );
};

const styles = StyleSheet.create({
  list: { padding: moderateScale(16), gap: moderateScale(12) },
  card: {
    gap: moderateScale(6),
    paddingVertical: moderateScale(12),
    paddingHorizontal: moderateScale(16),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.gray6,
  },
});
