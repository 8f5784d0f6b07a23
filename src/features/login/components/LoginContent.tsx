import { Fragment, use, useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { useWindow } from '@/components/hooks/useWindow';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { commonFonts } from '@/components/styles/fonts';
import { BUILD_ENVIRONMENT } from '@/core/config';
import { logException } from '@/core/logging';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getRefreshToken, LOGOUT_WITHOUT_IDTOKEN, REDIRECT_URL } from '@/core/tokens';
import { initiatePermission } from '@/features/device/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { getMayBeEmptied } from '@/features/home/selectors/unsyncedData';
import { PrivacyConsent } from '@/features/settings/components/PrivacyConsent';
import { navigate, reset } from '@/navigation/service/navigation';
import { HOME_STATE } from '@/navigation/service/savedState';
import { browser } from '@/platform/browser';
import { deviceInfo } from '@/platform/deviceInfo';
import { splash } from '@/platform/splash';
import type { RootState } from '@/store/rootState';
import { loginForAuthentication, logoutUser } from '../actions';
import { TERMS_POLICY } from '../rules/account';
import { isLogoutInProgress } from '../rules/logoutProgress';
import { getAuthUser, getLoginFlowActive } from '../selectors';
import { AnimatedLogo } from './AnimatedLogo';
import { ErrorHeader } from './ErrorHeader';
import { useClockDrift } from './useClockDrift';

const onBlue = getTextColorOnFill(appColors.splashBlue);

export const LoginContent = () => {
  const store = useStore<RootState>();
  const { mixpanel } = use(MixpanelContext);
  const { width, isLandscape } = useWindow();
  const isConnected = useSelector(getNetworkConnected);
  const { clockDriftSeconds, checkClockDrift } = useClockDrift();

  /**
   * The app may have been closed during a sign-in. If a user is signed in, opens the home screen; otherwise clears
   * what is left of the session.
   */
  const endInterruptedSignIn = async () => {
    const hasSession = Boolean(await getRefreshToken());
    const state = store.getState();
    if (isLogoutInProgress() || getLoginFlowActive(state)) return;
    if (getAuthUser(state)) reset(HOME_STATE);
    else if (hasSession && getMayBeEmptied(state)) store.dispatch(logoutUser(mixpanel, true, true));
  };
  const start = useEffectEvent(async () => {
    await endInterruptedSignIn();
    await splash.hide().catch((failure) => logException(failure, 'Hiding the splash screen'));
    store.dispatch(initiatePermission(false));
    checkClockDrift();
  });
  useEffect(() => {
    start();
  }, []);

  const check = useEffectEvent(checkClockDrift);
  useEffect(() => {
    if (isConnected) check();
  }, [isConnected]);
  useForeground(checkClockDrift);

  const signIn = async () => {
    // The system's browser may still have an old session, which the app cannot end as it has no id token for it.
    if (deviceInfo.os === 'android') await browser.open(LOGOUT_WITHOUT_IDTOKEN, REDIRECT_URL);
    store.dispatch(loginForAuthentication(mixpanel));
    navigate('awaitAuthentication');
  };

  const banner = <ErrorHeader clockDrift={clockDriftSeconds} />;
  const connection = (
    <View accessibilityLiveRegion="polite" style={styles.connection}>
      <View style={[styles.dot, { backgroundColor: isConnected ? appColors.confirmGreen : appColors.cancelRed }]} />
      <Text style={styles.small}>{isConnected ? 'Connected' : 'No Connection'}</Text>
    </View>
  );
  const portraitLogo = deviceInfo.os === 'ios' ? 1.32 : 0.75;
  const logo = (
    <View style={styles.logo}>
      <AnimatedLogo
        width={width * (isLandscape ? 0.3 : portraitLogo)}
        label={{
          text: 'TAP TO START',
          containerStyle: styles.label,
          style: [styles.labelText, { letterSpacing: isLandscape ? 4 : 6 }],
        }}
        onPress={() => signIn().catch((failure) => logException(failure, 'LoginContent'))}
      />
    </View>
  );
  const consent = (
    <View style={styles.consent}>
      <PrivacyConsent textColor={onBlue} inverted />
    </View>
  );
  const footer = (
    <View style={[styles.footer, isLandscape && styles.footerInRow]}>
      {BUILD_ENVIRONMENT !== 'prod' && <Text style={styles.small}>{`Build: ${BUILD_ENVIRONMENT} - release`}</Text>}
      <View style={styles.links}>
        {TERMS_POLICY.map(({ id, name, url }, i) => (
          <Fragment key={id}>
            {i > 0 && <Text style={styles.small}>{' & '}</Text>}
            <Text accessibilityRole="link" onPress={() => browser.open(url).catch(() => {})} style={styles.link}>
              {name}
            </Text>
          </Fragment>
        ))}
      </View>
    </View>
  );

  if (isLandscape)
    return (
      <View style={[styles.screen, styles.halves]}>
        <View style={styles.half}>
          {logo}
          {connection}
        </View>
        <View style={styles.half}>
          <View style={styles.upper}>{banner}</View>
          <View style={styles.lower}>
            {consent}
            {footer}
          </View>
        </View>
      </View>
    );
  return (
    <View style={styles.screen}>
      {banner}
      <View style={styles.half}>
        <View style={styles.spacer} />
        {logo}
        {consent}
        {footer}
        {connection}
      </View>
    </View>
  );
};

const small = { ...commonFonts.textRegularDp12Default, color: onBlue };

const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden', backgroundColor: appColors.splashBlue },
  halves: { flexDirection: 'row' },
  half: { flex: 1 },
  upper: { flex: 0.35, zIndex: 1 },
  lower: { flex: 0.65, justifyContent: 'flex-end' },
  spacer: { flex: 0.2 },
  connection: {
    position: 'absolute',
    top: moderateScale(20),
    left: moderateScale(20),
    flexDirection: 'row',
    alignItems: 'center',
    gap: moderateScale(6),
  },
  dot: { width: moderateScale(10), height: moderateScale(10), borderRadius: moderateScale(5) },
  small,
  logo: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  label: { bottom: moderateScale(4) },
  labelText: { ...commonFonts.textBoldDp18Default, ...commonFonts.textOnImage, color: onBlue },
  consent: { paddingHorizontal: moderateScale(20) },
  footer: { alignItems: 'center', padding: moderateScale(4) },
  footerInRow: { flexDirection: 'row', justifyContent: 'center', gap: moderateScale(16) },
  links: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center' },
  link: { ...small, paddingVertical: moderateScale(14), textDecorationLine: 'underline' },
});
