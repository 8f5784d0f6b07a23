import { Serviceability } from '@/features/maintenance/types';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildApproval,
  buildDeviceEntry,
  buildMissionResult,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { updateMissions } from '../actions/list';
import { initialMissionResultsState, type MissionResult, MissionStatus } from '../types';
import { missionResultsReducer } from './results';

const signoff = {
  rpaId: 21,
  unlistedRpaId: null,
  serviceability: Serviceability.UNSERVICEABLE,
  unserviceablePresetIssuesIndex: [],
};
const accepted = {
  approvals: [buildApproval({ id: 71 })],
  approvalConditions: [
    {
      id: 71,
      approvalConditionsAccepted: true,
      isApprovalConditionsViewOnly: false,
      acceptApproval: { missionApprovalId: 71 },
    },
  ],
};
const flying = (endTime: string | null): Partial<MissionResult> => ({
  status: MissionStatus.FLYING,
  sorties: [buildSortie({ status: SortieStatus.STARTED })],
  localPrimaryDeviceInfo: { ...buildDeviceEntry(), status: 'SYNCED', endTime },
});

test.each<[string, Partial<MissionResult>, boolean]>([
  ['a sign-off', { serviceabilitySignoff: [signoff] }, true],
  ['a sign-off of the server', { serviceabilitySignoff: [{ ...signoff, signoffTime: minute(1) }] }, false],
  ['a sign-off that went with its end', { serviceabilitySignoff: [signoff], status: MissionStatus.COMPLETED }, false],
  ['an acceptance', accepted, true],
  ['a flight in the air', flying(null), true],
  ['a flight that another device has in the air', flying(minute(2)), false],
  ['an acceptance that nothing can carry any more', { ...accepted, status: MissionStatus.FINALISED }, false],
])('a clean copy with %s, when a list lacks it', (_, fields, stays) => {
  const missionResults = [buildMissionResult({ status: MissionStatus.DONE_FLYING, ...fields })];
  const state = missionResultsReducer({ ...initialMissionResultsState, missionResults }, updateMissions([], DEVICE_ID));
  expect(state.missionResults).toEqual(stays ? missionResults : []);
});
