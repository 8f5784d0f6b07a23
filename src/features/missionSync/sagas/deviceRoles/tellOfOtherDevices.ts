import { put, select } from 'typed-redux-saga';
import { tell } from '@/features/attachments/sagas/tell';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultList, getResultsInTheAir } from '@/features/missions/selectors/results';
import { type MissionResult, MissionStatus } from '@/features/missions/types';

const isSubmittedUntold = ({ submittedElsewhere, status }: MissionResult) =>
  submittedElsewhere === 'untold' && status === MissionStatus.DRAFT;

export const tellOfSubmission = (name: string) =>
  tell(
    'Changes Not Sent',
    `${name} has been submitted for approval meanwhile. Your changes are kept on this device. To send them, open the draft and save it.`,
  );

const tellOfFlights = (name: string) =>
  tell(
    'Flown on Two Devices',
    `${name} was flown with this device and with another, neither knowing of the other. All flights are kept: please check them.`,
  );

/** Tells the crew once. It waits for a landing: nothing may cover the button that stops the timer. */
export function* tellOfOtherDevices() {
  const results = (yield* select(getMissionResultList)).filter(
    (result) => result.isFlownElsewhere || isSubmittedUntold(result),
  );
  if (results.length === 0 || (yield* select(getResultsInTheAir)).length > 0) return;
  for (const result of results) {
    const name = (yield* select(getMissionById, result.id))?.name ?? 'A mission';
    const isSubmitted = isSubmittedUntold(result);
    const told = isSubmitted ? ({ submittedElsewhere: 'told' } as const) : { isFlownElsewhere: undefined };
    yield* put(updateMissionResult({ ...result, ...told }));
    yield* isSubmitted ? tellOfSubmission(name) : tellOfFlights(name);
  }
}
