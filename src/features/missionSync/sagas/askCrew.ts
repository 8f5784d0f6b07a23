import { call, put } from 'typed-redux-saga';
import { startAskingCrew, stopAskingCrew } from '@/features/asyncState/actions';
import { alerts } from '@/platform/alerts';

/** Asks about a mission. The question for a backup, which may be about another one, gives way meanwhile. */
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
