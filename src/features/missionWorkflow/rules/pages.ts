import { FeatureFlag } from '@/core/constants/featureFlags';
import { isComplete } from '@/features/documentation/rules/progress';
import type { Progress, StepDocumentation } from '@/features/documentation/types';
import { isMissionCompleted } from '@/features/missions/rules/status';
import { progressOrArrow } from '@/features/sortie/rules/flightRecordStep';
import { MissionSubStep, type StepPageSettings } from '../types';
import { SLIDES } from './actionBar';
import { preFlightConfigurationProgress } from './flightConfiguration';
import { hasClosedGate, preMissionProgress } from './gates';
import { flightOf, hasFlag, type MissionRun } from './missionRun';
import { STEP_PROPERTIES_MAP } from './stepSequence';

export type StepPage = Omit<StepPageSettings, 'content'> & { subStep: MissionSubStep };

export const hasItems = ({ calculatedProgress: { progress, total } }: StepDocumentation) => progress + total > 0;

const counted = (counts: Progress) => ({
  aux: progressOrArrow(counts.progress, counts.total),
  isCompleted: isComplete(counts),
});

const stateOf = (subStep: MissionSubStep, run: MissionRun): Partial<StepPage> => {
  const { documentation } = run;
  switch (subStep) {
    case MissionSubStep.PRE_DEPARTURE:
      return counted(documentation.preDepartureDocumentation.calculatedProgress);
    case MissionSubStep.PRE_MISSION: {
      const page = counted(preMissionProgress(run.gates, documentation.preMissionDocumentation.calculatedProgress));
      // The forms may have been done before a notice or an approval came.
      return { ...page, isCompleted: page.isCompleted && !hasClosedGate(run.gates) };
    }
    case MissionSubStep.PRE_FLIGHT_CONFIGURATION:
      return counted(preFlightConfigurationProgress(flightOf(run), run.resources));
    case MissionSubStep.PRE_FLIGHT:
      return counted(documentation.preFlightDocumentation.calculatedProgress);
    case MissionSubStep.POST_FLIGHT: {
      const counts = documentation.postSortieDocumentation.calculatedProgress;
      // Without forms, this page opens only to correct the duration. "0 / 0" says that there is nothing to fill in.
      return { aux: `${counts.progress} / ${counts.total}`, isCompleted: isComplete(counts) };
    }
    case MissionSubStep.POST_MISSION:
      return {
        isCompleted:
          isComplete(documentation.postMissionDocumentation.calculatedProgress) &&
          (run.isServiceabilitySignoffDone || !hasFlag(run, FeatureFlag.SERVICEABILITY_SIGNOFF)),
      };
    case MissionSubStep.FLIGHT_RECORDS:
    case MissionSubStep.MISSION_SUMMARY:
    case MissionSubStep.CANCELLED_MISSION_SUMMARY:
      return { aux: '>', isCompleted: true };
    default:
      return { sliderRequired: true };
  }
};

/** Undefined for a stored sub-step that has no page. */
export const getCurrentPageSettings = (subStep: MissionSubStep, run: MissionRun): StepPage | undefined => {
  const entry = (STEP_PROPERTIES_MAP as Partial<Record<MissionSubStep, StepPageSettings>>)[subStep];
  return entry && { ...entry, subStep, ...stateOf(subStep, run) };
};

/** Whether the sub-step has a panel. The panel is open when the sub-step begins. */
export const hasPanel = (subStep: MissionSubStep) => !SLIDES[subStep] && subStep !== MissionSubStep.FLIGHT_RECORDS;

export const isSkippingPostFlight = (run: MissionRun) =>
  !hasItems(run.documentation.postSortieDocumentation) && !hasFlag(run, FeatureFlag.POST_FLIGHT_DURATION_EDIT);

export const isSkippingPostMission = (run: MissionRun) =>
  !hasItems(run.documentation.postMissionDocumentation) &&
  !isMissionCompleted(run.result.status) &&
  !hasFlag(run, FeatureFlag.SERVICEABILITY_SIGNOFF);
