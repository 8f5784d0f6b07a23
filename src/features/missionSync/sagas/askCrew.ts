import { call, put } from 'typed-redux-saga';
import { startAskingCrew, stopAskingCrew } from '@/features/asyncState/actions';
import { alerts } from '@/platform/alerts';

/** Asks the crew about a mission. Meanwhile any question about a backup is hidden. */
export function* askCrew(title: string, question: string, answers: string[]) {
  yield* put(startAskingCrew());
  try {
    return yield* call(() =>
      alerts.show(
        title,
        question,
        answers.map((text) => ({ text })),
      ),
    );
  } finally {
    yield* put(stopAskingCrew());
  }
}
