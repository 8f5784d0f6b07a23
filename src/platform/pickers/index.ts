import { getDocumentAsync } from 'expo-document-picker';
import { launchImageLibraryAsync, UIImagePickerPreferredAssetRepresentationMode } from 'expo-image-picker';
import { failure } from '../failure';
import { plainPath } from '../files/paths';
import type { Pickers } from './types';

/** The codes of the errors that a failed copy can cause, as it has none of its own. */
const UNREADABLE = ['ERR_FAILED_TO_READ_DOCUMENT', 'ERR_INVALID_FILE', 'ERR_UNEXPECTED'];

export const pickers = {
  pickPhoto: async () => {
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: ['images'],
      // Below 1 Android would turn a HEIC into a JPEG but still report the old type.
      quality: 1,
      // Otherwise iOS hands over HEIC.
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    });
    const photo = assets?.[0];
    return photo ? { path: plainPath(photo.uri), name: photo.fileName ?? null, type: photo.mimeType ?? null } : null;
  },
  pickFile: async () => {
    const { assets } = await getDocumentAsync().catch((error) => {
      throw failure(error.message, { isUnreadable: UNREADABLE.includes(error.code) });
    });
    const file = assets?.[0];
    return file ? { path: plainPath(file.uri), name: file.name || null, type: file.mimeType ?? null } : null;
  },
} satisfies Pickers;
