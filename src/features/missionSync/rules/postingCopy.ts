import { mapValues, omit } from 'es-toolkit';
import { filterFormResponsesForSync } from '@/features/documentation/rules/unsentAnswers';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type { ApprovalCondition, DisplayableMission, MissionResult } from '@/features/missions/types';
import type { PostingCopy, WireFormResponsesByStep } from '../types';
import { cleanFormResponse } from './cleanFormResponse';
import { cleanResponses } from './cleanResponses';

/** The device holds the newest answer of a form first; of two the server keeps the one that it reads last. */
const toSend = (responses: FormResponsesByStep): WireFormResponsesByStep =>
  mapValues(
    cleanResponses(filterFormResponsesForSync(responses), cleanFormResponse),
    (list) => list && [...list].reverse(),
  );

/** For a working copy that has no conditions of its own. */
export const conditionsOfApprovals = ({ approvals }: DisplayableMission): ApprovalCondition[] =>
  approvals.map(({ id, acceptTime }) => ({
    id,
    approvalConditionsAccepted: Boolean(acceptTime),
    isApprovalConditionsViewOnly: false,
    acceptApproval: { acceptTime, missionApprovalId: id },
  }));

/** What leaves the device of a working copy. An instant mission's acknowledgements went with its creation. */
export const toPostingCopy = (result: MissionResult, isInstantMission: boolean): PostingCopy => {
  const acknowledged = result.noticeAcknowledgementList?.filter((entry) => entry.acknowledged);
  return {
    ...result,
    syncing: false,
    formResponses: toSend(result.formResponses),
    sorties: result.sorties.map((sortie) => ({
      // By the server's id alone, where it has one: a text id tells of a new flight.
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
