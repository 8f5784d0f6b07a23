import { mapValues, omit } from 'es-toolkit';
import { filterFormResponsesForSync } from '@/features/documentation/rules/unsentAnswers';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type { ApprovalCondition, DisplayableMission, MissionResult } from '@/features/missions/types';
import type { PostingCopy, WireFormResponsesByStep } from '../types';
import { cleanFormResponse } from './cleanFormResponse';
import { cleanResponses } from './cleanResponses';

/**
 * Puts the newest answer last, because the server keeps the last one that it reads. The device lists the newest first.
 */
const toSend = (responses: FormResponsesByStep): WireFormResponsesByStep =>
  mapValues(
    cleanResponses(filterFormResponsesForSync(responses), cleanFormResponse),
    (list) => list && [...list].reverse(),
  );

/** Makes the approval conditions from the server's record, for a working copy that has none. */
export const conditionsOfApprovals = ({ approvals }: DisplayableMission): ApprovalCondition[] =>
  approvals.map(({ id, acceptTime }) => ({
    id,
    approvalConditionsAccepted: Boolean(acceptTime),
    isApprovalConditionsViewOnly: false,
    acceptApproval: { acceptTime, missionApprovalId: id },
  }));

/**
 * The form in which a working copy is sent. The acknowledgements of an instant mission are left out, because they were
 * sent when it was created.
 */
export const toPostingCopy = (result: MissionResult, isInstantMission: boolean): PostingCopy => {
  const acknowledged = result.noticeAcknowledgementList?.filter((entry) => entry.acknowledged);
  return {
    ...result,
    syncing: false,
    formResponses: toSend(result.formResponses),
    sorties: result.sorties.map((sortie) => ({
      // A flight with a server id is sent without its text id, which would make it a new flight.
      ...omit(sortie, [
        'editedFields',
        'seenNotes',
        'takeOff',
        'movedFrom',
        ...(sortie.id ? (['unsavedId'] as const) : []),
      ]),
      batterySetId: sortie.batterySetId || null,
      formResponses: toSend(sortie.formResponses),
    })),
    approvalAcceptanceList: (result.approvalConditions ?? [])
      .filter(({ approvalConditionsAccepted }) => approvalConditionsAccepted)
      .map(({ acceptApproval }) => ({
        acceptTime: acceptApproval?.acceptTime ?? null,
        missionApprovalId: acceptApproval?.missionApprovalId ?? null,
      })),
    noticeAcknowledgementList: isInstantMission
      ? undefined
      : acknowledged?.length
        ? acknowledged
        : result.noticeAcknowledgementList,
  };
};
