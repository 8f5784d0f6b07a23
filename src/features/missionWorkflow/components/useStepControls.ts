import { useState } from 'react';
import { useDispatch, useStore } from 'react-redux';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { navToMissionList } from '@/features/missions/actions/list';
import { updateRpaServiceabilitySignoff } from '@/features/missions/actions/run';
import { skipTimeLine } from '@/features/missions/rules/missionStep';
import { getCurrentMissionResult } from '@/features/missions/selectors/currentResult';
import { getPresentMissionId } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { navigate } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { hasBackArrow } from '../rules/actionBar';
import { hasFlag, type MissionRun } from '../rules/missionRun';
import { hasPanel } from '../rules/pages';
import { goTo, moveOn, opensPanelFirst } from '../rules/workflowMoves';
import { getHasFlyingMission } from '../selectors';
import { MissionSubStep } from '../types';
import type { MissionStepsProps } from './host';
import { useHold } from './useHold';
import { useMove } from './useMove';
import { useStepAnalytics } from './useStepAnalytics';

/** Milliseconds for which "Status Updating..." is shown. */
const LEAVING_TIME = 500;

export type StepInputs = {
  subStep: MissionSubStep;
  run: MissionRun;
  host: MissionStepsProps;
  onEndingMission: () => void;
};

/** The state and handlers of the action bar in one sub-step. The state is lost when the sub-step changes. */
export const useStepControls = ({ subStep, run, host, onEndingMission }: StepInputs) => {
  const { id, status } = run.result;
  const store = useStore<RootState>();
  const dispatch = useDispatch();
  const perform = useMove(host);
  const { reportStep } = useStepAnalytics();
  const [isPanelOpen, setPanelOpen] = useState(hasPanel(subStep));
  const isCancelled = subStep === MissionSubStep.CANCELLED_MISSION_SUMMARY;
  const [isLeaving, leave] = useHold(LEAVING_TIME, () =>
    dispatch(navToMissionList(isCancelled ? MissionStatus.CANCELLED : MissionStatus.COMPLETED)),
  );

  const dispatchButtonAction = () => {
    if (!isPanelOpen && opensPanelFirst(subStep, run)) return setPanelOpen(true);
    // The office may have added conditions to an approval since the mission began.
    const { approvalToAccept: approvalId } = run.gates;
    if (subStep === MissionSubStep.PRE_FLIGHT_CONFIGURATION && approvalId !== undefined)
      return navigate('approvalConditionsView', { approvalId });
    if (subStep === MissionSubStep.POST_MISSION) onEndingMission();
    if (isCancelled || subStep === MissionSubStep.MISSION_SUMMARY) {
      setPanelOpen(false);
      leave();
    }
    perform(moveOn(subStep, run));
  };

  const onPress = () => {
    if (isLeaving) return;
    if (subStep === MissionSubStep.LAUNCH_ON_SITE_WORKFLOW && getHasFlyingMission(store.getState())) {
      alerts.show('You have flying mission in the list\nPlease complete the flying mission!');
      return;
    }
    dispatchButtonAction();
    reportStep(skipTimeLine(status, subStep) ? undefined : id, subStep);
  };

  const backToFly = () => {
    const state = store.getState();
    const open = getCurrentMissionResult(state);
    // By now another device may have taken over or ended the mission, or a notification may have opened another.
    if (open?.missionStep?.missionSubStep !== subStep || open.id !== getPresentMissionId(state, id)) return;
    // Clears the sign-off, because the crew signs off again at the end. Without the feature flag it could not.
    if (hasFlag(run, FeatureFlag.SERVICEABILITY_SIGNOFF)) dispatch(updateRpaServiceabilitySignoff(open.id));
    host.onBackToFly();
  };
  const onBackPress = () => {
    if (subStep !== MissionSubStep.POST_MISSION) return perform([goTo(run, MissionSubStep.PRE_FLIGHT_CONFIGURATION)]);
    alerts.show(
      'Continue Flying?',
      'You can continue flying, but any post-mission documentation or serviceability signoff will be lost.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Go Back', onPress: backToFly },
      ],
    );
  };

  return {
    isPanelOpen,
    isLeaving,
    toggleModal: () => setPanelOpen(!isPanelOpen),
    onPress,
    onBackPress: hasBackArrow(subStep) ? onBackPress : undefined,
  };
};
