import 'expo';
import { registerRootComponent } from 'expo';
import App from './src/App';
import { oidc } from './src/platform/oidc';

if (!oidc.completeSignIn()) registerRootComponent(App);
