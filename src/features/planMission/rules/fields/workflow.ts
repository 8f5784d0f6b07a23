import { type MissionResult, MissionStatus } from '@/features/missions/types';
import { type MissionWorkflow, type NewMissionLocation, PlanMissionTitles } from '../../types';
import { getWorkflowPickerItems, workflowToConvertedList } from '../workflowPicker';
import { getChosenLabel, getRowTexts, sortByLabel, VIEW_ALL } from './rows';

const { TITLE_WORKFLOW, DEFAULT_SUBTITLE } = PlanMissionTitles;

/**
 * The texts of the workflow row, and its list: the workflows that may be flown at the drawn centre. The centre of a
 * saved location is not used.
 */
export const getWorkflowRow = (
  missionWorkflows: MissionWorkflow[],
  versionId: number | null,
  { centralCoordinate, featureCollection }: Pick<NewMissionLocation, 'centralCoordinate' | 'featureCollection'>,
  isOpen: boolean,
) => {
  const offered = sortByLabel(getWorkflowPickerItems(centralCoordinate, { missionWorkflows }));
  const chosen = getChosenLabel(missionWorkflows.map(workflowToConvertedList), versionId);
  const prompt = isOpen || offered.length > 0 ? DEFAULT_SUBTITLE : 'No workflows for this jurisdiction';
  return {
    ...getRowTexts(TITLE_WORKFLOW, prompt, chosen, isOpen),
    convertedList: [...offered, VIEW_ALL],
    optionalSubtitle: featureCollection?.length ? 'Select to run/re-run airspace check' : undefined,
  };
};

/**
 * The next step after the user has chosen a workflow. An organisation with offline planning uses its downloaded data,
 * even when the device is online.
 */
export const getStepAfterWorkflowChoice = (facts: {
  isOfflineReady: boolean;
  isDownloaded: boolean;
  isConnected: boolean;
}) => {
  if (facts.isOfflineReady) return facts.isDownloaded ? 'refreshOfflineDraft' : 'warnNotAvailable';
  return facts.isConnected ? 'save' : 'warnNotSynced';
};

export const createBlankDraftResult = (unsavedMissionId: string): MissionResult => ({
  id: unsavedMissionId,
  unsavedMissionId,
  status: MissionStatus.DRAFT,
  outcome: null,
  sorties: [],
  formResponses: {},
  syncing: false,
  dirty: false,
  approvalConditions: [],
  unlistedPersonnel: [],
  unlistedRpas: [],
  unlistedBatterySets: [],
  unlistedEquipment: [],
  serviceabilitySignoff: [],
});
