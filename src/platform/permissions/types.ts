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

/** "blocked" means that the system no longer asks the user. Only its settings page can change that. */
export type PermissionResult = 'granted' | 'denied' | 'blocked' | 'unavailable';

export type Permissions = {
  /** "unavailable" for a permission of another platform. */
  check(id: PermissionId): Promise<PermissionResult>;
  /** The permissions of this platform among the given ones, in the given order. */
  checkMultiple(ids: PermissionId[]): Promise<Partial<Record<PermissionId, PermissionResult>>>;
  request(id: PermissionId): Promise<PermissionResult>;
  /** Opens the app's page in the system settings. */
  openSettings(): Promise<void>;
  /**
   * Whether the app may access the files of all apps. From API level 30 on the user allows that on a separate page.
   */
  hasAllFilesAccess(): Promise<boolean>;
  openAllFilesAccessSettings(): Promise<boolean>;
};
