import { deviceInfo } from '@/platform/deviceInfo';

/** Before API level 26 Android tells of some changes late or never, and of connections that lead nowhere. */
export const isOldAndroid = () => deviceInfo.os === 'android' && deviceInfo.apiLevel > 0 && deviceInfo.apiLevel < 26;
