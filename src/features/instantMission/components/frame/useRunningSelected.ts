import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getMissionResultsMissionSyncing } from '@/features/asyncState/selectors';
import { selectMission } from '@/features/missions/actions/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getCurrentRoute } from '@/navigation/service/navigation';
import type { RootState } from '@/store/rootState';

/** The running mission if it has to be selected. A mission that is just being opened stays selected instead. */
const getIdToSelect = (state: RootState) => {
  const id = getInstantMissionResult(state)?.id;
  const selected = getCurrentMissionId(state);
  const isOpening = getMissionResultsMissionSyncing(state) && selected !== null;
  return isOpening || id === selected ? undefined : id;
};

/**
 * Selects the running mission whenever this screen is in front, because forms, notices and flight logs are always
 * those of the selected mission. Another mission may have been open above the screen.
 */
export const useRunningSelected = (isFocused: boolean) => {
  const dispatch = useDispatch();
  const id = useSelector(getIdToSelect);
  useEffect(() => {
    // Check the route too: `isFocused` can still be true for a moment after another screen has covered this one.
    const isInFront = isFocused && (getCurrentRoute()?.name ?? 'home') === 'home';
    if (id !== undefined && isInFront) dispatch(selectMission(id));
  }, [dispatch, id, isFocused]);
};
