import { waitFor } from '@testing-library/react';
import type { InternalAxiosRequestConfig } from 'axios';
import { apiClient } from '@/api/client';
import { BASE_URL, ReadableVersionWithPlatform } from '@/core/config';
import { AerowyndError } from '@/core/errors';
import { getSettingsIsDownloading } from '@/features/asyncState/selectors';
import { files } from '@/platform/files';
import { signedIn, startApp } from '@/testing/startApp';
import { fetchOrvaneReleaseFile, sendDebugReport } from '../actions';
import { getUploadingStatus } from '../selectors';
import { UploadingStatus } from '../types';
import { settingsRoot } from './root';

const offline = { ...signedIn, NativeCapabilitiesReducer: { isConnected: false } };
const start = (slices: typeof offline = signedIn) => startApp([settingsRoot], slices);

describe('a debug report', () => {
  let requests: InternalAxiosRequestConfig[] = [];
  let answer: () => Promise<void>;

  beforeEach(() => {
    requests = [];
    answer = async () => {};
    apiClient.defaults.adapter = async (config) => {
      requests.push(config);
      await answer();
      return { data: {}, status: 200, statusText: '', headers: {}, config };
    };
  });

  test('contains the state from before the upload, and is sent without a token', async () => {
    const { dispatch, select } = await start();
    dispatch(sendDebugReport());
    expect(select(getUploadingStatus)).toBe(UploadingStatus.UPLOADING);
    await waitFor(() => expect(select(getUploadingStatus)).toBe(UploadingStatus.UPLOADED));

    const [{ method, url, headers, data }] = requests as [InternalAxiosRequestConfig];
    expect(method).toBe('put');
    expect(url?.replace(/\d{4}-\d\d-\d\dT\d\d:\d\d:\d\dZ$/, 'TIME')).toBe(
      `${BASE_URL}/mobileapi/debug/organisation-5/TIME`,
    );
    expect(headers).toMatchObject({
      'Content-Type': 'application/json',
      'x-ms-meta-email': 'ada@example.com',
      'x-ms-meta-organisation': '5',
      'x-ms-meta-client': ReadableVersionWithPlatform,
    });
    expect(headers.has('Authorization')).toBe(false);
    expect(JSON.parse(data).SettingsReducer.status).toBe(UploadingStatus.NOT_START);
  });

  test('tells that it was refused, or that the device is offline', async () => {
    answer = () => Promise.reject(new AerowyndError('refused'));
    const refused = await start();
    refused.dispatch(sendDebugReport());
    await waitFor(() => expect(refused.select(getUploadingStatus)).toBe(UploadingStatus.FAILED));
    expect(requests).toHaveLength(1);

    const { dispatch, select } = await start(offline);
    dispatch(sendDebugReport());
    expect(select(getUploadingStatus)).toBe(UploadingStatus.DISCONNECTED);
    expect(requests).toHaveLength(1);
  });
});

describe('a release', () => {
  const installed = jest.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
  const server = jest.fn<Promise<Response>, Parameters<typeof fetch>>();

  beforeEach(async () => {
    jest.clearAllMocks();
    globalThis.fetch = server;
    server.mockImplementation(async () => new Response('package'));
    await files.remove(files.downloadFolder);
  });

  const download = async (url: string) => {
    const { dispatch, select } = await start();
    dispatch(fetchOrvaneReleaseFile(url));
    expect(select(getSettingsIsDownloading)).toBe(true);
    await waitFor(() => expect(select(getSettingsIsDownloading)).toBe(false));
    return select(({ SettingsReducer: { message, error } }) => ({ message, error }));
  };

  test.each([
    ['the platform', `${BASE_URL}/releases/app-sld-5.13.0.apk`, true],
    ['another host', 'https://files.example/releases/app-sld-5.13.0.apk?key=a/b', false],
  ])('from %s is kept under its name and given to the installer', async (_, url, isTrusted) => {
    expect(await download(url)).toEqual({ message: 'Download Success', error: '' });
    expect(await files.readText(`${files.downloadFolder}/app-sld-5.13.0.apk`)).toBe('package');
    expect(installed).toHaveBeenCalledTimes(1);
    const sent = new Headers(server.mock.calls[0]?.[1]?.headers);
    expect([sent.has('Authorization'), sent.has('Content-Type'), sent.has('X-Aerowynd-UI')]).toEqual([
      isTrusted,
      false,
      true,
    ]);
  });

  test('that cannot be downloaded or is at an insecure address is not installed', async () => {
    server.mockImplementation(async () => new Response('', { status: 404 }));
    expect(await download(`${BASE_URL}/releases/gone.apk`)).toEqual({
      message: '',
      error: 'The download failed (404)',
    });
    expect(await download('http://files.example/app.apk')).toEqual({
      message: '',
      error: 'The release is not at a secure address',
    });
    expect(server).toHaveBeenCalledTimes(1);
    expect(installed).not.toHaveBeenCalled();
  });

  test('is not requested while the device is offline', async () => {
    const { dispatch, select } = await start(offline);
    dispatch(fetchOrvaneReleaseFile(`${BASE_URL}/releases/app.apk`));
    expect(select(getSettingsIsDownloading)).toBe(false);
    expect(select(({ SettingsReducer }) => SettingsReducer.error)).toBe('Network Error');
    expect(server).not.toHaveBeenCalled();
  });
});
