import { requireNativeModule } from 'expo';

type StoragePermissionModule = {
  /** This and the next two folders are empty texts on iOS. */
  sharedStorageFolder: string;
  downloadFolder: string;
  externalAppFolder: string;
  isExternalStorageManager(): Promise<boolean>;
  openManageStorageSettings(): Promise<boolean>;
};

export const StoragePermissionModule = requireNativeModule<StoragePermissionModule>('StoragePermissionModule');
