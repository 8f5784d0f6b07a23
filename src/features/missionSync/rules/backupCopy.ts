import { omit } from 'es-toolkit';
import { generateUnsavedId } from '@/core/ids';
import { withCorrections } from '@/features/documentation/rules/overtaken';
import { setAllNeedsSync } from '@/features/documentation/rules/unsentAnswers';
import type { FormResponsesByStep } from '@/features/documentation/types';
import { asNew } from '@/features/missions/rules/flights/sortieTwins';
import { toKnownPlan } from '@/features/missions/rules/merge/changes';
import { interruptUploads } from '@/features/missions/rules/merge/messages';
import { TAKEOVER_STEP } from '@/features/missions/rules/primaryDevice';
import {
  type DisplayableMission,
  MissionMessageType,
  type MissionResult,
  MissionStatus,
  MissionType,
  type Sortie,
} from '@/features/missions/types';

/** The fields that concern only the original mission. Its backup starts without them. */
const OF_THE_SOURCE = [
  'forBackup',
  'forBackupMessage',
  'originalMissionId',
  'refusedVersion',
  'unsavedMissionId',
  'skippedSorties',
  'isFlownOn',
  'knownEndTime',
  'isReopened',
  'editedFields',
  'offlineCandidateDetails',
  'previousCopy',
  'forDelete',
  'cancelRequested',
  'backToFly',
  'syncStatus',
  'syncError',
  'syncFailedAt',
  'syncRetryCount',
] as const;

/** Makes a new flight for the backup. It needs no `movedFrom`, because its files move together with the mission's. */
const asNewFlight = (sortie: Sortie, unsavedId: string): Sortie =>
  omit(asNew(sortie, unsavedId), ['modificationTime', 'movedFrom']);

/**
 * Makes a list record for the backup from that of its source. Needed if the app ended before the server's reply was
 * stored. The next refresh replaces it.
 */
export const toBackupEntry = (source: DisplayableMission, backup: MissionResult): DisplayableMission => ({
  ...omit(source, ['unsavedMissionId']),
  id: backup.id,
  originalMissionId: Number(source.id),
  type: MissionType.ORVANE_BACKUP,
  originalMissionType: source.type,
  status: MissionStatus.READY_TO_FLY,
  modificationTime: backup.modificationTime ?? source.creationTime,
  approvals: backup.approvals ?? [],
  latestApproval: backup.latestApproval ?? null,
  ...{ outcome: null, actualStartTime: null, actualEndTime: null, sorties: [], devices: [], discussions: [] },
  ...{ attachments: [], flightAttachments: {}, maintenanceLogs: [], serviceabilitySignoffs: [] },
});

/**
 * Turns the marked copy of mission `sourceId` into the working copy of its backup, all of which is still to be sent.
 * `answers` are those that the server has for the source.
 */
export const toBackupCopy = (
  copy: MissionResult,
  sourceId: number,
  backup: DisplayableMission,
  answers: FormResponsesByStep,
): MissionResult => {
  const { id, modificationTime, missionWorkflowVersion, approvals, latestApproval, locationId } = backup;
  const { draftDetails, draftLocation, missionStep, localPrimaryDeviceInfo: claim } = copy;
  const follow = <R extends object>(record: R): R => ({ ...record, missionId: id });
  const flights = copy.sorties.map((sortie) => ({ sortie, unsavedId: sortie.unsavedId ?? generateUnsavedId() }));
  const waitingMessages = interruptUploads(copy.discussions)?.filter(
    ({ status }) => status === MissionMessageType.REQUIRES_UPLOADING,
  );
  return {
    ...omit(copy, OF_THE_SOURCE),
    id,
    modificationTime,
    missionWorkflowVersion,
    knownPlan: toKnownPlan(backup),
    approvals,
    latestApproval,
    dirty: true,
    syncing: false,
    formResponses: setAllNeedsSync(withCorrections(copy.formResponses, answers), true),
    sorties: flights.map(({ sortie, unsavedId }) => asNewFlight(sortie, unsavedId)),
    // The next merge claims the primary role on the server, so the crew flies on without a takeover.
    localPrimaryDeviceInfo: claim && { ...claim, status: 'REQUIRE_UPDATE' },
    // Another device may have taken over the source, but nobody has the backup, so there is nothing to take over.
    missionStep: missionStep?.missionSubStep === TAKEOVER_STEP.missionSubStep ? undefined : missionStep,
    discussions: waitingMessages?.map(follow) ?? [],
    noticeAcknowledgementList: copy.noticeAcknowledgementList?.map(follow),
    draftDetails: draftDetails && { ...follow(draftDetails), unsavedMissionId: null, locationId },
    draftLocation: draftLocation && { ...draftLocation, dirty: false },
    movingFrom: {
      missionId: sourceId,
      flights: flights.flatMap(({ sortie, unsavedId }) => (sortie.id ? [{ id: sortie.id, unsavedId }] : [])),
    },
  };
};
