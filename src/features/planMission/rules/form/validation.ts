import { compact } from 'es-toolkit';
import { CoreRole } from '@/features/organisations/types';
import type { MissionPlanningDetails, MissionRole, NewMissionDetails } from '../../types';

export const isInputTextValid = (text: string | null | undefined): boolean => (text?.length ?? 0) >= 3;

export const findRpicRole = (roles: readonly MissionRole[]) =>
  roles.find(({ coreRole }) => coreRole === CoreRole.PILOT_IN_COMMAND);

type Planning = Pick<MissionPlanningDetails, 'missionRoles' | 'hasMissionWorkflows'>;

/** An emptied choice leaves an empty entry behind. */
export const hasRpa = ({ craftIds }: Pick<NewMissionDetails, 'craftIds'>) => compact(craftIds).length > 0;

const hasRpic = ({ missionCrew }: NewMissionDetails, { missionRoles }: Planning) => {
  const role = findRpicRole(missionRoles);
  return role !== undefined && missionCrew.some(({ missionRoleId }) => missionRoleId === role.id);
};

/** The server keeps such a draft, but cannot work out its approvals yet. */
export const isDraftIncomplete = (draft: NewMissionDetails, planning: Planning) =>
  !hasRpa(draft) || !hasRpic(draft, planning);

/** What has still to be filled in, in the user's words. Saving asks for less than starting. */
export const findMissingDetails = (draft: NewMissionDetails, planning: Planning, isStartingMission: boolean) =>
  compact([
    !isInputTextValid(draft.name) && 'Mission name',
    !draft.missionTypeId && 'Operation type',
    isStartingMission && planning.hasMissionWorkflows && !draft.missionWorkflowVersionId && 'Mission workflow',
    isStartingMission && !hasRpa(draft) && 'RPA',
    isStartingMission && !hasRpic(draft, planning) && 'At least one Remote Pilot in Command',
  ]);
