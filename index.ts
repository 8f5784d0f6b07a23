import 'expo';
import 'react-native-gesture-handler';
import './src/platform/splash'; // holds the launch picture until the first screen is there
import { registerRootComponent } from 'expo';
import { listenToNotifications } from './src/features/notifications/service/notificationEvents';
import { fontScaling } from './src/platform/fontScaling';
import { oidc } from './src/platform/oidc';
import { position } from './src/platform/position';
import { soleInstance } from './src/platform/soleInstance';

const start = () => {
  fontScaling.disable();
  const { default: App } = require('./src/App') as typeof import('./src/App');
  listenToNotifications();
  position.prepareTrack();
  registerRootComponent(App);
};

// Loads the app only here, so that neither the sign-in window when it returns nor another tab starts a second app on
// the same files.
if (!oidc.completeSignIn()) soleInstance.run(start);
