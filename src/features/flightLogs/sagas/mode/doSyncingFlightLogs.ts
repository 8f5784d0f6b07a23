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
  } catch {} // the log is collected without it
};

/** A file is complete once it has not changed between two runs. Its copy comes first, so one that fails is tried again. */
function* follow(log: FlightLog, { lastModified }: FileStat) {
  if (log.lastModified !== lastModified) yield* put(storeFlightLog({ ...log, lastModified }));
  else if (log.description === UNCOMPLETED) {
    yield* call(copyFlightLog, log);
    // What the server has had under this name was not the whole file.
    yield* put(storeFlightLog({ ...log, description: COMPLETED, status: StoredAttachmentStatus.REQUIRES_UPLOADING }));
  }
}

function* pickUp(file: FileStat) {
  const held = (yield* select(getFlightLogList)).filter(({ originalPath }) => originalPath === file.path);
  // Also that of an organisation that is no longer selected: the mode cannot be stopped before it is finished.
  for (const log of held) if (log.entityType === 'Organisation') yield* call(follow, log, file);

  // Stopped during this run: no later one would finish a new log.
  if (!(yield* select(getIsDeviceLogging))) return;
  const organisationId = yield* select(getSelectedOrg);
  // Who works for two clients hands neither the other's flights. A flight's own log does not stand for its organisation's.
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

/** A failure costs only its own folder or file. */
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

/** A file that was renamed or deleted before its copy was made would be waited for for ever. */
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
