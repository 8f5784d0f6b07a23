import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getMissionResultsMissionSyncing } from '@/features/asyncState/selectors';
import { selectMission } from '@/features/missions/actions/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getCurrentRoute } from '@/navigation/service/navigation';
import type { RootState } from '@/store/rootState';

/** A mission that is being opened, as from a notification, keeps the selection, unless an instant one is started. */
const getIdToSelect = (state: RootState) => {
  const id = getInstantMissionResult(state)?.id;
  const selected = getCurrentMissionId(state);
  const isOpening = getMissionResultsMissionSyncing(state) && selected !== null;
  return isOpening || id === selected ? undefined : id;
};

/**
 * Forms, notices and logs are those of the selected mission: in front, the screen makes that the running one again. Nothing
 * else does so by itself, since another mission may be open above it.
 */
export const useRunningSelected = (isFocused: boolean) => {
  const dispatch = useDispatch();
  const id = useSelector(getIdToSelect);
  useEffect(() => {
    // The route is asked too: when an opening ends, the screen may not know yet that it has been covered.
    const isInFront = isFocused && (getCurrentRoute()?.name ?? 'home') === 'home';
    if (id !== undefined && isInFront) dispatch(selectMission(id));
  }, [dispatch, id, isFocused]);
};
