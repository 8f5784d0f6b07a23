import { put, select } from 'typed-redux-saga';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { forgetFlightForms } from '../actions';
import { toFlightId } from '../rules/prefilledForms';

/**
 * Forgets what was acknowledged for a flight that gets another RPA. Otherwise a required form would count as done
 * although nobody has filled it in for the new RPA.
 */
export function* doForgetFlightForms({ payload: { missionId } }: { payload: { missionId: MissionId } }) {
  const flight = (yield* select(getMissionResultById, missionId))?.sorties.at(-1);
  if (flight) yield* put(forgetFlightForms(missionId, toFlightId(flight)));
}
