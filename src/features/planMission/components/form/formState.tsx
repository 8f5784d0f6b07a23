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
  getNewMissionDetails,
  getPlanMissionJurisdiction,
  getPlanMissionRuleset,
} from '../../selectors';
import { getIsWorkflowMatched } from '../../service/flyGate';
import { getEditedPlan } from '../../service/getEditedPlan';
import { getDraftOrgDefault, setDefaultValues } from './applyDefaults';
import { type FormStore, refreshOfflineDraft, saveNewMissionDetails } from './editing';

const createHandlers = (store: FormStore, setMissionNameActive: (isActive: boolean) => void) => {
  const formControl = new Set<DefaultedField>();
  const getDraft = () => getNewMissionDetails(store.getState());

  return {
    setMissionNameActive,
    /** Every other row calls this first when it is pressed. */
    checkToCollapseMissionName: () => {
      if (isInputTextValid(getDraft().name)) setMissionNameActive(false);
    },

    /** A workgroup's defaults leave it alone, also where it is the default of the workgroup before. */
    markChosenByHand: (field: DefaultedField) => {
      formControl.add(field);
    },
    setDefaultFromWorkgroup: (workgroup?: WorkgroupDefaults, former?: WorkgroupDefaults) => {
      const ofOrg = getDraftOrgDefault(store.getState());
      const workflows = getCurrentPlanningDetails(store.getState())?.missionWorkflows ?? [];
      // What was chosen before this form opened shows only by its value.
      const chosen = findChosenFields(getDraft(), getWorkgroupDefault(former, ofOrg), workflows);
      setDefaultValues(store, getWorkgroupDefault(workgroup, ofOrg), [...formControl, ...chosen]);
    },
    /** Lets a draft without a server id stand in the mission list, for an organisation that plans offline. */
    refreshOfflineDraft: () => refreshOfflineDraft(store),

    /**
     * Creates or updates the draft on the server, or says what has to be filled in first. Only a choice names a workflow:
     * the office may have changed the one that is shown.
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
  /** The draft's workflow is one that the organisation offers. */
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
 * What the fields of the planning form share. All else is a field's own: it takes no props, selects its values from the
 * store, keeps its open flag, draws its own picker and writes what is chosen there (the RPAs and the equipment too). The
 * location's row runs the GPS check. The groups place the fields, decide which are shown and add the hints.
 */
export const useFormState = (): FormState => {
  const form = useContext(FormContext);
  if (!form) throw new Error('A field of the planning form stands outside FormStateProvider');
  return form;
};
