import { files } from '@/platform/files';

/** Where everything that is attached on this device lies. */
export const getBaseDirectory = () => `${files.documentsFolder}/attachments`;
