import { app } from '@/core/app';
import { enableLocationServices } from '@/features/device/actions';
import { showDisclosure } from '@/features/device/service/disclosures';
import { requestLocationPermissions } from '@/features/device/service/locationPermissions';
import type { PermissionListItem } from '@/features/device/types';
import { requestNotificationPermission } from '@/features/notifications/service/requestNotificationPermission';
import { permissions } from '@/platform/permissions';

/** Requests one permission of the list. Opens the system's settings if the system no longer asks the user. */
export const requestListedPermission = async ({ key, request }: PermissionListItem): Promise<void> => {
  switch (key) {
    case 'android.permission.POST_NOTIFICATIONS':
      if (!(await requestNotificationPermission())) await permissions.openSettings();
      return;
    case 'ios.permission.CAMERA':
    case 'android.permission.CAMERA':
      if ((await showDisclosure('camera')) && !(await request())) await permissions.openSettings();
      return;
    case 'ios.permission.LOCATION_WHEN_IN_USE':
    case 'android.permission.ACCESS_FINE_LOCATION':
    case 'android.permission.ACCESS_BACKGROUND_LOCATION':
      app.dispatch(enableLocationServices(await requestLocationPermissions()));
      return;
    default:
  }
};
