import { appColors } from '@/core/palette';
import { MissionSubStep } from '../types';

type Slide = { title: string; knob: string };
const green = (title: string): Slide => ({ title, knob: appColors.sliderKnobGreen });

/** The sub-steps that are confirmed by a slide. */
export const SLIDES: Partial<Record<MissionSubStep, Slide>> = {
  [MissionSubStep.ACTIVATE_PRE_DEPARTURE]: green('Slide For Pre-Departure'),
  [MissionSubStep.LAUNCH_ON_SITE_WORKFLOW]: green('Launch On Site workflows'),
  [MissionSubStep.ACTIVATE_MISSION]: green('Slide to Activate Mission'),
  [MissionSubStep.TAKEOVER_PRIMARY_ROLE]: green('Slide to Takeover'),
  [MissionSubStep.START_MISSION]: green('Slide to Start Pre-Flight'),
  [MissionSubStep.START_FLIGHT]: green('Start Flight Timer'),
  [MissionSubStep.END_FLIGHT]: { title: 'Slide to Stop Flight Timer', knob: appColors.sliderKnobGold },
};

export const hasBackArrow = (subStep: MissionSubStep) =>
  subStep === MissionSubStep.PRE_FLIGHT ||
  subStep === MissionSubStep.START_FLIGHT ||
  subStep === MissionSubStep.POST_MISSION;
