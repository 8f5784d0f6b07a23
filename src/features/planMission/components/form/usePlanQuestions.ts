import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { initiateAirspaceCheck } from '@/features/airspace/actions';
import { doesAirspaceCheckRequiresExternalSource } from '@/features/airspace/rules/authorisation';
import {
  getAirspaceJurisdiction,
  getIsPlanChecked,
  getPlannedCheck,
  getPlannedFeatures,
} from '@/features/airspace/selectors';
import {
  getAirspaceCheckLoading,
  getMissionDetailsFetchNoticeLoading,
  getPlanMissionLoadingRegisters,
} from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { initiateFetchNotice } from '@/features/missionDetails/actions/notices';
import type { RootState } from '@/store/rootState';
import { forgetAnswered, giveUpQuestions } from '../../actions/gate';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { coversQuestion } from '../../rules/form/questions';
import { getAnsweredQuestions } from '../../selectors';
import type { GateQuestions } from '../../types';
import { getAskedNotices, getAskedPilots } from './selectors';
import { useQuestion } from './useQuestion';

/** A server that is silent must not keep a crew on the ground. */
const PATIENCE = 15_000;

/** After a while the gate no longer waits for the answer, which still counts when it comes. */
const useIsAnswered = ({ notices, pilots }: GateQuestions) => {
  const { dispatch } = useStore();
  const isAnswered = useSelector((state: RootState) =>
    coversQuestion(getAnsweredQuestions(state), { notices, pilots }),
  );
  useEffect(() => {
    if (isAnswered) return;
    const question = notices ? { notices } : { pilots };
    const timer = setTimeout(() => dispatch(giveUpQuestions(question)), PATIENCE);
    return () => clearTimeout(timer);
  }, [dispatch, isAnswered, notices, pilots]);
  return isAnswered;
};

/**
 * The one place that asks what others know of the plan: its airspace, its notices and its pilots' statuses. Whatever
 * changes the plan need not think of them.
 */
export const usePlanQuestions = () => {
  const { dispatch, getState } = useStore<RootState>();
  const isConnected = useSelector(getNetworkConnected);
  useEffect(() => {
    if (!isConnected) dispatch(forgetAnswered());
    return () => void dispatch(forgetAnswered());
  }, [dispatch, isConnected]);
  useForeground(() => dispatch(forgetAnswered()));

  const pilots = useSelector(getAskedPilots);
  useQuestion({
    question: pilots,
    isAnswered: useIsAnswered({ pilots }),
    isAsking: useSelector(getPlanMissionLoadingRegisters),
    ask: () => dispatch(initiateFetchRegisterStatuses({ forceRefetch: true })),
  });

  const notices = useSelector(getAskedNotices);
  useQuestion({
    question: notices,
    isAnswered: useIsAnswered({ notices }),
    isAsking: useSelector(getMissionDetailsFetchNoticeLoading),
    isRenewed: true,
    ask: () => dispatch(initiateFetchNotice()),
  });

  // The map above the form checks what is being drawn there.
  const isInFront = useIsFocused();
  const plan = useSelector(getPlannedCheck);
  useQuestion({
    question: isConnected && isInFront ? plan : null,
    isAnswered: useSelector(getIsPlanChecked),
    isAsking: useSelector(getAirspaceCheckLoading),
    ask: () => {
      const state = getState();
      const requiresExternalUrl = doesAirspaceCheckRequiresExternalSource(getAirspaceJurisdiction(state));
      dispatch(initiateAirspaceCheck(getPlannedFeatures(state), true, requiresExternalUrl));
    },
  });
};
