import { put, select } from 'typed-redux-saga';
import { changeCurrentMissionNotInListFlag } from '@/features/missions/actions/run';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getHasRunningMission } from '@/navigation/service/routeSelectors';

/** Records whether the open mission is still in the list, as a refresh may have removed it. */
export function* checkCurrentMissionInList() {
  if (yield* select(getHasRunningMission))
    yield* put(changeCurrentMissionNotInListFlag(!(yield* select(getCurrentMission))));
}
