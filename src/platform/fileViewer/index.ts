import * as FileSystem from 'expo-file-system/legacy';
import { SystemFilesModule } from '../../../modules/system-files';
import { files } from '../files';
import type { FileViewer } from './types';

export const fileViewer = {
  open: async (file, contentType) => {
    if (!SystemFilesModule) throw new Error('This device has no viewer for files');
    // Android does not let the viewer open the plain path of this app's file, so it gets a content address.
    const uri = file.startsWith('content://')
      ? file
      : await FileSystem.getContentUriAsync(await files.displayUrl(file));
    await SystemFilesModule.open(uri, contentType);
  },
} satisfies FileViewer;
