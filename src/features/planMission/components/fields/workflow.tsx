import { useState } from 'react';
import { useSelector } from 'react-redux';
import { Overlay } from '@/components/modals/Overlay';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { EMPTY_LIST } from '@/core/selecting';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import {
  getCurrentOrgOfflineMissionPlanningReady,
  getOfflineWorkflowDocumentations,
} from '@/features/offlineMode/selectors';
import { getOrgWorkgroups } from '@/features/organisations/selectors';
import { alerts } from '@/platform/alerts';
import { recalculateWorkflow, updateGeneralMissionDetails } from '../../actions/draft';
import { getChosenLabel, getRowTexts, sortByLabel, VIEW_ALL } from '../../rules/fields/rows';
import { getStepAfterWorkflowChoice, getWorkflowRow } from '../../rules/fields/workflow';
import { getWorkflowPickerItems } from '../../rules/workflowPicker';
import { getCurrentPlanningDetails, getNewMissionLocation } from '../../selectors';
import { type MissionWorkflow, PlanMissionTitles } from '../../types';
import { InputList } from '../crew/InputList';
import { warnWorkflowNotSynced } from '../form/editing';
import { WorkflowPicker } from '../pickers/listPickers';
import { type Field, toListProps, useDraftValue, useField, useHasName } from './useField';

const { DEFAULT_SUBTITLE, TITLE_OPERATION_TYPE, TITLE_WORKFLOW } = PlanMissionTitles;

export const OperationTypeField = () => {
  const field = useField(useHasName());
  const chosen = useDraftValue('missionTypeId');
  const types = useSelector(getCurrentPlanningDetails)?.missionTypes ?? EMPTY_LIST;
  const items = types.map(({ id, name }) => ({ id, label: name }));
  return (
    <InputList
      {...toListProps(field)}
      {...getRowTexts(TITLE_OPERATION_TYPE, DEFAULT_SUBTITLE, getChosenLabel(items, chosen), field.isOpen)}
      convertedList={items}
      isFulfilled={Boolean(chosen)}
      onSelect={(id) => {
        if (id === chosen) return;
        field.dispatch(updateGeneralMissionDetails(TITLE_OPERATION_TYPE, id));
        field.form.markChosenByHand('missionTypeId');
      }}
    />
  );
};

const warnWorkflowNotAvailable = () =>
  alerts.show('The mission workflow is not available', 'Please choose other workflows.', [{ text: 'OK' }]);

/**
 * Stores the chosen workflow in the draft, even if the draft cannot be sent. Choosing the same workflow again saves
 * and checks the plan again.
 */
const useSelectWorkflow = ({ form, dispatch }: Field, workflows: MissionWorkflow[]) => {
  const isConnected = useSelector(getNetworkConnected);
  const isOfflineReady = useSelector(getCurrentOrgOfflineMissionPlanningReady);
  const downloaded = useSelector(getOfflineWorkflowDocumentations);
  return (versionId: number) => {
    dispatch(updateGeneralMissionDetails(TITLE_WORKFLOW, versionId));
    dispatch(recalculateWorkflow(versionId));
    form.markChosenByHand('missionWorkflowVersionId');

    const workflow = workflows.find(({ id }) => id === versionId);
    const isDownloaded = downloaded.some(({ workflowId }) => workflowId === workflow?.workflowId);
    const steps = {
      refreshOfflineDraft: form.refreshOfflineDraft,
      warnNotAvailable: warnWorkflowNotAvailable,
      save: () => form.saveNewMissionDetails(false, versionId),
      warnNotSynced: warnWorkflowNotSynced,
    };
    steps[getStepAfterWorkflowChoice({ isOfflineReady, isDownloaded, isConnected })]();
  };
};

export const WorkflowField = () => {
  const field = useField(Boolean(useDraftValue('missionTypeId')));
  const chosen = useDraftValue('missionWorkflowVersionId');
  const selectedWorkgroupId = useDraftValue('workgroupId');
  const missionWorkflows = useSelector(getCurrentPlanningDetails)?.missionWorkflows ?? [];
  const location = useSelector(getNewMissionLocation);
  const workgroups = useSelector(getOrgWorkgroups);
  const usesWorkgroups = useSelector(selectedOrgHasFeature(FeatureFlag.WORKGROUPS));
  const { updating } = useSelector(getPlanMissionStatus);
  const onSelectWorkflow = useSelectWorkflow(field, missionWorkflows);
  const [isPicking, setPicking] = useState(false);

  const select = (id: number | null) => {
    setPicking(id === VIEW_ALL.id);
    if (id) onSelectWorkflow(id);
  };

  return (
    <>
      <InputList
        {...toListProps(field)}
        {...getWorkflowRow(missionWorkflows, chosen, location, field.isOpen)}
        isFulfilled={Boolean(chosen) && field.form.isWorkflowMatched}
        selectedWorkgroupId={selectedWorkgroupId}
        workgroups={workgroups}
        enabledGroupings={usesWorkgroups}
        onSelect={select}
      />
      {isPicking && (
        <WorkflowPicker
          title={TITLE_WORKFLOW}
          dataList={sortByLabel(getWorkflowPickerItems(null, { missionWorkflows }, true)).map((item) => ({
            ...item,
            selectedWorkgroupId,
          }))}
          viewOnly={field.form.isLocked}
          onDone={select}
        />
      )}
      {/* No other row needs an overlay: no other choice is sent at once. */}
      {updating && (
        <Overlay label="Loading workflow">
          <LoadingScreen
            icon="tags"
            text="Loading workflow..."
            statusColor={appColors.missionPlanning.activeIconBGColor}
          />
        </Overlay>
      )}
    </>
  );
};
