import { useEffect } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { PATIENCE } from '@/core/constants/requests';
import { getNetworkConnected } from '@/features/device/selectors';
import type { RootState } from '@/store/rootState';
import { forgetAnswered, giveUpQuestions } from '../../actions/gate';
import { getIsAnswered } from '../../service/flyGate';
import type { GateQuestions } from '../../types';

/** After a while the gate no longer waits for the answer, which still counts when it comes. */
export const useIsAnswered = <Kind extends keyof GateQuestions>(kind: Kind, question: GateQuestions[Kind]) => {
  const { dispatch } = useStore();
  const isAnswered = useSelector((state: RootState) => getIsAnswered(state, { [kind]: question }));
  useEffect(() => {
    if (isAnswered) return;
    const timer = setTimeout(() => dispatch(giveUpQuestions({ [kind]: question })), PATIENCE);
    return () => clearTimeout(timer);
  }, [dispatch, isAnswered, kind, question]);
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
