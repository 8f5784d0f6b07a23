import { call } from 'typed-redux-saga';
import { alerts } from '@/platform/alerts';

/** Shows an alert and goes on without waiting for its answer. */
export function* tell(title: string, message?: string) {
  yield* call(() => void alerts.show(title, message));
}
