/**
 * Releases the address of a blob after a minute. At once would be too early for a picture or download that is just
 * starting.
 */
export const revokeLater = (url: string) => void setTimeout(() => URL.revokeObjectURL(url), 60000);
