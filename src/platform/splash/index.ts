import * as SplashScreen from 'expo-splash-screen';
import type { Splash } from './types';

SplashScreen.setOptions({ fade: true });
SplashScreen.preventAutoHideAsync().catch(() => {}); // if this fails, the picture hides by itself

export const splash = { hide: () => SplashScreen.hideAsync() } satisfies Splash;
