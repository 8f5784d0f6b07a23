import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';

/**
 * The default options of every screen. `statusBarStyle` is left out, because it would override `ContainerLayout`,
 * which knows the right colour.
 */
export const NAVIGATION_OPTIONS: NativeStackNavigationOptions = {
  gestureEnabled: false,
  headerShown: false,
  headerTitle: '',
  headerTransparent: true,
  headerLargeTitleEnabled: false,
};

/** Factors of an avatar's base size. */
export const AvatarRatio = 0.6;
export const AvatarRatioLandscape = 0.9;

export enum AVATAR_TYPE {
  ORGANISATION,
  PROFILE,
}

/** The opacity of disabled buttons and rows. */
export const DISABLED_OPACITY = 0.2;
