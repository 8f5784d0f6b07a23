import { buffers, eventChannel } from 'redux-saga';
import { call, take } from 'typed-redux-saga';

/** Handles, one after another, all that a listener of the device hears for as long as the saga runs. */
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
