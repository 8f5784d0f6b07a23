import * as SplashScreen from 'expo-splash-screen';
import type { Splash } from './types';

SplashScreen.setOptions({ fade: true });
SplashScreen.preventAutoHideAsync().catch(() => {}); // it hides by itself then

export const splash = { hide: () => SplashScreen.hideAsync() } satisfies Splash;
