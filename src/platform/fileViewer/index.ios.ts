import { viewDocument } from '@react-native-documents/viewer';
import { files } from '../files';
import type { FileViewer } from './types';

/** The system tells the type by the file's extension. Android is built without this library. */
export const fileViewer = {
  open: async (file, _contentType) => {
    await viewDocument({ uri: await files.displayUrl(file) });
  },
} satisfies FileViewer;
