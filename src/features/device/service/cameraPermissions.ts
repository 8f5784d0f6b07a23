import { deviceInfo } from '@/platform/deviceInfo';
import { permissions } from '@/platform/permissions';
import { type RequestOptions, showDisclosure } from './disclosures';

type CameraStatus = 'granted' | 'denied' | 'blocked';

const ANDROID_CAMERA = 'android.permission.CAMERA';

/** Does nothing on iOS, where the camera itself asks the user. */
export const requestCameraPermission = async (options?: RequestOptions): Promise<CameraStatus> => {
  if (deviceInfo.os !== 'android') return 'granted';
  try {
    if ((await permissions.check(ANDROID_CAMERA)) === 'granted') return 'granted';
    if (!(await showDisclosure('camera', options))) return 'denied';
    const answer = await permissions.request(ANDROID_CAMERA);
    return answer === 'unavailable' ? 'denied' : answer;
  } catch {
    return 'denied';
  }
};

export const checkCameraPermissionIOS = async (): Promise<boolean> =>
  (await permissions.check('ios.permission.CAMERA')) === 'granted';

export const requestCameraPermissionIOS = async (): Promise<boolean> => {
  try {
    return (await checkCameraPermissionIOS()) || (await permissions.request('ios.permission.CAMERA')) === 'granted';
  } catch {
    return false;
  }
};
