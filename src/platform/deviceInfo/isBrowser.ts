import { Platform } from 'react-native';

/**
 * Whether the app runs in a browser, even while that plays a phone. For controls that browsers draw in their own way.
 */
export const isBrowser = Platform.OS === 'web';
