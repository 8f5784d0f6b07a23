import '@/core/zones'; // needed on every screen; an import with a name would run only at its first use
import { useEffect } from 'react';
import { LogBox, StatusBar, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { MixpanelProvider } from './components/MixpanelProvider';
import { app } from './core/app';
import { logException } from './core/logging';
import { appColors } from './core/palette';
import { DeviceInfoWrapper } from './features/device/components/DeviceInfoWrapper';
import { SentryManager } from './features/settings/components/SentryManager';
import { AppContent } from './navigation/AppContent';
import { CustomErrorBoundary } from './navigation/boundaries/CustomErrorBoundary';
import { Gallery } from './navigation/Gallery';
import { loadMainStack } from './navigation/navigators/loadMainStack';
import { navigate } from './navigation/service/navigation';
import { PersistGate } from './PersistGate';
import { config } from './platform/config';
import { fonts } from './platform/fonts';
import { KeyboardProvider } from './platform/keyboard/KeyboardProvider';
import { giveMapToken } from './platform/map/token';
import { network } from './platform/network';
import { orientation } from './platform/orientation';
import { offerToTests } from './platform/testDevice';
import { startMiddleware, store } from './store/store';

network.configure({
  reachabilityUrl: config.REACHABILITY_URL,
  unreachableInterval: 5000,
  reachableInterval: 60000,
  requestTimeout: 15000,
});
fonts.load().catch((failure) => logException(failure, 'Loading the fonts'));
giveMapToken().catch((failure) => logException(failure, 'Starting the map service'));
LogBox.ignoreLogs(['Warning: isMounted', 'Mapbox error', 'Mapbox warning', 'EventEmitter']);
startMiddleware();
offerToTests('app', { ...app, navigate });

export default function App() {
  useEffect(() => {
    loadMainStack().catch(() => {}); // loads while the stored state is being read
    orientation.unlock().catch(() => {});
  }, []);

  return (
    <SafeAreaProvider>
      <Provider store={store}>
        <PersistGate>
          <SentryManager />
          <MixpanelProvider>
            <DeviceInfoWrapper>
              <CustomErrorBoundary>
                <GestureHandlerRootView style={styles.window}>
                  <StatusBar barStyle="dark-content" backgroundColor={appColors.white} />
                  <KeyboardProvider>{Gallery ? <Gallery /> : <AppContent />}</KeyboardProvider>
                </GestureHandlerRootView>
              </CustomErrorBoundary>
            </DeviceInfoWrapper>
          </MixpanelProvider>
        </PersistGate>
      </Provider>
    </SafeAreaProvider>
  );
}

const styles = StyleSheet.create({ window: { flex: 1 } });
