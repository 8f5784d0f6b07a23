import { put, select } from 'typed-redux-saga';
import { changeCurrentMissionNotInListFlag } from '@/features/missions/actions/run';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getHasRunningMission } from '@/navigation/service/routeSelectors';

/** A refresh may drop the mission that is on the screen. */
export function* checkCurrentMissionInList() {
  if (yield* select(getHasRunningMission))
    yield* put(changeCurrentMissionNotInListFlag(!(yield* select(getCurrentMission))));
}
