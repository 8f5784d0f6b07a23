import { createAction } from '@reduxjs/toolkit';
import type { PilotQuestion, RegisterFetchOptions, RegisterStatusEntry } from '../types';

export const initiateFetchRegisterStatuses = createAction(
  'planMission/initiate_fetch_register_statuses',
  (options: RegisterFetchOptions = {}) => ({ payload: options }),
);
export const updateRpaRegisterStatuses = createAction(
  'planMission/update_rpa_register_statuses',
  (rpaRegisterStatuses: RegisterStatusEntry[], managingOrganisationId: number) => ({
    payload: { rpaRegisterStatuses, managingOrganisationId },
  }),
);
export const updatePersonnelRegisterStatuses = createAction(
  'planMission/update_personnel_register_statuses',
  (personnelRegisterStatuses: RegisterStatusEntry[], managingOrganisationId: number) => ({
    payload: { personnelRegisterStatuses, managingOrganisationId },
  }),
);
export const updatePersonnelMissionRegisterStatuses = createAction(
  'planMission/update_personnel_mission_register_statuses',
  (
    personnelMissionRegisterStatuses: RegisterStatusEntry[],
    managingOrganisationId: number,
    question?: PilotQuestion,
  ) => ({ payload: { personnelMissionRegisterStatuses, managingOrganisationId, question } }),
);

const ofOrganisation = (managingOrganisationId: number) => ({ payload: { managingOrganisationId } });

export const clearOrgRegisterStatuses = createAction('planMission/clear_org_register_statuses', ofOrganisation);
export const setRpaRegisterFetchError = createAction('planMission/set_rpa_register_fetch_error', ofOrganisation);
export const setPersonnelRegisterFetchError = createAction(
  'planMission/set_personnel_register_fetch_error',
  ofOrganisation,
);
export const setPersonnelMissionRegisterFetchError = createAction(
  'planMission/set_personnel_mission_register_fetch_error',
  ofOrganisation,
);
