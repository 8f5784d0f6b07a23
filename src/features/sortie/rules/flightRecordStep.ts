import { appColors } from '@/core/palette';
import { hasTakenOff } from '@/features/missions/rules/flights/flightStatus';
import type { Sortie } from '@/features/missions/types';
import { MissionSubStep, SortieConfigCategory } from '@/features/missionWorkflow/types';

type Maybe<T> = T | null | undefined;

const STEP_COLOURS: Partial<Record<MissionSubStep, string>> = {
  [MissionSubStep.END_FLIGHT]: appColors.flyingColor,
  [MissionSubStep.POST_FLIGHT]: appColors.onGroundColor,
  [MissionSubStep.FLIGHT_RECORDS]: appColors.onGroundColor,
  [MissionSubStep.POST_MISSION]: appColors.onGroundColor,
  [MissionSubStep.MISSION_SUMMARY]: appColors.completedColor,
  [MissionSubStep.CANCELLED_MISSION_SUMMARY]: appColors.cancelledColor,
};

export const isFlightRecordStep = (subStep: Maybe<MissionSubStep>) => subStep === MissionSubStep.FLIGHT_RECORDS;

/** The theme colour for all screens of a running mission. `isAborted` is about the current flight. */
export const getActionButtonColor = (subStep?: Maybe<MissionSubStep>, isAborted = false): string => {
  if (isAborted && isFlightRecordStep(subStep)) return appColors.flyingColor;
  return (subStep && STEP_COLOURS[subStep]) || appColors.rtfColor;
};

const isCategory = (wanted: SortieConfigCategory) => (category: Maybe<string>) => category === wanted;
export const isConfigRemotePilot = isCategory(SortieConfigCategory.REMOTE_PILOT);
export const isConfigRPA = isCategory(SortieConfigCategory.RPA);
export const isConfigBatterySet = isCategory(SortieConfigCategory.BATTERY_SET);
export const isConfigEquipment = isCategory(SortieConfigCategory.EQUIPMENT);

export const isFlightManuallyAdded = ({
  startTime,
  endTime,
  status,
}: Pick<Sortie, 'startTime' | 'endTime' | 'status'>) => !startTime && !endTime && hasTakenOff({ status });

export const progressOrArrow = (progress: number, total: number) =>
  progress + total === 0 ? '>' : `${progress} / ${total}`;
