import dayjs from 'dayjs';
import relativeTime from 'dayjs/plugin/relativeTime';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Logo } from '@/assets/imgs/Logo';
import { Button } from '@/components/buttons/Button';
import { FooterButtons } from '@/components/buttons/FooterButtons';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { HelperModal } from '@/components/modals/HelperModal';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { commonFonts } from '@/components/styles/fonts';
import { fullNameOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { useBackButton } from '@/navigation/service/hooks';
import { useVerification } from '../components/useVerification';
import { getCurrentUserLastLoginTime, getLastLoginUser } from '../selectors';

dayjs.extend(relativeTime);

const MESSAGE =
  'Your authentication session has expired, so you need to verify your login before you can sync your missions to Aerowynd. If you are unable to do that at this time you can enter manual sync mode and verify later. Note, no data will be sent to the server in manual sync mode until you verify.';

export const VerificationView = () => {
  const window = useWindow();
  const user = useSelector(getLastLoginUser);
  const lastLoginTime = useSelector(getCurrentUserLastLoginTime);
  const { isVerifying, verify, leaveInManualSync, logOut } = useVerification();
  const [isChoosingManualSync, setChoosingManualSync] = useState(false);

  useBackButton(() => {
    logOut();
    return true;
  });

  return (
    <Container safeAreaContentColor={appColors.screenBackgroundColor} safeAreaBottomColor={appColors.white}>
      <NavigationBar window={window} header="Verification" hideComponentOnLeft />
      <ScrollView contentContainerStyle={styles.page}>
        <View style={[styles.card, window.isLandscape && styles.inRow]}>
          <View style={styles.texts}>
            <Text accessibilityRole="header" style={commonFonts.textBoldDp20Black}>
              Verify Account
            </Text>
            <Text style={styles.text}>{`Current user name: ${fullNameOf(user)}`}</Text>
            <Text style={styles.text}>{`Last login: ${lastLoginTime ? dayjs(lastLoginTime).fromNow() : 'Never'}`}</Text>
            <Text style={[styles.text, styles.message]}>{MESSAGE}</Text>
          </View>
          <Button
            title="Verify"
            color={appColors.brandPrimaryDarker}
            disabled={isVerifying}
            onPress={verify}
            style={window.isLandscape && styles.sideButton}
          />
        </View>
      </ScrollView>
      <View style={styles.footer}>
        <FooterButtons
          leftButtonText="Logout"
          onLeftButtonPress={logOut}
          rightButtonText="Manual Sync Mode"
          onRightButtonPress={() => setChoosingManualSync(true)}
          fill={appColors.white}
        />
      </View>
      {isVerifying && <LoadingScreen icon="flag" statusColor={appColors.continueBlue} text="Verifying..." />}
      <HelperModal
        isVisible={isChoosingManualSync}
        icon={<Logo />}
        themeColor={appColors.brandPrimaryDarker}
        header="Switch to Manual Sync"
        content={{
          modalText: 'To sync missions in manual sync mode, pull to refresh on the mission list. Are you sure?',
        }}
        buttonLeft="No"
        onButtonLeftPress={() => setChoosingManualSync(false)}
        buttonRight="Yes"
        onButtonRightPress={() => {
          setChoosingManualSync(false);
          leaveInManualSync();
        }}
      />
    </Container>
  );
};

const styles = StyleSheet.create({
  page: { flexGrow: 1, padding: moderateScale(16) },
  card: {
    ...elevationShadowStyle(3),
    width: '100%',
    maxWidth: 900,
    alignSelf: 'center',
    padding: moderateScale(16),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  // In landscape, the button would otherwise be below the edge of a phone's screen.
  inRow: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(16) },
  texts: { flexShrink: 1, gap: moderateScale(6) },
  text: commonFonts.textRegularDp16Gray1,
  message: { marginVertical: moderateScale(12) },
  sideButton: { width: moderateScale(150) },
  footer: { borderTopWidth: 1, borderColor: appColors.borderColor, backgroundColor: appColors.white },
});
