import { useIsFocused } from '@react-navigation/native';
import { useSelector, useStore } from 'react-redux';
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
  getServerDocumentationLoading,
} from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentationWithNewMissionDetailsId } from '@/features/documentation/actions';
import { initiateFetchNotice } from '@/features/missionDetails/actions/notices';
import type { RootState } from '@/store/rootState';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { getAskedDocumentation, getAskedNotices, getAskedPilots, getIsSendingPlan } from '../../service/flyGate';
import { useFreshAnswers, useIsAnswered } from './useAnswers';
import { useQuestion } from './useQuestion';

/**
 * The one place that asks what others know of the plan: its airspace, its notices, its pilots' statuses and its forms.
 * Whatever changes the plan need not think of them.
 */
export const usePlanQuestions = () => {
  const { dispatch, getState } = useStore<RootState>();
  const isConnected = useSelector(getNetworkConnected);
  useFreshAnswers();

  const pilots = useSelector(getAskedPilots);
  useQuestion({
    question: pilots,
    isAnswered: useIsAnswered('pilots', pilots),
    isAsking: useSelector(getPlanMissionLoadingRegisters),
    ask: () => dispatch(initiateFetchRegisterStatuses({ forceRefetch: true })),
  });

  const notices = useSelector(getAskedNotices);
  useQuestion({
    question: notices,
    isAnswered: useIsAnswered('notices', notices),
    isAsking: useSelector(getMissionDetailsFetchNoticeLoading),
    isRenewed: true,
    ask: () => dispatch(initiateFetchNotice()),
  });

  const documentation = useSelector(getAskedDocumentation);
  const isSending = useSelector(getIsSendingPlan);
  useQuestion({
    // A save changes it more than once.
    question: isSending ? null : documentation,
    isAnswered: useIsAnswered('documentation', documentation),
    isAsking: useSelector(getServerDocumentationLoading),
    ask: () => dispatch(fetchServerDocumentationWithNewMissionDetailsId()),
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
