import { call, put, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '../../device/selectors';
import { updateRegularSortieTimePlace } from '../../missionDetails/actions/flights';
import { sameInstant } from '../../missions/rules/instants';
import { getMissionResultById } from '../../missions/selectors/results';
import type { MissionId, SortieUserTimePlace } from '../../missions/types';

/** The start tells flights apart: their ids and numbers may change with every upload. */
export function* getCurrentFlightStart(missionId: MissionId) {
  return (yield* select(getMissionResultById, missionId))?.sorties.at(-1)?.startTime;
}

/** Stores a position with the flight that began at `startTime`, unless the mission has moved on to another. */
export function* storeSortieSample(
  missionId: MissionId,
  startTime: string | null | undefined,
  sample: SortieUserTimePlace,
) {
  if (!startTime || !sameInstant(startTime, yield* call(getCurrentFlightStart, missionId))) return;
  yield* put(updateRegularSortieTimePlace(missionId, sample, (yield* select(getDeviceUniqueId)) ?? ''));
}
