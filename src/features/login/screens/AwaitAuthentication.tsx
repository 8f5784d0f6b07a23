import { useEffect, useEffectEvent, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { useStore } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { appColors } from '@/core/palette';
import { useSmartNavigation } from '@/navigation/service/hooks';
import { appState } from '@/platform/appState';
import { backButton } from '@/platform/backButton';
import { deviceInfo } from '@/platform/deviceInfo';
import type { RootState } from '@/store/rootState';
import { setLoginFlowActive } from '../actions';
import { getLoginFlowActive } from '../selectors';

/** Covers the login screen during a sign-in. Closes at once if no sign-in is running. */
const AwaitAuthenticationContent = () => {
  const store = useStore<RootState>();
  const { isFocused, goBack } = useSmartNavigation();
  // Read during the first render: a waiting screen that this one replaces clears the flag when it unmounts.
  const [isExpected] = useState(() => getLoginFlowActive(store.getState()));

  const leave = useEffectEvent(() => {
    if (isFocused()) goBack();
    return true;
  });
  useEffect(() => {
    if (!isExpected) {
      const timer = setTimeout(leave, 0);
      return () => clearTimeout(timer);
    }
    const stopBackButton = backButton.watch(() => leave());
    const stopAppState =
      deviceInfo.os === 'ios' ? appState.watch((state) => state === 'inactive' && leave()) : undefined;
    return () => {
      stopBackButton();
      stopAppState?.();
    };
  }, [isExpected]);
  useEffect(
    () => () => {
      store.dispatch(setLoginFlowActive(false));
    },
    [store],
  );

  return (
    <ActivityIndicator
      size="large"
      color={appColors.continueBlue}
      accessibilityLabel="Signing in"
      style={styles.indicator}
    />
  );
};

export const AwaitAuthentication = () => (
  <Container>
    <AwaitAuthenticationContent />
  </Container>
);

const styles = StyleSheet.create({ indicator: { flex: 1 } });
