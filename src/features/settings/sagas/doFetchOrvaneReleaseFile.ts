import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { getOrvaneReleaseFile } from '@/api/releaseFile';
import { messageOf } from '@/core/errors';
import { logException } from '@/core/logging';
import { startSettingsIsDownloading, stopSettingsIsDownloading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { deviceInfo } from '@/platform/deviceInfo';
import { files } from '@/platform/files';
import { permissions } from '@/platform/permissions';
import { type fetchOrvaneReleaseFile, updateOrvaneReleaseFileInfo } from '../actions';

const STORE_FILES = 'android.permission.WRITE_EXTERNAL_STORAGE';

/** Up to Android 9, a download needs the permission to store files. */
const mayDownload = async (): Promise<boolean> => {
  if (deviceInfo.os !== 'android' || deviceInfo.apiLevel >= 29) return true;
  const answer = await permissions.request(STORE_FILES);
  if (answer === 'blocked') await permissions.openSettings();
  return answer === 'granted';
};

/** The file's name without the query. `URL` resolves the path, so the name cannot lead to another folder. */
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
    if (!(yield* call(mayDownload))) {
      yield* put(updateOrvaneReleaseFileInfo('', 'Allow access to the storage to download the update'));
      return;
    }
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
