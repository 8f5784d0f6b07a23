import { compact } from 'es-toolkit';
import { CoreRole } from '@/features/organisations/types';
import type { MissionPlanningDetails, MissionRole, NewMissionDetails } from '../../types';

export const isInputTextValid = (text: string | null | undefined): boolean => (text?.length ?? 0) >= 3;

export const findRpicRole = (roles: readonly MissionRole[]) =>
  roles.find(({ coreRole }) => coreRole === CoreRole.PILOT_IN_COMMAND);

type Planning = Pick<MissionPlanningDetails, 'missionRoles' | 'hasMissionWorkflows'>;

/** A choice that has been cleared leaves an empty entry, which does not count. */
export const hasRpa = ({ craftIds }: Pick<NewMissionDetails, 'craftIds'>) => compact(craftIds).length > 0;

const hasRpic = ({ missionCrew }: NewMissionDetails, { missionRoles }: Planning) => {
  const role = findRpicRole(missionRoles);
  return role !== undefined && missionCrew.some(({ missionRoleId }) => missionRoleId === role.id);
};

/** Whether the draft lacks an RPA or a pilot. The server stores it, but cannot work out its approvals. */
export const isDraftIncomplete = (draft: NewMissionDetails, planning: Planning) =>
  !hasRpa(draft) || !hasRpic(draft, planning);

/** The details that are still missing, by the names that the user knows. Saving requires fewer than starting. */
export const findMissingDetails = (draft: NewMissionDetails, planning: Planning, isStartingMission: boolean) =>
  compact([
    !isInputTextValid(draft.name) && 'Mission name',
    !draft.missionTypeId && 'Operation type',
    isStartingMission && planning.hasMissionWorkflows && !draft.missionWorkflowVersionId && 'Mission workflow',
    isStartingMission && !hasRpa(draft) && 'RPA',
    isStartingMission && !hasRpic(draft, planning) && 'At least one Remote Pilot in Command',
  ]);
