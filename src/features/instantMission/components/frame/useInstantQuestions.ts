import { useDispatch, useSelector } from 'react-redux';
import { useQuestion } from '@/components/hooks/useQuestion';
import { getMissionDetailsFetchNoticeLoading, getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { useFreshAnswers, useIsAnswered } from '@/features/planMission/components/form/useAnswers';
import { initiateFetchNoticeInstantMission, initiateFetchRegisterStatusesInstantMission } from '../../actions';
import { getAskedInstantNotices, getAskedInstantPilots } from '../selectors';

/**
 * The one place that asks for the notices and the pilot's status before the start. Each check of the airspace, once a
 * minute, asks for the notices anew.
 */
export const useInstantQuestions = (isFocused: boolean) => {
  const dispatch = useDispatch();
  useFreshAnswers();
  // The plan above this screen asks its own questions.
  const [asked, askedPilots] = [useSelector(getAskedInstantNotices), useSelector(getAskedInstantPilots)];
  const [notices, pilots] = isFocused ? [asked, askedPilots] : [];
  useQuestion({
    question: notices,
    isAnswered: useIsAnswered('notices', notices),
    isAsking: useSelector(getMissionDetailsFetchNoticeLoading),
    ask: () => dispatch(initiateFetchNoticeInstantMission()),
  });
  useQuestion({
    question: pilots,
    isAnswered: useIsAnswered('pilots', pilots),
    isAsking: useSelector(getPlanMissionLoadingRegisters),
    ask: () => dispatch(initiateFetchRegisterStatusesInstantMission()),
  });
};
