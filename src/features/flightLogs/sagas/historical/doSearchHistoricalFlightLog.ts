import { call, put, race, select, take } from 'typed-redux-saga';
import { doingPreSyncCheck } from '@/api/flightLogs';
import { AerowyndError } from '@/core/errors';
import { isServerRegisteredId } from '@/core/ids';
import { logException } from '@/core/logging';
import { noteSession } from '@/core/tokens';
import { headersIn } from '@/features/attachments/sagas/sending/headersIn';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { FileStat } from '@/platform/files/types';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import * as actions from '../../actions';
import { isOnServer } from '../../rules/logFiles';
import { isBetween } from '../../rules/times';
import { listFlightLogFiles } from '../../service/folders';
import { toPreSyncCheckFile } from '../../service/logFiles';
import { type DeviceFlightLogSummary, HistoricalFlightsStatus, type PreSyncCheckFile } from '../../types';
import { getDjiLogFileDirectories } from '../getDjiLogFileDirectories';

const { SEARCH, SEARCHED, ERROR } = HistoricalFlightsStatus;

const wholeSeconds = (time: number) => Math.floor(time / 1000);

function* collectAllDjiFlightLogs(startDate: string, endDate: string) {
  const start = wholeSeconds(Date.parse(startDate));
  const end = wholeSeconds(Date.parse(endDate));
  const inPeriod: FileStat[] = [];
  const deviceFlightLogSummary: DeviceFlightLogSummary = {};
  try {
    for (const folder of yield* call(getDjiLogFileDirectories)) {
      const found = yield* call(listFlightLogFiles, folder);
      if (!found) continue;
      deviceFlightLogSummary[folder] = { count: found.length };
      inPeriod.push(...found.filter(({ lastModified }) => isBetween(wholeSeconds(lastModified), start, end)));
    }
  } catch (failure) {
    yield* call(logException, failure, 'Collect all Dji flight logs');
    throw failure;
  }
  return { files: inPeriod, deviceFlightLogSummary };
}

/** Leaves out empty files, because they contain no flight. */
function* convertToPreSyncCheckFileList(found: FileStat[]) {
  const list: PreSyncCheckFile[] = [];
  for (const { filename: fileName, size: fileSize, lastModified, path } of found)
    if (fileSize) list.push(yield* call(toPreSyncCheckFile, { fileName, fileSize, lastModified, path }));
  return list;
}

function* search(startDate: string, endDate: string) {
  const session = noteSession();
  const found = yield* call(collectAllDjiFlightLogs, startDate, endDate);
  yield* put(actions.updateDeviceFlightLogSummary(found.deviceFlightLogSummary));
  const hashed = yield* call(convertToPreSyncCheckFileList, found.files);

  const headers = yield* call(headersIn, session);
  const organisationId = yield* select(getSelectedOrg);
  if (!isServerRegisteredId(organisationId)) throw new AerowyndError('No organisation is selected');
  const list = { organisationId, historicalFlightsStatus: SEARCHED, total: 0, progress: 0, files: hashed };
  const reply = yield* call(doingPreSyncCheck, list, headers);
  const checked = hashed.map((file) => ({ ...file, exists: isOnServer(reply, file.fileName) }));
  yield* put(
    actions.storeCurrentOrgFlightLogs({
      ...list,
      files: checked,
      total: checked.filter(({ exists }) => !exists).length,
    }),
  );
}

/** Finds the logs of a past period, and which of them the server lacks. */
export function* doSearchHistoricalFlightLog({ payload }: ReturnType<typeof actions.searchHistoricalFlightLog>) {
  try {
    const { isCancelled } = yield* race({
      done: call(search, payload.startDate, payload.endDate),
      isCancelled: take(actions.cancelHistoricalFlightSearch),
    });
    if (isCancelled) yield* put(actions.updateHistoricalFlightStatus(SEARCH));
  } catch (failure) {
    yield* call(logException, failure, 'bulk flight logs');
    yield* put(actions.updateHistoricalFlightStatus(ERROR));
    yield* call(handleErrorCode, failure);
  }
}
