import { booleanPointInPolygon } from '@turf/boolean-point-in-polygon';
import { sortBy } from 'es-toolkit';
import { coordinateToPosition } from '@/features/map/rules/centres';
import type { Coordinate } from '@/features/map/types';
import type { MissionPlanningDetails, MissionWorkflow, WorkflowPickerItem } from '../types';

/** The workflows that may be flown at a place; those without a primary authority may be flown anywhere. */
export const filterWorkflowsByJurisdiction = (
  coordinate: Coordinate | null | undefined,
  workflows: MissionWorkflow[],
): MissionWorkflow[] => {
  const position = coordinateToPosition(coordinate);
  if (!position) return [];
  return workflows.filter(({ delegatedAuthority }) => {
    if (delegatedAuthority === null) return true;
    const boundary = delegatedAuthority?.authorityType?.jurisdiction?.boundary;
    return boundary ? booleanPointInPolygon(position, boundary) : false;
  });
};

/** Sorts the workflows by their rulesets. */
export const groupMissionWorkflowsByJurisdictionId = (workflows: MissionWorkflow[]): MissionWorkflow[] =>
  sortBy(workflows, [({ delegatedAuthority }) => delegatedAuthority?.authorityType?.ruleset?.id ?? Infinity]);

export const getWorkflowRulesetSuffix = ({ delegatedAuthority }: MissionWorkflow): string => {
  const { ruleset, jurisdiction } = delegatedAuthority?.authorityType ?? {};
  const abbreviation = ruleset?.abbreviation;
  const identifier = jurisdiction?.identifier;
  if (abbreviation && identifier) return `  (${identifier}-${abbreviation.trim()})`;
  return abbreviation || identifier ? `(${abbreviation || identifier})` : '';
};

export const workflowToConvertedList = (workflow: MissionWorkflow): WorkflowPickerItem => {
  const { id, workflowId, workflowName, workgroupIdList, expired } = workflow;
  const label = `${workflowName}${expired ? ' -Expired' : ''}${getWorkflowRulesetSuffix(workflow)}`;
  return { id, label, workflowId, workgroupIdList };
};

/** With `all`, it includes workflows for any place. */
export const getWorkflowPickerItems = (
  coordinate: Coordinate | null,
  { missionWorkflows }: Pick<MissionPlanningDetails, 'missionWorkflows'>,
  all = false,
): WorkflowPickerItem[] => {
  const offered = all ? missionWorkflows : filterWorkflowsByJurisdiction(coordinate, missionWorkflows);
  return groupMissionWorkflowsByJurisdictionId(offered)
    .filter(({ delegatedAuthority }) => delegatedAuthority !== undefined)
    .map(workflowToConvertedList);
};
