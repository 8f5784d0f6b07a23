import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { getOrvaneReleaseFile } from '@/api/releaseFile';
import { messageOf } from '@/core/errors';
import { logException } from '@/core/logging';
import { startSettingsIsDownloading, stopSettingsIsDownloading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { files } from '@/platform/files';
import { type fetchOrvaneReleaseFile, updateOrvaneReleaseFileInfo } from '../actions';

/** Without a query, and resolved: nothing in it leads out of the folder. */
const fileNameOf = (url: string): string => {
  const { pathname } = new URL(url);
  return pathname.slice(pathname.lastIndexOf('/') + 1);
};

export function* doFetchOrvaneReleaseFile({ payload: { url } }: ReturnType<typeof fetchOrvaneReleaseFile>) {
  if (!(yield* select(getNetworkConnected))) {
    yield* put(updateOrvaneReleaseFileInfo('', 'Network Error'));
    return;
  }
  yield* put(startSettingsIsDownloading());
  try {
    yield* call(files.makeFolder, files.downloadFolder);
    const path = `${files.downloadFolder}/${fileNameOf(url)}`;
    yield* call(getOrvaneReleaseFile, yield* call(getRequestHeaders), url, path);
    yield* put(updateOrvaneReleaseFileInfo('Download Success', ''));
  } catch (failure) {
    yield* call(logException, failure, 'doFetchOrvaneReleaseFile');
    yield* put(updateOrvaneReleaseFileInfo('', messageOf(failure, 'Error in downloading')));
  } finally {
    yield* put(stopSettingsIsDownloading());
  }
}
