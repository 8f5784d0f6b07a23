import { difference } from 'es-toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { getPlannedCheckResult } from '@/features/airspace/selectors';
import { FlightStatus } from '@/features/airspace/types';
import type { RootState } from '@/store/rootState';
import { giveUpQuestions } from '../../actions/gate';
import { toFlight } from '../../rules/flight';
import { getMissionPlanRequiresApproval, getNewMissionDetails, getNewMissionLocation } from '../../selectors';
import { getAskedQuestions, getAwaitedQuestions, getFlyGate } from '../../selectors/flyGate';
import { updateOpenPlanFromCopy } from '../opening/openPlans';

/**
 * Airspace results that the crew has to see before the flight, the more serious one last. A result that simply allows
 * the flight may also come after "Fly" was pressed.
 */
const VERDICTS: (FlightStatus | undefined)[] = [FlightStatus.CAN_FLY_CONDITIONS, FlightStatus.CANNOT_FLY];

/** The state of the plan that is on screen when "Fly" is pressed. */
export const getShownFlight = (state: RootState) => ({
  blocking: getFlyGate(state).blocking,
  flight: toFlight({ draftDetails: getNewMissionDetails(state), draftLocation: getNewMissionLocation(state) }),
  gravity: VERDICTS.indexOf(getPlannedCheckResult(state)?.flightStatus),
  isSubmission: getMissionPlanRequiresApproval(state),
});

const getAwaitsAnswers = (state: RootState) => {
  const { airspace, notices, pilots } = getAwaitedQuestions(state);
  return Boolean(airspace || notices || pilots);
};

function* waitForAnswers() {
  while (yield* select(getAwaitsAnswers)) yield* take('*');
}

/**
 * Whether the open plan, after a refresh, is still the flight that the crew has `seen`, and may be flown. The open
 * form asks the server about any changes. The documentation is checked once the plan is saved.
 */
export function* passesGateAgain(seen: ReturnType<typeof getShownFlight>) {
  yield* call(updateOpenPlanFromCopy);
  const { late } = yield* race({ done: call(waitForAnswers), late: delay(PATIENCE) });
  if (late) {
    const { airspace, notices, pilots } = yield* select(getAskedQuestions);
    yield* put(giveUpQuestions({ airspace, notices, pilots }));
  }
  const { blocking, flight, gravity, isSubmission } = yield* select(getShownFlight);
  const isShut = difference(blocking, [...seen.blocking, 'saving', 'documentationIncomplete']).length > 0;
  const isSame = flight === seen.flight && isSubmission === seen.isSubmission;
  return !isShut && isSame && gravity <= seen.gravity;
}
