import type { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import type { OfflineMissionCandidate } from '@/features/offlineMode/types';
import type { NewMissionDetails } from '@/features/planMission/types';
import type { MissionId, MissionResult } from '../types';
import { toKnownPlan } from './merge/changes';
import { interruptUploads } from './merge/messages';
import { isUnsent } from './merge/unsent';
import { calcLocalPrimaryDeviceInfo } from './primaryDevice';

/** A mission made on the device gets the server's id. */
export type MissionMove = ReturnType<typeof updatePostedOfflineMissionCandidate>['payload'];

/** Any record that names its mission in `missionId`; one of another mission stays the same record. */
export const followMove = <R extends { missionId?: MissionId | null }>(record: R, move: MissionMove): R =>
  record.missionId === move.unsavedMissionId ? { ...record, missionId: move.postedOfflineMission.id } : record;

const followAll = <R extends { missionId?: MissionId | null }>(records: R[] | undefined, move: MissionMove) =>
  records?.map((record) => followMove(record, move));

/** The id of the working copy that a plan belongs to. */
export const toPlanId = ({ missionId, unsavedMissionId }: NewMissionDetails) => missionId ?? unsavedMissionId;

export const movePlan = (plan: NewMissionDetails, move: MissionMove): NewMissionDetails => ({
  ...plan,
  missionId: move.postedOfflineMission.id,
  unsavedMissionId: null,
  locationId: move.postedOfflineMission.locationId,
  noticeAcknowledgementList: followAll(plan.noticeAcknowledgementList, move),
});

export const moveCandidate = (candidate: OfflineMissionCandidate, move: MissionMove): OfflineMissionCandidate => ({
  ...candidate,
  missionId: move.postedOfflineMission.id,
  status: move.postedOfflineMission.status,
  noticeAcknowledgementList: followAll(candidate.noticeAcknowledgementList, move),
});

export const moveResult = <R extends MissionResult>(result: R, move: MissionMove): R => {
  const { id, devices, missionWorkflowVersion } = move.postedOfflineMission;
  const { draftDetails, offlineCandidateDetails, airspaceAuthorisationApproval: approval, previousCopy } = result;
  return {
    ...result,
    id,
    unsavedMissionId: move.unsavedMissionId,
    // A merge takes answers to another workflow than the server's for outdated.
    missionWorkflowVersion,
    knownPlan: toKnownPlan(move.postedOfflineMission),
    // A claim that was made without a connection is still to be sent.
    localPrimaryDeviceInfo: calcLocalPrimaryDeviceInfo(devices, move.deviceIdentifier) ?? result.localPrimaryDeviceInfo,
    draftDetails: draftDetails && movePlan(draftDetails, move),
    offlineCandidateDetails: offlineCandidateDetails && moveCandidate(offlineCandidateDetails, move),
    noticeAcknowledgementList: followAll(result.noticeAcknowledgementList, move),
    // Messages could not be sent before.
    discussions: interruptUploads(followAll(result.discussions, move)),
    airspaceAuthorisationApproval: approval?.acceptAirspaceAuthorisation
      ? { ...approval, acceptAirspaceAuthorisation: followMove(approval.acceptAirspaceAuthorisation, move) }
      : approval,
    previousCopy: previousCopy && moveResult(previousCopy, move),
  };
};

/**
 * A refresh has overtaken the reply, and the crew has worked on the copy that it brought. Neither of the two may give way,
 * so the mission is created again. `held` is the working copy under the server's id.
 */
export const isReplyLost = (held: MissionResult | undefined, unsavedMissionId: string): boolean =>
  Boolean(held && held.unsavedMissionId !== unsavedMissionId && isUnsent(held));
