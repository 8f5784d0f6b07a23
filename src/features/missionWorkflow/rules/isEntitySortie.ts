import { MissionMainStep } from '../types';

/** Whether photos taken in this step belong to the flight rather than to the mission. */
export const isEntitySortie = (mainStep: MissionMainStep | null | undefined): boolean =>
  mainStep === MissionMainStep.PRE_FLIGHT ||
  mainStep === MissionMainStep.IN_FLIGHT ||
  mainStep === MissionMainStep.POST_FLIGHT;
