import { useIsFocused } from '@react-navigation/native';
import { shallowEqual, useSelector, useStore } from 'react-redux';
import { useQuestion } from '@/components/hooks/useQuestion';
import { initiateAirspaceCheck } from '@/features/airspace/actions';
import { getPlannedFeatures } from '@/features/airspace/selectors';
import {
  getAirspaceCheckLoading,
  getMissionDetailsFetchNoticeLoading,
  getMissionResultsIsDraftSyncing,
  getPlanMissionLoadingRegisters,
  getPlanMissionStatus,
  getServerDocumentationLoading,
} from '@/features/asyncState/selectors';
import { fetchServerDocumentationWithNewMissionDetailsId } from '@/features/documentation/actions';
import { initiateFetchNotice } from '@/features/missionDetails/actions/notices';
import { getCurrentMissionLocationAirspaceJurisdictionAirspaceCheckerUrl } from '@/features/missions/selectors/currentMission';
import type { RootState } from '@/store/rootState';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { getAskedQuestions } from '../../selectors/flyGate';
import { useFreshAnswers, useIsAnswered } from './useAnswers';

/** Milliseconds after which an answer is renewed. Notices can be published at any time; airspace closes less often. */
const NOTICE_LIFE = 60_000;
const VERDICT_LIFE = 15 * 60_000;

const getIsSendingPlan = (state: RootState): boolean => {
  const { saving, updating } = getPlanMissionStatus(state);
  return saving || updating || getMissionResultsIsDraftSyncing(state);
};

/**
 * Asks the server about the open plan: its airspace, its notices, its pilots' register statuses and its forms. It does
 * so by itself after every change, so code that edits the plan need not ask.
 */
export const usePlanQuestions = () => {
  const { dispatch, getState } = useStore<RootState>();
  useFreshAnswers();
  const { pilots, notices, documentation, airspace: planned } = useSelector(getAskedQuestions, shallowEqual);

  useQuestion({
    question: pilots,
    isAnswered: useIsAnswered('pilots', pilots),
    isAsking: useSelector(getPlanMissionLoadingRegisters),
    ask: () => dispatch(initiateFetchRegisterStatuses({ forceRefetch: true })),
  });

  useQuestion({
    question: notices,
    isAnswered: useIsAnswered('notices', notices, NOTICE_LIFE),
    isAsking: useSelector(getMissionDetailsFetchNoticeLoading),
    ask: () => dispatch(initiateFetchNotice()),
  });

  const isSending = useSelector(getIsSendingPlan);
  useQuestion({
    // A save changes this question more than once, so it is asked afterwards.
    question: isSending ? null : documentation,
    isAnswered: useIsAnswered('documentation', documentation),
    isAsking: useSelector(getServerDocumentationLoading),
    ask: () => dispatch(fetchServerDocumentationWithNewMissionDetailsId()),
  });

  // While the map is open in front of the form, the map checks the airspace itself.
  const isInFront = useIsFocused();
  const airspace = isInFront ? planned : undefined;
  useQuestion({
    question: airspace,
    isAnswered: useIsAnswered('airspace', airspace, VERDICT_LIFE),
    isAsking: useSelector(getAirspaceCheckLoading),
    ask: () => {
      const state = getState();
      const requiresExternalUrl = Boolean(getCurrentMissionLocationAirspaceJurisdictionAirspaceCheckerUrl(state));
      dispatch(initiateAirspaceCheck(getPlannedFeatures(state), true, requiresExternalUrl));
    },
  });
};
