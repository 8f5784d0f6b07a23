import type { UnknownAction } from '@reduxjs/toolkit';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import {
  completeInstantMission,
  finishFlyingInstantMission,
  flyInstantMission,
  startInstantMission,
} from '../../actions';
import type { InstantMissionResult, InstantMissionStep } from '../../types';

export const DOTS = [1, 2, 3, 4];

const STEPS: Record<InstantMissionStep, { name: string; dot: number }> = {
  initial: { name: 'Setup Mission', dot: 1 },
  pre_mission: { name: 'Prepare Mission', dot: 2 },
  flying: { name: 'Flying Mission', dot: 3 },
  post_mission: { name: 'Finalising Mission', dot: 4 },
  complete: { name: 'Complete Mission', dot: 4 },
};

export const getStepsContent = (step: InstantMissionStep): (typeof STEPS)[typeof step] | undefined => STEPS[step];

/** The step that the main button belongs to. If status and step differ, the status counts. */
export const getStepKey = (running: InstantMissionResult | undefined): InstantMissionStep => {
  if (running?.status === MissionStatus.FLYING) return 'flying';
  if (running?.status === MissionStatus.DONE_FLYING) return 'post_mission';
  return running?.step ?? 'initial';
};

const BUTTONS: Record<InstantMissionStep, { name: string; action: (missionId: MissionId) => UnknownAction }> = {
  initial: { name: 'Start Mission', action: () => startInstantMission() },
  pre_mission: { name: 'Start Flying', action: flyInstantMission },
  flying: { name: 'Finish Flying', action: finishFlyingInstantMission },
  post_mission: { name: 'Complete Mission', action: completeInstantMission },
  complete: { name: 'Complete Mission', action: completeInstantMission },
};

export const getButtonContent = (running: InstantMissionResult | undefined) => {
  const { name, action } = BUTTONS[getStepKey(running)];
  return { name, action: running ? action(running.id) : startInstantMission() };
};

/** Only a mission that has taken off has flight logs. */
export const getFlightLogStep = (status: MissionStatus | undefined) => {
  if (status === MissionStatus.FLYING) return 'flying';
  return status === MissionStatus.DONE_FLYING ? 'post-flight' : undefined;
};
