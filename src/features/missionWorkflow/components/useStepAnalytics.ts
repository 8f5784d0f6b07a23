import { useContext } from 'react';
import { useDispatch } from 'react-redux';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { MISSION_DETAILS_PROCESS } from '@/core/constants/analyticsEvents';
import { reportMissionStepsAnalytics } from '@/features/missionDetails/actions/screen';
import type { MissionId } from '@/features/missions/types';
import type { MissionSubStep } from '../types';

export const useStepAnalytics = () => {
  const dispatch = useDispatch();
  const { mixpanel } = useContext(MixpanelContext);
  return {
    logAction: (action: string) => genericEventLogging(mixpanel, MISSION_DETAILS_PROCESS, { action }),
    /** Reports that the step has ended just now. */
    reportStep: (missionId: MissionId | undefined, step: MissionSubStep) =>
      dispatch(reportMissionStepsAnalytics(missionId, step, new Date().toISOString(), mixpanel)),
  };
};
