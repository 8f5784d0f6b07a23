import { call, put, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { updateRegularSortieTimePlace } from '@/features/missionDetails/actions/flights';
import { sameInstant } from '@/features/missions/rules/instants';
import { getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import type { MissionId, SortieUserTimePlace } from '@/features/missions/types';

/** The current flight's start time, which identifies it: ids and numbers may change with every upload. */
export function* getCurrentFlightStart(missionId: MissionId) {
  const id = yield* select(getPresentId, missionId);
  return (yield* select(getMissionResultById, id))?.sorties.at(-1)?.startTime;
}

/** Stores a position with the flight that began at `startTime`, unless the mission has moved on to another. */
export function* storeSortieSample(
  missionId: MissionId,
  startTime: string | null | undefined,
  sample: SortieUserTimePlace,
) {
  if (!startTime || !sameInstant(startTime, yield* call(getCurrentFlightStart, missionId))) return;
  const id = yield* select(getPresentId, missionId);
  yield* put(updateRegularSortieTimePlace(id, sample, (yield* select(getDeviceUniqueId)) ?? ''));
}
