import { MissionMainStep } from '../types';

/** Whether what is photographed in this step belongs to the flight, and not to the mission. */
export const isEntitySortie = (mainStep: MissionMainStep | null | undefined): boolean =>
  mainStep === MissionMainStep.PRE_FLIGHT ||
  mainStep === MissionMainStep.IN_FLIGHT ||
  mainStep === MissionMainStep.POST_FLIGHT;
