import { omit } from 'es-toolkit';
import { isPlatformUrl } from '@/core/config';
import { AerowyndError } from '@/core/errors';
import { fileTransfer } from '@/platform/fileTransfer';
import { fileViewer } from '@/platform/fileViewer';
import type { RequestHeaders } from './headers';

const PACKAGE = 'application/vnd.android.package-archive';

/** Downloads a release and hands it to the package installer. */
export const getOrvaneReleaseFile = async (headers: RequestHeaders, url: string, path: string): Promise<string> => {
  const isOwn = isPlatformUrl(url);
  // Only a development server may send a release without encryption. Elsewhere a stranger on the network could replace
  // the program.
  if (!isOwn && !/^https:/i.test(url)) throw new AerowyndError('The release is not at a secure address');
  const file = await fileTransfer.downloadBySystem({
    url,
    headers: omit(headers, isOwn ? ['Content-Type'] : ['Content-Type', 'Authorization']),
    path,
    contentType: PACKAGE,
    title: 'Side Loaded Version Update',
    limit: 180000,
  });
  await fileViewer.open(file, PACKAGE);
  return file;
};
