import { MissionMainStep } from '../types';

const TIMELINE_STEPS = [
  MissionMainStep.PRE_MISSION,
  MissionMainStep.PRE_FLIGHT,
  MissionMainStep.IN_FLIGHT,
  MissionMainStep.POST_FLIGHT,
  MissionMainStep.POST_MISSION,
];

const GREY = '#a4a4a4';
const BLACK = '#000';

/** The look of the timeline for each step that can be the current one; the lists go by position. */
export const TIMELINE_CONFIGURATION = TIMELINE_STEPS.map((id, current) => ({
  id,
  hasLine: [true, true, true, true, false],
  lineColor: [0, 1, 2, 3].map((position) => (position < current ? GREY : BLACK)),
  contentColor: TIMELINE_STEPS.map((_, position) => (position <= current ? BLACK : GREY)),
  backgroundColor: TIMELINE_STEPS.map((_, position) => (position <= current ? GREY : BLACK)),
  iconContent: ['check', 'zap', 'arrow-up', 'arrow-down', 'activity'] as const,
}));

/** The count in each step's badge; -1 shows none. */
export const TIMELINE_FLAG_MAP: Record<Exclude<MissionMainStep, MissionMainStep.PRE_DEPARTURE>, number> = {
  [MissionMainStep.PRE_MISSION]: -1,
  [MissionMainStep.PRE_FLIGHT]: -1,
  [MissionMainStep.IN_FLIGHT]: -1,
  [MissionMainStep.POST_FLIGHT]: -1,
  [MissionMainStep.POST_MISSION]: -1,
};

// Diameters, active while the timeline is expanded.
export const TAB_STEP_SIZE_ACTIVE = 64;
export const TAB_STEP_SIZE_INACTIVE = 48;
export const PHONE_STEP_SIZE_ACTIVE = 48;
export const PHONE_STEP_SIZE_INACTIVE = 32;
