import { AerowyndError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { files } from '@/platform/files';
import { isFlightLogFile } from '../rules/logFiles';

const shared = files.sharedStorageFolder;

/** From Android 11 on no app can read these, whatever the user grants: there they count as missing. */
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

/** By their names alone: a drone app keeps its videos and maps here too, and their sizes take long to add up. */
const pathsIn = async (folder: string) =>
  (await isValidFolder(folder)) ? (await listFilesAndDirectories(folder)).map((name) => folder + name) : [];

/** Where drone apps may keep their logs. Not all of these are there, or are folders. */
export const listDroneAppFolders = async (): Promise<string[]> => [
  ...DJI_GO_APP_ANDROID_LOG_DIRECT_FOLDER,
  ...(await pathsIn(DJI_GO_APP_ANDROID_LOG_DYNAMIC_FOLDER).catch(() => [])),
  ...(await pathsIn(DJI_GO_APP_ANDROID_LOG_STATIC_FOLDER)).map((path) => `${path}/FlightRecord/`),
  ...(await pathsIn(DJI_GO_APP_ANDROID_LOG_STATIC_MOCK_FOLDER)).filter((path) => path.includes('/djitest')),
];

/** Nothing where there is no such folder. */
export const listFlightLogFiles = async (folder: string) =>
  (await isValidFolder(folder)) ? (await getFileList(folder)).filter(isFlightLogFile) : undefined;
