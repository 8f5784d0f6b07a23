import { useDispatch, useSelector } from 'react-redux';
import { useQuestion } from '@/components/hooks/useQuestion';
import { getMissionDetailsFetchNoticeLoading, getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { useFreshAnswers, useIsAnswered } from '@/features/planMission/components/form/useAnswers';
import { initiateFetchNoticeInstantMission, initiateFetchRegisterStatusesInstantMission } from '../../actions';
import { getAskedInstantNotices, getAskedInstantPilots } from '../selectors';

/**
 * Asks for the notices and the pilot's status before the start; nothing else does. The notices are asked for again
 * after each airspace check, about once a minute.
 */
export const useInstantQuestions = (isFocused: boolean) => {
  const dispatch = useDispatch();
  useFreshAnswers();
  // A plan that is open above this screen asks its own questions.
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
