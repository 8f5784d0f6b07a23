import { files } from '@/platform/files';

/** The folder for all files that are attached on this device. */
export const getBaseDirectory = () => `${files.documentsFolder}/attachments`;
