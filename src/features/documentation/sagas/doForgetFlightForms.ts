import { put, select } from 'typed-redux-saga';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { forgetFlightForms } from '../actions';
import { toFlightId } from '../rules/prefilledForms';

/** For another RPA an acknowledgement from before would pass a required form that nobody has filled. */
export function* doForgetFlightForms({ payload: { missionId } }: { payload: { missionId: MissionId } }) {
  const flight = (yield* select(getMissionResultById, missionId))?.sorties.at(-1);
  if (flight) yield* put(forgetFlightForms(missionId, toFlightId(flight)));
}
