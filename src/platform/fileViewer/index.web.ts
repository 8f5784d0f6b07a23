import { browserFiles } from '../files/browserFiles';
import { revokeLater } from '../files/revokeLater';
import type { FileViewer } from './types';

/** Downloads the file instead of opening a page with it, which the browser would block as a pop-up. */
export const fileViewer = {
  open: async (file, contentType) => {
    const url = URL.createObjectURL(new Blob([await browserFiles.readBytes(file)], { type: contentType }));
    const link = document.createElement('a');
    link.href = url;
    link.download = file.slice(file.lastIndexOf('/') + 1);
    link.click();
    revokeLater(url);
  },
} satisfies FileViewer;
