import type { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import type { OfflineMissionCandidate } from '@/features/offlineMode/types';
import type { NewMissionDetails } from '@/features/planMission/types';
import type { MissionId, MissionResult } from '../types';
import { toKnownPlan } from './merge/changes';
import { interruptUploads } from './merge/messages';
import { isUnsent } from './merge/unsent';
import { calcLocalPrimaryDeviceInfo } from './primaryDevice';

/** The data with which a mission that was made on the device gets the server's id. */
export type MissionMove = ReturnType<typeof updatePostedOfflineMissionCandidate>['payload'];

/** Gives a record the mission's new id. A record of another mission is returned as it is. */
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
    // If the workflow differed from the server's, the next merge would drop the answers as outdated.
    missionWorkflowVersion,
    knownPlan: toKnownPlan(move.postedOfflineMission),
    // A claim that was made without a connection is still to be sent.
    localPrimaryDeviceInfo: calcLocalPrimaryDeviceInfo(devices, move.deviceIdentifier) ?? result.localPrimaryDeviceInfo,
    draftDetails: draftDetails && movePlan(draftDetails, move),
    offlineCandidateDetails: offlineCandidateDetails && moveCandidate(offlineCandidateDetails, move),
    noticeAcknowledgementList: followAll(result.noticeAcknowledgementList, move),
    // No message can be sent before the mission has a number, so those marked as "uploading" wait again.
    discussions: interruptUploads(followAll(result.discussions, move)),
    airspaceAuthorisationApproval: approval?.acceptAirspaceAuthorisation
      ? { ...approval, acceptAirspaceAuthorisation: followMove(approval.acceptAirspaceAuthorisation, move) }
      : approval,
    previousCopy: previousCopy && moveResult(previousCopy, move),
  };
};

/**
 * Whether the reply to the creation counts as lost. A refresh has already brought the new mission, and the crew has
 * worked on that copy (`held`). Neither copy may replace the other, so the mission is created again.
 */
export const isReplyLost = (held: MissionResult | undefined, unsavedMissionId: string): boolean =>
  Boolean(held && held.unsavedMissionId !== unsavedMissionId && isUnsent(held));
