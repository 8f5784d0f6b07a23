import { put, select } from 'typed-redux-saga';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { forgetFlightForms } from '../actions';

/**
 * The current flight holds no answers: it has another RPA, or is new and may have the number of a skipped one. An
 * acknowledgement from before would pass a required form that nobody has filled.
 */
export function* doForgetFlightForms({ payload: { missionId } }: { payload: { missionId: MissionId } }) {
  const flight = (yield* select(getMissionResultById, missionId))?.sorties.at(-1);
  if (flight) yield* put(forgetFlightForms(missionId, flight.number));
}
