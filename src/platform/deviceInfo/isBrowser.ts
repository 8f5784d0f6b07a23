import { Platform } from 'react-native';

/** For controls that a browser draws in its own way, also while it plays a phone. */
export const isBrowser = Platform.OS === 'web';
