import { buffers, eventChannel } from 'redux-saga';
import { call, take } from 'typed-redux-saga';

/** Handles the reports of a device listener, one after another, until the saga is cancelled. */
export function* follow<Report extends object | string>(
  listen: (listener: (report: Report) => void) => () => void,
  handle: (report: Report) => Generator,
) {
  const reports = eventChannel<Report>(listen, buffers.expanding());
  try {
    while (true) yield* call(handle, yield* take(reports));
  } finally {
    reports.close();
  }
}
