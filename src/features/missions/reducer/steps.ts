import { MissionMainStep, type MissionStep, MissionSubStep } from '@/features/missionWorkflow/types';

export const at = (missionMainStep: MissionMainStep, missionSubStep: MissionSubStep): MissionStep => ({
  missionMainStep,
  missionSubStep,
});

export const FLIGHT_RECORDS = at(MissionMainStep.POST_FLIGHT, MissionSubStep.FLIGHT_RECORDS);
