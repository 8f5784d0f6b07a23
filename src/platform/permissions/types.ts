export type PermissionId =
  | 'ios.permission.LOCATION_WHEN_IN_USE'
  | 'ios.permission.LOCATION_ALWAYS'
  | 'ios.permission.CAMERA'
  | 'android.permission.ACCESS_FINE_LOCATION'
  | 'android.permission.ACCESS_BACKGROUND_LOCATION'
  | 'android.permission.POST_NOTIFICATIONS'
  | 'android.permission.READ_EXTERNAL_STORAGE'
  | 'android.permission.WRITE_EXTERNAL_STORAGE'
  | 'android.permission.CAMERA';

/** "blocked": the system asks the user no more, only its settings page helps. */
export type PermissionResult = 'granted' | 'denied' | 'blocked' | 'unavailable';

export type Permissions = {
  /** "unavailable" for a permission of another platform. */
  check(id: PermissionId): Promise<PermissionResult>;
  /** The permissions of this platform among the given ones, in the given order. */
  checkMultiple(ids: PermissionId[]): Promise<Partial<Record<PermissionId, PermissionResult>>>;
  request(id: PermissionId): Promise<PermissionResult>;
  /** The app's page in the system settings. */
  openSettings(): Promise<void>;
  /** Android from API level 30: access to the files of all apps, which the user gives on a page of its own. */
  hasAllFilesAccess(): Promise<boolean>;
  openAllFilesAccessSettings(): Promise<boolean>;
};
