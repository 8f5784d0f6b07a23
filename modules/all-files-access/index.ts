import { requireNativeModule } from 'expo';

type StoragePermissionModule = {
  /** Empty on iOS, like the next two. */
  sharedStorageFolder: string;
  downloadFolder: string;
  externalAppFolder: string;
  isExternalStorageManager(): Promise<boolean>;
  openManageStorageSettings(): Promise<boolean>;
};

export const StoragePermissionModule = requireNativeModule<StoragePermissionModule>('StoragePermissionModule');
