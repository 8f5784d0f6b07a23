import { createContext, type ReactNode, useContext, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import type { RootState } from '@/store/rootState';
import { saveDraftToMissionResult } from '../../actions/saving';
import {
  type DefaultedField,
  findChosenFields,
  getWorkgroupDefault,
  type WorkgroupDefaults,
} from '../../rules/form/defaults';
import { isInputTextValid } from '../../rules/form/validation';
import {
  getCurrentDraftLockStatus,
  getCurrentPlanningDetails,
  getIsWorkflowMatched,
  getNewMissionDetails,
  getPlanMissionJurisdiction,
  getPlanMissionRuleset,
} from '../../selectors';
import { getEditedPlan } from '../../selectors/editedPlan';
import { getDraftOrgDefault, setDefaultValues } from './applyDefaults';
import { type FormStore, refreshOfflineDraft, saveNewMissionDetails } from './editing';

const createHandlers = (store: FormStore, setMissionNameActive: (isActive: boolean) => void) => {
  const formControl = new Set<DefaultedField>();
  const getDraft = () => getNewMissionDetails(store.getState());

  return {
    setMissionNameActive,
    /** Closes the row of the name once the name is valid. Every other row calls this when it is pressed. */
    checkToCollapseMissionName: () => {
      if (isInputTextValid(getDraft().name)) setMissionNameActive(false);
    },

    /** Keeps a workgroup's defaults from replacing this field, even if it equals the previous default. */
    markChosenByHand: (field: DefaultedField) => {
      formControl.add(field);
    },
    setDefaultFromWorkgroup: (workgroup?: WorkgroupDefaults, former?: WorkgroupDefaults) => {
      const ofOrg = getDraftOrgDefault(store.getState());
      const workflows = getCurrentPlanningDetails(store.getState())?.missionWorkflows ?? [];
      // Choices from before this form opened are recognised by values that differ from the defaults.
      const chosen = findChosenFields(getDraft(), getWorkgroupDefault(former, ofOrg), workflows);
      setDefaultValues(store, getWorkgroupDefault(workgroup, ofOrg), [...formControl, ...chosen]);
    },
    /** Adds a draft without a server id to the mission list, if the organisation plans offline. */
    refreshOfflineDraft: () => refreshOfflineDraft(store),

    /**
     * Creates or updates the draft on the server, or tells the user which details are missing. `workflowVersionId` is
     * only given for a new choice: the workflow on screen may be older than one that the office has chosen.
     */
    saveNewMissionDetails: (isStartingMission: boolean, workflowVersionId?: number) =>
      saveNewMissionDetails(store, isStartingMission, workflowVersionId),
    /** Saves and sends the draft while the form stays open. */
    saveDraftInPlace: (
      navigateFn?: (missionId?: number) => void,
      isSavingMission = false,
      onSaveError?: (message: string) => void,
    ) => {
      setMissionNameActive(false);
      const state = store.getState();
      const { newMissionDetails, newMissionLocation } = getEditedPlan(state);
      store.dispatch(
        saveDraftToMissionResult(
          newMissionDetails,
          newMissionLocation,
          getPlanMissionJurisdiction(state),
          getPlanMissionRuleset(state),
          false,
          true,
          navigateFn,
          isSavingMission,
          onSaveError,
        ),
      );
    },
  };
};

type FormState = ReturnType<typeof createHandlers> & {
  isMissionNameActive: boolean;
  /** Whether the organisation offers the draft's workflow. */
  isWorkflowMatched: boolean;
  isLocked: boolean;
};

const FormContext = createContext<FormState | null>(null);

export const FormStateProvider = ({ children }: { children: ReactNode }) => {
  const store = useStore<RootState>();
  const [isMissionNameActive, setMissionNameActive] = useState(
    () => !isInputTextValid(getNewMissionDetails(store.getState()).name),
  );
  const [handlers] = useState(() => createHandlers(store, setMissionNameActive));
  const isWorkflowMatched = useSelector(getIsWorkflowMatched);
  const isLocked = useSelector(getCurrentDraftLockStatus);
  return (
    <FormContext value={{ ...handlers, isMissionNameActive, isWorkflowMatched, isLocked }}>{children}</FormContext>
  );
};

/**
 * The state and handlers that the fields of the planning form share. Everything else belongs to the field itself: it
 * takes no props, reads its values from the store, knows whether it is open, and shows its own picker. `FieldGroups`
 * orders the fields, decides which are shown and adds the hints.
 */
export const useFormState = (): FormState => {
  const form = useContext(FormContext);
  if (!form) throw new Error('A field of the planning form stands outside FormStateProvider');
  return form;
};
