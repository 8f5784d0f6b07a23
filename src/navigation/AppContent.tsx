import { NavigationContainer } from '@react-navigation/native';
import { useEffect, useLayoutEffect, useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { useStore } from 'react-redux';
import { getAuthUser } from '@/features/login/selectors';
import type { RootState } from '@/store/rootState';
import { AppNavigator } from './navigators/AppNavigator';
import { useBackButton } from './service/hooks';
import { canGoBack, goBack, navigationRef } from './service/navigation';
import { HOME_STATE, readNavigationState, type StartState, saveNavigationState } from './service/savedState';

const onBack = () => {
  if (!canGoBack()) return false;
  goBack();
  return true;
};

/**
 * Renders the first screens after the container has registered its handler of the back button, which simply goes back.
 * Android calls the newest handler first, so that the screens are asked before the container.
 */
const Screens = () => {
  const [isContainerListening, setContainerListening] = useState(false);
  useLayoutEffect(() => setContainerListening(true), []);
  return isContainerListening && <AppNavigator />;
};

/** Opens the app where the last run ended. */
export const AppContent = () => {
  const store = useStore<RootState>();
  const [start, setStart] = useState<{ state?: StartState }>();

  // Registered before any screen exists, so that the handlers of the screens are called first.
  useBackButton(onBack);

  useEffect(() => {
    readNavigationState().then((saved) => {
      // Without a saved place a signed-in user starts on the home screen, not on the login screen.
      setStart({ state: saved ?? (getAuthUser(store.getState()) ? HOME_STATE : undefined) });
    });
  }, [store]);

  if (!start) return <ActivityIndicator accessibilityLabel="Loading" />;
  return (
    <NavigationContainer
      ref={navigationRef}
      initialState={start.state}
      onStateChange={saveNavigationState}
      documentTitle={{ enabled: false }}
    >
      <Screens />
    </NavigationContainer>
  );
};
