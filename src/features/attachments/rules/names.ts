import dayjs from 'dayjs';

const now = () => dayjs().format('YYYYMMDD_HHmmss');

export const namePhoto = (prefix: string) => `${prefix}_IMG_${now()}`;

/** The name under which an imported file is shown: its file name without the extension. */
export const nameImport = (fileName?: string | null) => fileName?.replace(/(.)\.[^.]*$/, '$1') || `FILE_${now()}`;
