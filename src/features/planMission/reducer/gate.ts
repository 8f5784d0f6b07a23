import { createReducer, type Draft, original } from '@reduxjs/toolkit';
import { omit, union, without } from 'es-toolkit';
import { updateAirspaceCheckResult } from '@/features/airspace/actions';
import { markUnclearInput, setFlyGateDiagnostics } from '../actions/draft';
import { ageAnswers, forgetAnswered, giveUpQuestions, storeNoticeAnswer } from '../actions/gate';
import {
  clearOrgRegisterStatuses,
  setPersonnelMissionRegisterFetchError,
  setPersonnelRegisterFetchError,
  setRpaRegisterFetchError,
  updatePersonnelMissionRegisterStatuses,
  updatePersonnelRegisterStatuses,
  updateRpaRegisterStatuses,
} from '../actions/registers';
import { clearRegisters, updateRegisters } from '../rules/registerCache';
import { type GateQuestions, initialPlanMissionState, type OrgRegisterStatuses, type PlanMissionState } from '../types';

type State = Draft<PlanMissionState>;

/** Notes that the store now holds the answer to this question. */
const takeAnswer = <Kind extends keyof GateQuestions>(
  { answered, aged }: Pick<PlanMissionState, 'answered' | 'aged'>,
  kind: Kind,
  question: GateQuestions[Kind],
) => {
  answered[kind] = question;
  aged[kind] = undefined;
};

/** Handles the data of the gate before "Fly": the register statuses, and which questions have been answered. */
export const reduceGate = createReducer(initialPlanMissionState, (on) => {
  const changeRegisters = (state: State, organisationId: number, change: Partial<OrgRegisterStatuses>) => {
    state.registers = updateRegisters(original(state.registers) ?? [], organisationId, change);
  };

  on.addCase(markUnclearInput, (state, { payload: { input, isUnclear } }) => {
    state.unclearInputs = isUnclear ? union(state.unclearInputs, [input]) : without(state.unclearInputs, input);
  })
    .addCase(setFlyGateDiagnostics, (state, { payload }) => {
      state.flyGateDiagnostics = payload;
    })

    // ---- registers
    .addCase(updateRpaRegisterStatuses, (state, { payload: { managingOrganisationId, ...statuses } }) =>
      changeRegisters(state, managingOrganisationId, { ...statuses, rpaRegisterFetchError: false }),
    )
    .addCase(updatePersonnelRegisterStatuses, (state, { payload: { managingOrganisationId, ...statuses } }) =>
      changeRegisters(state, managingOrganisationId, { ...statuses, personnelRegisterFetchError: false }),
    )
    .addCase(updatePersonnelMissionRegisterStatuses, (state, { payload }) => {
      const { managingOrganisationId, personnelMissionRegisterStatuses, question } = payload;
      changeRegisters(state, managingOrganisationId, {
        personnelMissionRegisterStatuses,
        personnelMissionRegisterFetchError: false,
      });
      takeAnswer(state, 'pilots', question);
    })
    .addCase(setRpaRegisterFetchError, (state, { payload }) =>
      changeRegisters(state, payload.managingOrganisationId, { rpaRegisterFetchError: true }),
    )
    .addCase(setPersonnelRegisterFetchError, (state, { payload }) =>
      changeRegisters(state, payload.managingOrganisationId, { personnelRegisterFetchError: true }),
    )
    .addCase(setPersonnelMissionRegisterFetchError, (state, { payload }) =>
      changeRegisters(state, payload.managingOrganisationId, { personnelMissionRegisterFetchError: true }),
    )
    .addCase(clearOrgRegisterStatuses, (state, { payload }) => {
      state.registers = clearRegisters(original(state.registers) ?? [], payload.managingOrganisationId);
      takeAnswer(state, 'pilots', undefined);
    })

    // ---- what the gate has asked
    .addCase(storeNoticeAnswer, (state, { payload }) => takeAnswer(state, 'notices', payload))
    .addCase(updateAirspaceCheckResult, (state, { payload: { plan } }) => {
      if (plan) takeAnswer(state, 'airspace', plan);
    })
    .addCase(ageAnswers, (state, { payload }) => {
      Object.assign(state.aged, payload);
      state.answered = omit(state.answered, Object.keys(payload) as (keyof GateQuestions)[]);
    })
    .addCase(giveUpQuestions, (state, { payload }) => {
      Object.assign(state.givenUp, payload);
    })
    .addCase(forgetAnswered, (state) => {
      state.answered = {};
      state.aged = {};
      state.givenUp = {};
    });
});
