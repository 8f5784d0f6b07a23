import 'expo';
import 'react-native-gesture-handler';
import { registerRootComponent } from 'expo';
import { listenToNotifications } from './src/features/notifications/service/notificationEvents';
import { fontScaling } from './src/platform/fontScaling';
import { oidc } from './src/platform/oidc';

// The returning sign-in window must not start a second app on the same files: only here is the app loaded.
if (!oidc.completeSignIn()) {
  fontScaling.disable();
  const { default: App } = require('./src/App') as typeof import('./src/App');
  listenToNotifications();
  registerRootComponent(App);
}
