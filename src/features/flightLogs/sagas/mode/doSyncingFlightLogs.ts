import { call, put, select } from 'typed-redux-saga';
import { generateUnsavedId, isServerRegisteredId } from '@/core/ids';
import { logException } from '@/core/logging';
import { appColors } from '@/core/palette';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { files } from '@/platform/files';
import type { FileStat } from '@/platform/files/types';
import { localNotifications } from '@/platform/localNotifications';
import { forgetFlightLog, storeFlightLog } from '../../actions';
import { toFlightLog } from '../../rules/logFiles';
import { isBetween } from '../../rules/times';
import {
  getFindingDevice,
  getFlightLogList,
  getIsDeviceLogging,
  getLoggingStartTime,
  getStoredOrgFlightLogs,
} from '../../selectors';
import { listFlightLogFiles } from '../../service/folders';
import { copyFlightLog } from '../../service/logFiles';
import { COMPLETED, type FlightLog, UNCOMPLETED } from '../../types';
import { getDjiLogFileDirectories } from '../getDjiLogFileDirectories';
import { doOrganisationFlightLogUpload } from './doOrganisationFlightLogUpload';

const CHANNEL = { id: 'flight-logs', name: 'Flight logs', importance: 'low' } as const;

const tellOfNewLog = async (id: string) => {
  try {
    await localNotifications.createChannel(CHANNEL);
    const android = { channelId: CHANNEL.id, color: appColors.finalisedColor };
    await localNotifications.show({ id, body: 'Detected new flight log.', android });
  } catch {} // the log is collected even if the user cannot be notified
};

/**
 * Copies a log once its file has not changed between two runs. Only then is it marked as completed, so that a failed
 * copy is tried again.
 */
function* follow(log: FlightLog, { lastModified }: FileStat) {
  if (log.lastModified !== lastModified) yield* put(storeFlightLog({ ...log, lastModified }));
  else if (log.description === UNCOMPLETED) {
    yield* call(copyFlightLog, log);
    // An incomplete version of the file may have been sent before, so mark the log as waiting again.
    yield* put(storeFlightLog({ ...log, description: COMPLETED, status: StoredAttachmentStatus.REQUIRES_UPLOADING }));
  }
}

function* pickUp(file: FileStat) {
  const held = (yield* select(getFlightLogList)).filter(({ originalPath }) => originalPath === file.path);
  // Include logs of an organisation that is no longer selected: the mode cannot be stopped until they are complete.
  for (const log of held) if (log.entityType === 'Organisation') yield* call(follow, log, file);

  // If the mode was stopped during this run, do not add a new log: no later run would complete it.
  if (!(yield* select(getIsDeviceLogging))) return;
  const organisationId = yield* select(getSelectedOrg);
  // A file that was collected for one organisation must never go to another. If this organisation has it only as a
  // flight's log, it is collected once more.
  const isTaken = held.some((log) => log.entityType === 'Organisation' || log.organisationId !== organisationId);
  if (!isServerRegisteredId(organisationId) || isTaken) return;
  const id = generateUnsavedId();
  const log = toFlightLog(file, {
    id,
    entityType: 'Organisation',
    organisationId,
    ...(yield* select(getFindingDevice)),
  });
  yield* put(storeFlightLog({ ...log, description: UNCOMPLETED }));
  yield* call(tellOfNewLog, id);
}

/** Logs a failure and goes on, so that it affects only one folder or file. */
function* reported(step: Generator) {
  try {
    yield* step;
  } catch (failure) {
    yield* call(logException, failure, 'get dji log file');
  }
}

function* scan(folder: string) {
  const found = (yield* call(listFlightLogFiles, folder)) ?? [];
  const start = Date.parse(yield* select(getLoggingStartTime));
  for (const file of found) if (isBetween(file.lastModified, start, Date.now())) yield* reported(pickUp(file));
}

/** Removes logs whose file was renamed or deleted before it was copied. They could never be completed. */
function* forgetVanishedFiles() {
  for (const { id, description, originalPath } of yield* select(getStoredOrgFlightLogs))
    if (description === UNCOMPLETED && !(yield* call(files.exists, originalPath))) yield* put(forgetFlightLog(id));
}

/** One run of the flight-logging mode. */
export function* doSyncingFlightLogs() {
  try {
    for (const folder of yield* call(getDjiLogFileDirectories)) yield* reported(scan(folder));
    yield* call(forgetVanishedFiles);
    yield* call(doOrganisationFlightLogUpload);
  } catch (failure) {
    yield* call(logException, failure, 'do syncing flight logs');
  }
}
