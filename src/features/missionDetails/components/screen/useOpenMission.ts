import { useEffect, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { getCurrentServerDocumentation } from '@/features/documentation/selectors';
import { getCurrentMissionMainStep, getCurrentMissionSubStep } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { RootState } from '@/store/rootState';
import { fetchBatterySets, loadCurrentMissionData } from '../../actions/screen';
import { enterMission } from '../../service/enterMission';

/** Milliseconds to wait for the documentation, which decides the first step of a mission without a stored step. */
const FIRST_STEP_PAUSE = 500;

/** Loads the data for the mission's screen, again if the mission's id changes. Returns whether to show the steps. */
export const useOpenMission = () => {
  const store = useStore<RootState>();
  const missionId = useSelector(getCurrentMissionId);
  const [isReady, setIsReady] = useState(false);

  useEffect(() => enterMission(store), [store]);

  useEffect(() => {
    const state = store.getState();
    const hasStep = getCurrentMissionMainStep(state) && getCurrentMissionSubStep(state);
    const timer = setTimeout(
      () => setIsReady(true),
      hasStep || getCurrentServerDocumentation(state) ? 0 : FIRST_STEP_PAUSE,
    );
    return () => clearTimeout(timer);
  }, [store]);

  useEffect(() => {
    if (missionId === null) return;
    store.dispatch(loadCurrentMissionData(missionId));
    store.dispatch(fetchBatterySets(missionId));
  }, [store, missionId]);

  return isReady;
};
