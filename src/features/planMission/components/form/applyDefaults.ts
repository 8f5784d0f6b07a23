import { getNetworkConnected } from '@/features/device/selectors';
import { getOrgList } from '@/features/missions/selectors/list';
import { getCurrentOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import type { RootState } from '@/store/rootState';
import { recalculateWorkflow, updateGeneralMissionDetails } from '../../actions/draft';
import { type DefaultedField, type Defaults, findOpenFields, getCurrentOrgDefault } from '../../rules/form/defaults';
import { getWorkflowPickerItems } from '../../rules/workflowPicker';
import { getCurrentPlanningDetails, getNewMissionDetails } from '../../selectors';
import { PlanMissionTitles } from '../../types';
import { type FormStore, refreshOfflineDraft, warnWorkflowNotSynced } from './editing';

export const getDraftOrgDefault = (state: RootState) =>
  getCurrentOrgDefault(getOrgList(state).find(({ id }) => id === getNewMissionDetails(state).organisationId));

/** Chooses the default workflow. Unlike the user's own choice, it is not sent to the server. */
const onSelectWorkflowFromDefault = (store: FormStore, workflowId: number | null) => {
  const state = store.getState();
  const items = getWorkflowPickerItems(null, getCurrentPlanningDetails(state) ?? { missionWorkflows: [] }, true);
  const versionId = items.find((item) => item.workflowId === workflowId)?.id ?? null;
  if (getCurrentOrgOfflineMissionPlanningReady(state)) refreshOfflineDraft(store);
  else if (!getNetworkConnected(state)) warnWorkflowNotSynced();
  store.dispatch(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, versionId));
  store.dispatch(recalculateWorkflow(versionId));
};

const TITLES = {
  missionTypeId: PlanMissionTitles.TITLE_OPERATION_TYPE,
  maximumHeight: PlanMissionTitles.TITLE_MAXIMUM_HEIGHT,
} as const;

/** Writes the defaults into the draft, except for the fields of `kept` that hold a value. */
export const setDefaultValues = (store: FormStore, defaults: Defaults, kept: readonly DefaultedField[]) => {
  const draft = getNewMissionDetails(store.getState());
  for (const field of findOpenFields(draft, kept)) {
    if (field === 'missionWorkflowVersionId') onSelectWorkflowFromDefault(store, defaults.workflowId);
    else if (defaults[field] !== draft[field])
      store.dispatch(updateGeneralMissionDetails(TITLES[field], defaults[field]));
  }
};
