import { useEffect } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { PATIENCE } from '@/core/constants/requests';
import { getNetworkConnected } from '@/features/device/selectors';
import type { RootState } from '@/store/rootState';
import { ageAnswers, forgetAnswered, giveUpQuestions } from '../../actions/gate';
import { getGivenUpQuestions } from '../../selectors';
import { getIsAnswered } from '../../service/flyGate';
import type { GateQuestions } from '../../types';

/**
 * After a while the gate no longer waits for the answer, which still counts when it comes. One that may change by itself
 * has a `life`, in milliseconds: at its end the question is open again, and the gate goes by it until the next.
 */
export const useIsAnswered = <Kind extends keyof GateQuestions>(
  kind: Kind,
  question: GateQuestions[Kind],
  life?: number,
) => {
  const { dispatch, getState } = useStore<RootState>();
  const isAnswered = useSelector((state: RootState) => getIsAnswered(state, { [kind]: question }));
  useEffect(() => {
    // The next time that it is asked the gate waits again.
    if (isAnswered && getGivenUpQuestions(getState())[kind]) dispatch(giveUpQuestions({ [kind]: undefined }));
    const time = isAnswered ? life : PATIENCE;
    if (!question || time === undefined) return;
    const end = isAnswered ? ageAnswers : giveUpQuestions;
    const timer = setTimeout(() => dispatch(end({ [kind]: question })), time);
    return () => clearTimeout(timer);
  }, [dispatch, getState, isAnswered, kind, question, life]);
  return isAnswered;
};

/** What was answered before the connection or the app was away may no longer hold. */
export const useFreshAnswers = () => {
  const { dispatch } = useStore<RootState>();
  const isConnected = useSelector(getNetworkConnected);
  useEffect(() => {
    if (!isConnected) dispatch(forgetAnswered());
    return () => void dispatch(forgetAnswered());
  }, [dispatch, isConnected]);
  useForeground(() => dispatch(forgetAnswered()));
};
