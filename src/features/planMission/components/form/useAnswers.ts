import { useEffect, useSyncExternalStore } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { PATIENCE } from '@/core/constants/requests';
import { getNetworkConnected } from '@/features/device/selectors';
import { appState } from '@/platform/appState';
import type { RootState } from '@/store/rootState';
import { ageAnswers, forgetAnswered, giveUpQuestions } from '../../actions/gate';
import { getGivenUpQuestions } from '../../selectors';
import { getIsAnswered } from '../../selectors/flyGate';
import type { GateQuestions } from '../../types';

const getIsAppActive = () => appState.current() === 'active';

/**
 * Whether the question has been answered. After a while the gate no longer waits for an answer, but a late one still
 * counts. An answer that may change has a `life` in milliseconds. At its end the question is asked again, and the gate
 * uses the old answer until the new one comes.
 */
export const useIsAnswered = <Kind extends keyof GateQuestions>(
  kind: Kind,
  question: GateQuestions[Kind],
  life?: number,
) => {
  const { dispatch, getState } = useStore<RootState>();
  const isAnswered = useSelector((state: RootState) => getIsAnswered(state, { [kind]: question }));
  const isAppActive = useSyncExternalStore(appState.watch, getIsAppActive);
  useEffect(() => {
    // Now that there is an answer, the gate waits again the next time the question is asked.
    if (isAnswered && getGivenUpQuestions(getState())[kind]) dispatch(giveUpQuestions({ [kind]: undefined }));
    const time = isAnswered ? life : PATIENCE;
    // The time begins again when the app comes back to the front. A timer from before would be overdue then.
    if (!question || !isAppActive || time === undefined) return;
    const end = isAnswered ? ageAnswers : giveUpQuestions;
    const timer = setTimeout(() => dispatch(end({ [kind]: question })), time);
    return () => clearTimeout(timer);
  }, [dispatch, getState, isAnswered, isAppActive, kind, question, life]);
  return isAnswered;
};

/** Drops all answers when the connection is lost or the app comes back to the front: they may be out of date. */
export const useFreshAnswers = () => {
  const { dispatch } = useStore<RootState>();
  const isConnected = useSelector(getNetworkConnected);
  useEffect(() => {
    if (!isConnected) dispatch(forgetAnswered());
    return () => void dispatch(forgetAnswered());
  }, [dispatch, isConnected]);
  useForeground(() => dispatch(forgetAnswered()));
};
