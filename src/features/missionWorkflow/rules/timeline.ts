import type { Sortie } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import { MissionMainStep } from '../types';

const TIMELINE_STEPS = [
  MissionMainStep.PRE_MISSION,
  MissionMainStep.PRE_FLIGHT,
  MissionMainStep.IN_FLIGHT,
  MissionMainStep.POST_FLIGHT,
  MissionMainStep.POST_MISSION,
] as const;

const GREY = '#a4a4a4';
const BLACK = '#000';

/** How the timeline looks while each step is the current one. The lists have an entry for each position. */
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

// Diameters of a step. "Active" means that the timeline is expanded.
export const TAB_STEP_SIZE_ACTIVE = 64;
export const TAB_STEP_SIZE_INACTIVE = 48;
export const PHONE_STEP_SIZE_ACTIVE = 48;
export const PHONE_STEP_SIZE_INACTIVE = 32;

export const stepSizeOf = (deviceType: string | null | undefined, isActive: boolean) => {
  if (deviceType === 'Tablet') return isActive ? TAB_STEP_SIZE_ACTIVE : TAB_STEP_SIZE_INACTIVE;
  return isActive ? PHONE_STEP_SIZE_ACTIVE : PHONE_STEP_SIZE_INACTIVE;
};

/** The badge counts: documents done in the first two steps, including an insurance policy, and flights. */
export const countTimelineFlags = (preMission: number, preFlight: number, sorties: Sortie[]) => ({
  ...TIMELINE_FLAG_MAP,
  [MissionMainStep.PRE_MISSION]: preMission || -1,
  [MissionMainStep.PRE_FLIGHT]: preFlight + (sorties.at(-1)?.policyId ? 1 : 0) || -1,
  [MissionMainStep.IN_FLIGHT]: sorties.filter(({ status }) => status === SortieStatus.COMPLETED).length || -1,
});
