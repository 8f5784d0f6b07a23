import type { Store } from '@reduxjs/toolkit';
import { isServerId } from '@/features/missions/rules/ids';
import { updateOfflineMission, updateOfflineMissionResult } from '@/features/offlineMode/actions';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { byForm } from '../../actions/draft';
import { createNewMission, updateDraftMissionWorkflow } from '../../actions/saving';
import { createBlankDraftResult } from '../../rules/fields/workflow';
import { findMissingDetails, isDraftIncomplete } from '../../rules/form/validation';
import { createOfflineMissionDraft } from '../../rules/offlineDraft';
import { getCurrentPlanningDetails, getNewMissionDetails } from '../../selectors';

/** The form's handlers read the store when they are called, so each sees what the one before it wrote. */
export type FormStore = Pick<Store<RootState>, 'dispatch' | 'getState'>;

/** A store for changes that the form makes by itself. They do not count as edits by the crew. */
export type OwnStore = FormStore & { isOwn: true };
export const toOwnStore = ({ dispatch, getState }: FormStore): OwnStore => ({
  isOwn: true,
  getState,
  dispatch: (action) => dispatch(byForm(action)),
});

export const refreshOfflineDraft = ({ dispatch, getState }: FormStore) => {
  const draft = getNewMissionDetails(getState());
  const { unsavedMissionId } = draft;
  if (!unsavedMissionId) return;
  dispatch(updateOfflineMission({ ...createOfflineMissionDraft(draft), unsavedMissionId }));
  dispatch(updateOfflineMissionResult(createBlankDraftResult(unsavedMissionId)));
};

export const warnWorkflowNotSynced = () =>
  alerts.show('Unable to sync the mission workflow', 'Please check the network connection.', [{ text: 'OK' }]);

export const saveNewMissionDetails = (
  { dispatch, getState }: FormStore,
  isStartingMission: boolean,
  workflowVersionId?: number,
) => {
  const draft = getNewMissionDetails(getState());
  const planning = getCurrentPlanningDetails(getState());
  if (!planning) return;
  const missing = findMissingDetails(draft, planning, isStartingMission);
  if (missing.length > 0) alerts.show('We need a few more details', ['Please fill in:', ...missing].join('\n'));
  else if (isServerId(draft.missionId))
    dispatch(updateDraftMissionWorkflow(isStartingMission, draft.missionId, workflowVersionId));
  else dispatch(createNewMission(isStartingMission, workflowVersionId, isDraftIncomplete(draft, planning)));
};
