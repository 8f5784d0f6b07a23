import type { AirspaceCheckParameters } from '@/features/airspace/types';
import type { Organisation, Workgroup } from '@/features/organisations/types';
import type { MissionWorkflow, NewMissionDetails } from '../../types';

export const DEFAULTED_FIELDS = ['missionWorkflowVersionId', 'missionTypeId', 'maximumHeight'] as const;
export type DefaultedField = (typeof DEFAULTED_FIELDS)[number];

export type Defaults = {
  /** The id of a workflow, not of one of its versions. */
  workflowId: number | null;
  missionTypeId: number | null;
  /** In the organisation's height unit. */
  maximumHeight: number | null;
};

const wholeOrNull = (value: number | null | undefined) => Math.trunc(Number(value)) || null;

export const getCurrentOrgDefault = (organisation: Pick<Organisation, 'settings'> | undefined): Defaults => ({
  workflowId: organisation?.settings?.defaultMissionWorkflowId || null,
  missionTypeId: organisation?.settings?.defaultOperationTypeId || null,
  maximumHeight: wholeOrNull(organisation?.settings?.defaultMaximumHeight),
});

export type WorkgroupDefaults = Partial<
  Pick<Workgroup, 'defaultMissionWorkflow' | 'defaultOperationType' | 'defaultMaximumHeight'>
>;

export const getWorkgroupDefault = (workgroup: WorkgroupDefaults | null | undefined, ofOrg: Defaults): Defaults => ({
  workflowId: workgroup?.defaultMissionWorkflow?.id || ofOrg.workflowId,
  missionTypeId: workgroup?.defaultOperationType?.id || ofOrg.missionTypeId,
  maximumHeight: wholeOrNull(workgroup?.defaultMaximumHeight) ?? ofOrg.maximumHeight,
});

/**
 * The id of the ruleset that was checked. The check only holds its record if it was picked from the jurisdiction's
 * list. Otherwise the ruleset is found by its name.
 */
export const findCheckedRulesetId = (
  workflows: MissionWorkflow[],
  { record, jurisdiction, ruleset }: Pick<AirspaceCheckParameters, 'record' | 'jurisdiction' | 'ruleset'>,
) =>
  record?.id ??
  workflows
    .map(({ delegatedAuthority }) => delegatedAuthority?.authorityType)
    .find((type) => type?.jurisdiction?.identifier === jurisdiction && type?.ruleset?.identifier === ruleset)?.ruleset
    ?.id;

/** After a check without a ruleset, the default is the first workflow that has none. */
export const getAirspaceCheckDefault = (
  workflows: MissionWorkflow[],
  rulesetId: number | undefined,
  maximumHeight: number | null | undefined,
): Defaults => ({
  workflowId:
    workflows.find(({ delegatedAuthority }) => delegatedAuthority?.authorityType?.ruleset?.id === rulesetId)
      ?.workflowId ?? null,
  missionTypeId: null,
  maximumHeight: wholeOrNull(maximumHeight),
});

/** The fields that differ from these defaults, because someone has chosen their value, here or in the office. */
export const findChosenFields = (
  draft: Pick<NewMissionDetails, DefaultedField>,
  defaults: Defaults,
  workflows: MissionWorkflow[],
): DefaultedField[] => {
  // A version that is no longer offered does not count as chosen, so that the default replaces it.
  const workflow = workflows.find(({ id }) => id === draft.missionWorkflowVersionId);
  const isChosen = {
    missionWorkflowVersionId: Boolean(workflow) && workflow?.workflowId !== defaults.workflowId,
    missionTypeId: draft.missionTypeId !== defaults.missionTypeId,
    maximumHeight: draft.maximumHeight !== defaults.maximumHeight,
  };
  return DEFAULTED_FIELDS.filter((field) => isChosen[field]);
};

/** The fields that defaults may overwrite, also with an empty value: all except those of `kept` that hold a value. */
export const findOpenFields = (draft: Pick<NewMissionDetails, DefaultedField>, kept: readonly DefaultedField[]) =>
  DEFAULTED_FIELDS.filter((field) => !(kept.includes(field) && draft[field]));
