import { compact, xor } from 'es-toolkit';
import { findPilotInCommand } from '@/features/missions/rules/lookups';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import type { NewMissionDetails } from '../types';
import {
  BEFORE_MISSION_IMPLEMENTATION_MESSAGE,
  CANCELLED_MISSION_MESSAGE,
  DONE_MISSION_MESSAGE,
  ON_MISSION_IMPLEMENTATION_MESSAGE,
  UNHANDLED_MISSION_MESSAGE,
} from './constants';

export const MISSION_CHANGED = [
  'The Mission Has Changed',
  'It is no longer as you last saw it. Please check it and try again.',
] as const;

export const isMissionDraft = (status?: MissionStatus | null) => status === MissionStatus.DRAFT;

const MESSAGES: { [status in MissionStatus]?: string } = {
  [MissionStatus.READY_TO_FLY]: BEFORE_MISSION_IMPLEMENTATION_MESSAGE,
  [MissionStatus.ON_SITE]: ON_MISSION_IMPLEMENTATION_MESSAGE,
  [MissionStatus.FLYING]: ON_MISSION_IMPLEMENTATION_MESSAGE,
  [MissionStatus.DONE_FLYING]: ON_MISSION_IMPLEMENTATION_MESSAGE,
  [MissionStatus.CANCELLED]: CANCELLED_MISSION_MESSAGE,
  [MissionStatus.COMPLETED]: DONE_MISSION_MESSAGE,
  [MissionStatus.FINALISED]: DONE_MISSION_MESSAGE,
};

/** Tells the user what another device has done with the draft. */
export const getModalMessage = (status: MissionStatus): string => MESSAGES[status] ?? UNHANDLED_MISSION_MESSAGE;

/** Whether the user is no longer the pilot in command. True also if the mission has none. */
export const isRpicChanged = (
  userId: number,
  { missionCrewDetails }: Partial<Pick<DisplayableMission, 'missionCrewDetails'>>,
): boolean => findPilotInCommand(missionCrewDetails)?.person?.id !== userId;

/** Whether the server's copy has the plan's workflow and RPAs, and therefore the same forms. */
export const isDocumentedBy = (
  listed: Pick<DisplayableMission, 'missionWorkflowVersionId' | 'craftIds'> | undefined,
  { missionWorkflowVersionId, craftIds }: Pick<NewMissionDetails, 'missionWorkflowVersionId' | 'craftIds'>,
): boolean =>
  listed?.missionWorkflowVersionId === missionWorkflowVersionId &&
  xor(listed.craftIds ?? [], compact(craftIds)).length === 0;
