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

/** What the crew has to be told of, the graver last. One that lets it fly may also come after the press. */
const VERDICTS: (FlightStatus | undefined)[] = [FlightStatus.CAN_FLY_CONDITIONS, FlightStatus.CANNOT_FLY];

/** What the crew has before its eyes as it presses. */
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
 * Whether the open plan, with what the office has made of it since, is still the flight that the crew has `seen`, and may
 * be flown: the open form asks what the changes bring up. Its documentation is looked at once the plan is saved.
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
