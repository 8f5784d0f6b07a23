import { put, select } from 'typed-redux-saga';
import { tell } from '@/features/attachments/sagas/tell';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultList, getResultsInTheAir } from '@/features/missions/selectors/results';

/** Tells the crew once. It waits for a landing: nothing may cover the button that stops the timer. */
export function* tellOfOtherFlights() {
  const results = (yield* select(getMissionResultList)).filter(({ isFlownElsewhere }) => isFlownElsewhere);
  if (results.length === 0 || (yield* select(getResultsInTheAir)).length > 0) return;
  for (const result of results) {
    const name = (yield* select(getMissionById, result.id))?.name ?? 'A mission';
    yield* put(updateMissionResult({ ...result, isFlownElsewhere: undefined }));
    yield* tell(
      'Flown on Two Devices',
      `${name} was flown with this device and with another, neither knowing of the other. All flights are kept: please check them.`,
    );
  }
}
