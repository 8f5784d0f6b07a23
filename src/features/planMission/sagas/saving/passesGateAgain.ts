import { difference } from 'es-toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { followOffice } from '@/features/missionSync/sagas/drafts/plans';
import type { RootState } from '@/store/rootState';
import { giveUpQuestions } from '../../actions/gate';
import * as gate from '../../service/flyGate';

const getAwaitsAnswers = (state: RootState) =>
  gate.getAwaitsAirspace(state) || gate.getAwaitsNotices(state) || gate.getAwaitsPilots(state);
const getAsked = (state: RootState) => ({
  airspace: gate.getAskedAirspace(state),
  notices: gate.getAskedNotices(state),
  pilots: gate.getAskedPilots(state),
});

function* waitForAnswers() {
  while (yield* select(getAwaitsAnswers)) yield* take('*');
}

/**
 * Whether the open plan may still be flown with what the office has made of it since the crew pressed: the open form asks
 * what that brings up. Its documentation is looked at once the plan is saved.
 */
export function* passesGateAgain() {
  const before = (yield* select(gate.getFlyGate)).blocking;
  yield* call(followOffice);
  const { late } = yield* race({ done: call(waitForAnswers), late: delay(PATIENCE) });
  if (late) yield* put(giveUpQuestions(yield* select(getAsked)));
  const { blocking } = yield* select(gate.getFlyGate);
  return difference(blocking, [...before, 'documentationIncomplete']).length === 0;
}
