import { useEffect, useEffectEvent, useState } from 'react';
import { useForeground } from '@/components/hooks/useForeground';
import { logException } from '@/core/logging';
import { requestCameraPermission, requestCameraPermissionIOS } from '@/features/device/service/cameraPermissions';
import { alerts } from '@/platform/alerts';
import { deviceInfo } from '@/platform/deviceInfo';
import { permissions } from '@/platform/permissions';

const ALERT_DELAY = 500;

const ask = async () => {
  if (deviceInfo.os !== 'ios') return requestCameraPermission();
  return (await requestCameraPermissionIOS()) ? 'granted' : 'blocked';
};

/** Returns whether the system settings have been opened. */
const offerSettings = async () => {
  const answer = await alerts.show(
    'Camera not authorised',
    'Simply tap “Go To Settings” and enable the camera permission for the Aerowynd Orvane',
    [{ text: 'Cancel', style: 'cancel' }, { text: 'Go to Settings' }],
  );
  if (answer !== 'Go to Settings') return false;
  try {
    await permissions.openSettings();
    return true;
  } catch (failure) {
    logException(failure, 'Linking.openSettings');
    return false;
  }
};

/** Asks for permission to use the camera. Calls `onCancel` if the user does not give it. */
export const useCameraAccess = (onCancel: () => void) => {
  const [access, setAccess] = useState<'granted' | 'blocked'>();
  const cancel = useEffectEvent(onCancel);

  useEffect(() => {
    let isOpen = true;
    ask().then((answer) => {
      if (!isOpen) return;
      if (answer === 'denied') cancel();
      else setAccess(answer);
    });
    return () => {
      isOpen = false;
    };
  }, []);

  useEffect(() => {
    if (access !== 'blocked') return;
    let isOpen = true;
    const timer = setTimeout(async () => {
      if (!(await offerSettings()) && isOpen) cancel();
    }, ALERT_DELAY);
    return () => {
      isOpen = false;
      clearTimeout(timer);
    };
  }, [access]);

  // Check again when the user comes back from the settings. Only Android needs this: iOS ends the app when the user
  // changes its permission there.
  useForeground(async () => {
    if (access === 'blocked' && (await permissions.check('android.permission.CAMERA')) === 'granted')
      setAccess('granted');
  });

  return { access, onRefused: () => setAccess('blocked') };
};
