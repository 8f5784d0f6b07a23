import { call, put, select } from 'typed-redux-saga';
import { postNewIncidentReport } from '@/api/incidentReports';
import { tell } from '@/features/attachments/sagas/tell';
import { getNetworkConnected } from '@/features/device/selectors';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { isServerId } from '@/features/missions/rules/ids';
import { backTo, getCurrentRoute } from '@/navigation/service/navigation';
import { ROUTES } from '@/navigation/service/routes';
import { callPlatform } from '@/store/sagas/callPlatform';
import { runOnce } from '@/store/sagas/runOnce';
import { userWorker } from '@/store/sagas/userWorker';
import { storeIncidentReportId, updateIncidentReportList, updateIncidentSubmitting } from '../actions';
import { isSameIncident } from '../rules/isSameIncident';
import { getIncidentReportPhotos, getNewIncidentReport } from '../selectors';
import type { IncidentReport } from '../types';
import { uploadPhotos } from './uploadPhotos';

type Body = IncidentReport['body'];

const FAILED = 'Oops, please check the input is correct';

const ALERTS = {
  submitted: ['Successfully submitted!', ''],
  failed: [FAILED, ''],
  offline: [FAILED, 'You are offline. The report is kept on this device: submit it again when you have a connection.'],
  photosWait: ['Not all photos were sent', 'The report has arrived. Submit again to send the remaining photos.'],
  photosLost: ['Not all photos were sent', 'The report has arrived, but some photos are no longer on this device.'],
  noId: [
    'The photos were not sent',
    'The server took the report but gave no place for its photos. Submitting again sends the report once more, with them.',
  ],
  changed: [
    'Your changes were not sent',
    'The report has arrived as it was when you submitted it. The changed one goes as a new report when you submit it.',
  ],
} as const;

function* say(what: keyof typeof ALERTS) {
  yield* call(tell, ALERTS[what][0], ALERTS[what][1]);
}

function* sayFailed() {
  yield* say((yield* select(getNetworkConnected)) ? 'failed' : 'offline');
}

function* hasChangedSince(sent: Body) {
  return !isSameIncident((yield* select(getNewIncidentReport)).body, sent);
}

function* post(body: Body) {
  yield* call(writeState);
  const { id } = yield* callPlatform((headers) => postNewIncidentReport(body, headers));
  if (id && !(yield* hasChangedSince(body))) {
    yield* put(storeIncidentReportId(id));
    yield* call(writeState);
  }
  return id || null;
}

/** Returns to the mission, unless the user has already left the report's screens. */
const leaveReport = () => {
  if (ROUTES.incidentReportProcess.some((name) => name === getCurrentRoute()?.name)) backTo('missionDetail');
};

function* submit({ id: knownId, body }: IncidentReport) {
  if (!isServerId(body.missionId)) return yield* sayFailed();
  yield* put(updateIncidentSubmitting(true));
  const id = knownId ?? (yield* post(body));
  const outcomes = id ? yield* uploadPhotos(id, body.photos) : [];
  if (yield* hasChangedSince(body)) return yield* say('changed');
  if ((yield* select(getIncidentReportPhotos)).length > 0) return yield* say(id ? 'photosWait' : 'noId');
  yield* say(outcomes.includes('lost') ? 'photosLost' : 'submitted');
  yield* put(updateIncidentReportList({ id, body }));
  yield* call(leaveReport);
  yield* call(writeState);
}

const trySubmit = userWorker(
  { createNewIncidentReport: submit },
  { done: updateIncidentSubmitting(false), failed: sayFailed },
);

/** Submits the stored report, unless its mission is missing. Returns the report's content. */
function* submitWhatWaits() {
  const report = yield* select(getNewIncidentReport);
  if (report.body.missionId !== null) yield* call(trySubmit, report);
  return report.body;
}

/**
 * Submits the report. If a submission is already running, waits for it, and starts another one only if the report has
 * changed since.
 */
export function* createNewIncidentReport() {
  yield* runOnce('incidentReport', submitWhatWaits, hasChangedSince);
}
