import { Serviceability } from '@/features/maintenance/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildApproval,
  buildDeviceEntry,
  buildMessage,
  buildMissionResult,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { updateMissions } from '../actions/list';
import { initialMissionResultsState, MissionMessageType, type MissionResult, MissionStatus } from '../types';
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
const unaccepted = accepted.approvalConditions.map((entry) => ({ ...entry, approvalConditionsAccepted: false }));
const settled = buildApproval({ id: 71, status: ApprovalStatus.ACCEPTED });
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
  ['a condition that nobody has accepted', { ...accepted, approvalConditions: unaccepted }, false],
  ['an acceptance of another approval', { ...accepted, approvals: [buildApproval({ id: 72 })] }, false],
  ['an acceptance that the server knows', { ...accepted, approvals: [settled] }, false],
  ['a message', { discussions: [buildMessage({ status: MissionMessageType.REQUIRES_UPLOADING })] }, true],
  ['a plan that was cut off', { cutOffDraft: buildMissionResult({ status: MissionStatus.DRAFT }) }, true],
  ['the status of a draft that was posted from here', { status: MissionStatus.DRAFT, unsavedMissionId: 'u' }, false],
  ['a flight in the air', flying(null), true],
  ['a flight that another device has in the air', flying(minute(2)), false],
  ['an acceptance that nothing can carry any more', { ...accepted, status: MissionStatus.FINALISED }, false],
])('a clean copy with %s, when a list lacks it', (_, fields, stays) => {
  const missionResults = [buildMissionResult({ status: MissionStatus.DONE_FLYING, ...fields })];
  const state = missionResultsReducer({ ...initialMissionResultsState, missionResults }, updateMissions([], DEVICE_ID));
  expect(state.missionResults).toEqual(stays ? missionResults : []);
});
