import { viewDocument } from '@react-native-documents/viewer';
import { files } from '../files';
import type { FileViewer } from './types';

/**
 * The content type is not used: iOS tells it by the file's extension. Builds for Android do not contain this library.
 */
export const fileViewer = {
  open: async (file, _contentType) => {
    await viewDocument({ uri: await files.displayUrl(file) });
  },
} satisfies FileViewer;
