import { createAction } from '@reduxjs/toolkit';
import type { MissionId } from '@/features/missions/types';
import type { Craft, Person } from '@/features/planMission/types';
import type { InsurancePhoto, InsurancePolicy } from './types';

export const showInsuranceSetup = createAction(
  'show_insurance_setup',
  (
    pilot: Person,
    craft: Craft,
    missionId: MissionId,
    sortieNumber: number,
    sortieUnsavedId?: string,
    policy?: InsurancePolicy,
  ) => ({ payload: { pilot, craft, missionId, sortieNumber, sortieUnsavedId, policy } }),
);
/** `unsavedId` is the id that the device gave the flight. */
export const completeInsuranceSetup = createAction(
  'complete_insurance_setup',
  (missionId: MissionId, sortieNumber: number, unsavedId?: string, policyId?: InsurancePolicy['id']) => ({
    payload: { missionId, sortieNumber, policyId, unsavedId },
  }),
);
export const cancelInsuranceSetup = createAction('cancel_insurance_setup', () => ({ payload: {} }));
export const addInsurancePhoto = createAction('add_insurance_photo', (photo: InsurancePhoto) => ({
  payload: { photo },
}));
export const deleteInsurancePhoto = createAction('delete_insurance_photo', (uri: string) => ({ payload: { uri } }));

export const InsuranceActions = {
  SHOW_INSURANCE_SETUP: showInsuranceSetup.type,
  COMPLETE_INSURANCE_SETUP: completeInsuranceSetup.type,
  CANCEL_INSURANCE_SETUP: cancelInsuranceSetup.type,
  ADD_INSURANCE_PHOTO: addInsurancePhoto.type,
  DELETE_INSURANCE_PHOTO: deleteInsurancePhoto.type,
} as const;
