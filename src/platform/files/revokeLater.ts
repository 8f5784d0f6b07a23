/** Frees the address of a blob in a browser. At once, it would fail a picture or a download that is just starting. */
export const revokeLater = (url: string) => void setTimeout(() => URL.revokeObjectURL(url), 60000);
