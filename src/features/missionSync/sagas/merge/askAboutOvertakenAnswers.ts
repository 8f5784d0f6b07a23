import { uniq } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { listOvertakenAnswers, settleOvertakenAnswers } from '@/features/missions/rules/merge/overtakenAnswers';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionResult } from '@/features/missions/types';
import { askCrew } from '../askCrew';
import { sendSoon } from '../runs/sendSoon';

/** Asks whose answers count if another device has answered a form first. Returns whether the crew has decided. */
export function* askAboutOvertakenAnswers(held: MissionResult) {
  const asked = listOvertakenAnswers(held);
  const name = (yield* select(getMissionById, held.id))?.name ?? 'A mission';
  const forms = uniq(asked.map(({ formName }) => formName)).join(', ');
  const question = `${name}: another device has answered ${forms} before your answers could be sent. Which answers do you want to keep?`;
  const answer = yield* call(askCrew, 'Answered on Two Devices', question, ['Theirs', 'Mine']);
  const result = yield* select(getMissionResultById, held.id);
  // A copy that has been marked for backup in the meantime keeps its own answers.
  if (!answer || !result || result.forBackup) return Boolean(answer);
  yield* put(updateMissionResult(settleOvertakenAnswers(result, asked, answer === 'Mine')));
  if (answer === 'Mine') yield* call(sendSoon, result.id);
  return true;
}
