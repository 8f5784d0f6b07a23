import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { at } from '../rules/missionStep';

export const FLIGHT_RECORDS = at(MissionMainStep.POST_FLIGHT, MissionSubStep.FLIGHT_RECORDS);
