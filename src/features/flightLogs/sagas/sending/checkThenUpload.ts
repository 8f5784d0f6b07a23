import { uniq } from 'es-toolkit';
import { buffers, channel } from 'redux-saga';
import { call, put, select, take } from 'typed-redux-saga';
import { doingPreSyncCheck } from '@/api/flightLogs';
import { sessionPart } from '@/core/session';
import { noteSession, type Session } from '@/core/tokens';
import { headersIn } from '@/features/attachments/sagas/sending/headersIn';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { files } from '@/platform/files';
import { callServer } from '@/store/sagas/callServer';
import { updateFlightLog } from '../../actions';
import { isOnServer } from '../../rules/logFiles';
import { ensureCopy, toPreSyncCheckFile } from '../../service/logFiles';
import type { FlightLog, PreSyncCheckFile } from '../../types';
import { getSendableFlightLogs } from './places';
import { removeSentCopies } from './removeSentCopies';
import { uploadFlightLog } from './uploadFlightLog';

/**
 * Lets only one upload run at a time. Flight-logging mode and a sync may want to send the same log, and the result of
 * the server's check is reliable only while nobody else uploads.
 */
const getTurn = sessionPart(() => {
  const turn = channel<true>(buffers.fixed(1));
  turn.put(true);
  return turn;
});

/** Hashes the app's copies of the logs, because these are uploaded. */
function* convertToPreSyncCheckFileListFromStore(logs: FlightLog[]) {
  const list: PreSyncCheckFile[] = [];
  for (const { id, fileName, lastModified, path } of logs) {
    const fileSize = yield* call(files.size, path);
    list.push(yield* call(toPreSyncCheckFile, { fileName, fileSize, lastModified, path, id }));
  }
  return list;
}

function* sendToOrganisation(organisationId: number, wanted: FlightLog[], session: Session) {
  const logs: FlightLog[] = [];
  for (const log of wanted) if (yield* call(ensureCopy, log)) logs.push(log);
  if (logs.length === 0) return false;

  const body = { organisationId, files: yield* call(convertToPreSyncCheckFileListFromStore, logs) };
  const headers = yield* call(headersIn, session);
  const reply = yield* callServer(() => doingPreSyncCheck(body, headers));

  let isAllSent = logs.length === wanted.length;
  for (const { id, fileName, originalPath, path } of logs) {
    if (isOnServer(reply, fileName))
      yield* put(updateFlightLog(id, fileName, originalPath, StoredAttachmentStatus.SYNCED));
    else if (!(yield* call(uploadFlightLog, path, session))) isAllSent = false;
  }
  return isAllSent;
}

/**
 * Uploads the wanted logs that can be sent and that the server does not have. Returns whether it has all of them now.
 * If the check fails for one organisation, the others' logs are sent first, and then the error is thrown.
 */
export function* checkThenUpload(isWanted: (log: FlightLog) => boolean) {
  const session = noteSession();
  const turn = getTurn();
  yield* take(turn);
  try {
    const logs = (yield* select(getSendableFlightLogs)).filter(isWanted);
    const failures: unknown[] = [];
    let isAllSent = true;
    for (const id of uniq(logs.map(({ organisationId }) => organisationId))) {
      const own = logs.filter(({ organisationId }) => organisationId === id);
      try {
        if (!(yield* call(sendToOrganisation, id, own, session))) isAllSent = false;
      } catch (failure) {
        failures.push(failure);
      }
    }
    yield* call(removeSentCopies);
    if (failures.length > 0) throw failures[0];
    return isAllSent;
  } finally {
    yield* put(turn, true);
  }
}
