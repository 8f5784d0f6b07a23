import { useEffectEvent, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { getServerDocumentationLoading } from '@/features/asyncState/selectors';
import { getCurrentServerDocumentation } from '@/features/documentation/selectors';
import { MissionStatus } from '@/features/missions/types';
import { getActionButtonColor } from '@/features/sortie/rules/flightRecordStep';
import { backToMissionList } from '@/navigation/service/navigation';
import { deviceInfo } from '@/platform/deviceInfo';
import type { MissionRun } from '../rules/missionRun';
import { isSkippingPostFlight } from '../rules/pages';
import { calibrateMissionStatusAndStep, moveOn } from '../rules/workflowMoves';
import { getMissionRun } from '../selectors';
import { MissionSubStep } from '../types';
import { CurrentStep } from './CurrentStep';
import type { MissionStepsProps } from './host';
import { useHold } from './useHold';
import { useMove } from './useMove';
import { useNotices } from './useNotices';

const END_OF_MISSION_HOLD = 800;

/** Finds the step at which the mission opens. Returns false until then, so that no page acts on a wrong step. */
const useCalibration = (run: MissionRun, host: MissionStepsProps) => {
  const perform = useMove(host);
  const documentation = useSelector(getCurrentServerDocumentation);
  const [hasMounted, setHasMounted] = useState(false);
  const calibrate = useEffectEvent((isDocumented: boolean) => {
    const { status, missionStep } = run.result;
    // Only the documentation says whether the mission begins with the pre-departure step.
    const waits =
      status === MissionStatus.READY_TO_FLY && missionStep?.missionSubStep === MissionSubStep.ACTIVATE_MISSION;
    if (!hasMounted || !missionStep || (isDocumented && waits)) perform(calibrateMissionStatusAndStep(run));
    setHasMounted(true);
  });
  // A merge clears the step if the mission has come further on the server.
  const hasPosition = Boolean(run.result.missionStep);
  useLayoutEffect(() => calibrate(documentation !== null), [documentation, hasPosition]);
  return hasMounted;
};

const Steps = ({ run, host }: { run: MissionRun; host: MissionStepsProps }) => {
  const perform = useMove(host);
  const hasMounted = useCalibration(run, host);
  useNotices(run, !hasMounted || host.modalsSuppressed);
  const [manualEndMissionLoading, holdAtEnd] = useHold(END_OF_MISSION_HOLD);
  const documentation = useSelector(getCurrentServerDocumentation);
  const awaitsDocumentation = useSelector(getServerDocumentationLoading) && documentation === null;
  const subStep = run.result.missionStep?.missionSubStep;

  const isSkipped =
    hasMounted && subStep === MissionSubStep.POST_FLIGHT && !awaitsDocumentation && isSkippingPostFlight(run);
  const skip = useEffectEvent(() => perform(moveOn(MissionSubStep.POST_FLIGHT, run)));
  useLayoutEffect(() => {
    if (isSkipped) skip();
  }, [isSkipped]);

  if (!hasMounted || isSkipped) return null;
  if (!subStep)
    return (
      <LoadingScreen
        icon="flag"
        statusColor={getActionButtonColor()}
        text={'Loading error.\nPress me to navigate back to mission list and try again.'}
        hasError
        customWidth={0.2}
        onPress={backToMissionList}
      />
    );
  return (
    <CurrentStep
      key={subStep}
      subStep={subStep}
      run={run}
      host={host}
      isHeld={manualEndMissionLoading}
      onEndingMission={() => deviceInfo.os === 'ios' && holdAtEnd()}
    />
  );
};

/**
 * Leads the crew through the steps of the open mission. It fills the space that its parent leaves, and lets touches
 * through where it draws nothing. The chosen pilot, RPA and battery set are stored only in the current flight.
 */
export const MissionSteps = (host: MissionStepsProps) => {
  const run = useSelector(getMissionRun);
  return <View style={styles.panel}>{run && <Steps run={run} host={host} />}</View>;
};

const styles = StyleSheet.create({ panel: { flex: 1, width: '100%', pointerEvents: 'box-none' } });
