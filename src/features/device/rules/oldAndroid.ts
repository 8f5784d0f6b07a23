import { deviceInfo } from '@/platform/deviceInfo';

/**
 * Before API level 26, Android reports some network changes late or never, and reports connections that do not work.
 */
export const isOldAndroid = () => deviceInfo.os === 'android' && deviceInfo.apiLevel > 0 && deviceInfo.apiLevel < 26;
