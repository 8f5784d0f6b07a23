import { AerowyndError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { files } from '@/platform/files';
import { isFlightLogFile } from '../rules/logFiles';

const shared = files.sharedStorageFolder;

/** From Android 11 on, no app can read these folders, even with the user's permission. There they count as missing. */
const DJI_GO_APP_ANDROID_LOG_DIRECT_FOLDER = [
  `${shared}/Android/data/dji.go.v5/files/FlightRecord/`,
  `${shared}/Android/data/com.emesent/files/DJI/FlightRecord/`,
  `${shared}/Android/data/com.ugcs.companion/files/DJI/FlightRecord/`,
  `${shared}/Android/data/com.ugcs.companion.m300/files/DJI/com.ugcs.companion.m300/FlightRecord/`,
];
const DJI_GO_APP_ANDROID_LOG_DYNAMIC_FOLDER = `${shared}/DJI/dji.prof.mg.gsp/LOG/`;
const DJI_GO_APP_ANDROID_LOG_STATIC_FOLDER = `${shared}/DJI/`;
const DJI_GO_APP_ANDROID_LOG_STATIC_MOCK_FOLDER = `${files.documentsFolder}/`;
export const DUMMY_LOG_FOLDER = `${files.documentsFolder}/dummyFlightLogs/`;

const failToList = (failure: unknown): never => {
  logMessage(failure, Severity.Warning);
  throw new AerowyndError('NullPointerException in lstat');
};

const isValidFolder = (path: string) => files.isFolder(path).catch(() => false);
const getFileList = (folder: string) => files.listStats(folder).catch(failToList);
const listFilesAndDirectories = (folder: string) => files.list(folder).catch(failToList);

/**
 * The paths of everything in a folder. Reads only the names: drone apps also keep videos and maps here, and it would
 * take long to find out their sizes.
 */
const pathsIn = async (folder: string) =>
  (await isValidFolder(folder)) ? (await listFilesAndDirectories(folder)).map((name) => folder + name) : [];

/** The folders in which drone apps may keep their logs. Some of these may not exist or not be folders. */
export const listDroneAppFolders = async (): Promise<string[]> => [
  ...DJI_GO_APP_ANDROID_LOG_DIRECT_FOLDER,
  ...(await pathsIn(DJI_GO_APP_ANDROID_LOG_DYNAMIC_FOLDER).catch(() => [])),
  ...(await pathsIn(DJI_GO_APP_ANDROID_LOG_STATIC_FOLDER)).map((path) => `${path}/FlightRecord/`),
  ...(await pathsIn(DJI_GO_APP_ANDROID_LOG_STATIC_MOCK_FOLDER)).filter((path) => path.includes('/djitest')),
];

/** The flight logs in a folder; undefined if there is no such folder. */
export const listFlightLogFiles = async (folder: string) =>
  (await isValidFolder(folder)) ? (await getFileList(folder)).filter(isFlightLogFile) : undefined;
