import { difference } from 'es-toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { getPlannedCheckResult } from '@/features/airspace/selectors';
import { FlightStatus } from '@/features/airspace/types';
import type { RootState } from '@/store/rootState';
import { giveUpQuestions } from '../../actions/gate';
import { toFlight } from '../../rules/flight';
import { getMissionPlanRequiresApproval, getNewMissionDetails, getNewMissionLocation } from '../../selectors';
import * as gate from '../../service/flyGate';
import { followOffice } from '../opening/openPlans';

/**
 * Airspace results that the crew has to see before the flight, the more serious one last. A result that simply allows
 * the flight may also come after "Fly" was pressed.
 */
const VERDICTS: (FlightStatus | undefined)[] = [FlightStatus.CAN_FLY_CONDITIONS, FlightStatus.CANNOT_FLY];

/** The state of the plan that is on screen when "Fly" is pressed. */
export const getShownFlight = (state: RootState) => ({
  blocking: gate.getFlyGate(state).blocking,
  flight: toFlight({ draftDetails: getNewMissionDetails(state), draftLocation: getNewMissionLocation(state) }),
  gravity: VERDICTS.indexOf(getPlannedCheckResult(state)?.flightStatus),
  isSubmission: getMissionPlanRequiresApproval(state),
});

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
 * Whether the open plan, after a refresh, is still the flight that the crew has `seen`, and may be flown. The open
 * form asks the server about any changes. The documentation is checked once the plan is saved.
 */
export function* passesGateAgain(seen: ReturnType<typeof getShownFlight>) {
  yield* call(followOffice);
  const { late } = yield* race({ done: call(waitForAnswers), late: delay(PATIENCE) });
  if (late) yield* put(giveUpQuestions(yield* select(getAsked)));
  const { blocking, flight, gravity, isSubmission } = yield* select(getShownFlight);
  const isShut = difference(blocking, [...seen.blocking, 'saving', 'documentationIncomplete']).length > 0;
  const isSame = flight === seen.flight && isSubmission === seen.isSubmission;
  return !isShut && isSame && gravity <= seen.gravity;
}
