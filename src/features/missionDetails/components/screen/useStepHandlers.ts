import { useEffect, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { appColors } from '@/core/palette';
import * as run from '@/features/missions/actions/run';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { isMissionCompletedOrCancelled } from '@/features/missions/rules/status';
import { getCurrentMissionResult, getCurrentMissionSubStep } from '@/features/missions/selectors/currentResult';
import {
  type MissionId,
  MissionOutcome,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '@/features/missions/types';
import type { Confirmation } from '@/features/missionWorkflow/components/host';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import type { RootState } from '@/store/rootState';
import { abortSortie, endSortie, skipSortie, startSortie } from '../../actions/flights';
import { getCanRunMission } from '../../selectors';

/** Milliseconds to wait for a dialog to close before the step panel may open the next one. */
const DIALOG_CLOSES = 500;

type Action = { type: string };

/**
 * Keeps the end time of a mission that has already ended. If the server's reply was lost, the device recognises by
 * that time that the mission was ended from here.
 */
const complete = ({ id, status, actualEndTime }: MissionResult, isIncomplete: boolean) =>
  run.completeMission(
    id,
    isIncomplete ? MissionStatus.CANCELLED : MissionStatus.COMPLETED,
    isIncomplete ? MissionOutcome.INCOMPLETE : MissionOutcome.COMPLETED,
    WorkflowStep.WFS_POST_MISSION,
    [],
    (isMissionCompletedOrCancelled(status) && actualEndTime) || nowToTheSecond(),
  );

/** The handlers with which the step panel moves the mission on, and the dialog that asks the crew to confirm. */
export const useStepHandlers = () => {
  const store = useStore<RootState>();
  const [confirmation, setConfirmation] = useState<Confirmation>();
  const subStep = useSelector(getCurrentMissionSubStep);
  const canRun = useSelector(getCanRunMission);
  const [lastSubStep, setLastSubStep] = useState(subStep);
  const [isAbortingMission, setIsAbortingMission] = useState(false);
  const [hasConfirmed, setHasConfirmed] = useState(false);
  const [isNextModalValidAfterAbortion, setIsNextModalValid] = useState(false);

  useEffect(() => {
    if (!hasConfirmed) return;
    const timer = setTimeout(() => setIsNextModalValid(true), DIALOG_CLOSES);
    return () => clearTimeout(timer);
  }, [hasConfirmed]);

  // Close the dialog if another crew or the office has moved the mission on: "Yes" would now do something else.
  if (subStep !== lastSubStep || (confirmation && !canRun)) {
    setLastSubStep(subStep);
    setConfirmation(undefined);
  }

  // Reads the mission at the press: while a dialog is open, it may get its id, and its flight new positions.
  const withResult = (toAction: (result: MissionResult) => Action | undefined) => {
    const result = getCurrentMissionResult(store.getState());
    const action = result && toAction(result);
    if (action) store.dispatch(action);
  };
  const withFlight = (toAction: (id: MissionId, sortie: Sortie) => Action) => () =>
    withResult(({ id, sorties }) => {
      const sortie = sorties.at(-1);
      return sortie && toAction(id, sortie);
    });
  const ask = (title: string, question: string, onRightButtonPress: () => void) => () =>
    setConfirmation({
      title,
      question,
      leftButtonText: 'No',
      rightButtonText: 'Yes',
      onRightButtonPress,
      themeColor: appColors.cancelRed,
    });

  return {
    confirmation,
    closeConfirmation: (isLeft: boolean) => {
      // The button that was pressed may already have opened the next dialog, which has to stay.
      setConfirmation((open) => (open === confirmation ? undefined : open));
      if (!isLeft) setHasConfirmed(true);
    },
    handlers: {
      isAbortingMission,
      isNextModalValidAfterAbortion,
      prepareModal: (next: Confirmation) => setConfirmation(next),
      onPreparedPreDepartureMission: () => withResult(({ id }) => run.preparedPreDepartureMission(id)),
      onStartMission: () => withResult(({ id }) => run.startMission(id)),
      onStartSortie: withFlight((id, sortie) => startSortie(id, sortie, [])),
      onEndSortie: withFlight((id, sortie) => endSortie(id, sortie, new Date().toISOString())),
      onAbortSortie: ask('Abort Flight', 'Do you want to abort the current flight?', withFlight(abortSortie)),
      onSkipSortie: ask('Skip Flight', 'Do you want to skip the current flight?', withFlight(skipSortie)),
      onAbortMission: ask('Abort Mission', 'Do you want to abort the current mission?', () => {
        setIsAbortingMission(true);
        withResult((result) => complete(result, true));
      }),
      onEndMission: () => withResult((result) => complete(result, result.outcome === MissionOutcome.INCOMPLETE)),
      onBackToFly: () => withResult(({ id }) => run.backToFly(id)),
    },
  };
};
