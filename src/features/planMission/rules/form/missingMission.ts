import type { DocumentationState } from '@/features/documentation/types';
import { interruptUploads } from '@/features/missions/rules/merge/messages';
import { toPlanId } from '@/features/missions/rules/moves';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import type { NewMissionDetails, NewMissionLocation } from '../../types';
import { createBlankDraftResult } from '../fields/workflow';
import { createOfflineMissionDraft } from '../offlineDraft';
import { gatherPresubmitResponses, listSavedResponses, PRE_SUBMIT, toAuthorityKeys } from '../presubmit';

type Plan = Pick<MissionResult, 'jurisdiction' | 'ruleset'> & {
  draft: NewMissionDetails;
  location: NewMissionLocation;
  /** The device's working copy of the lost mission. */
  kept?: Pick<MissionResult, 'formResponses' | 'noticeAcknowledgementList' | 'approvals' | 'discussions'>;
  documentation?: DocumentationState['missionResponses'];
};

/**
 * Turns the open plan into a new draft after its mission has been removed from the server. The old mission's location
 * record and approvals are not taken over.
 */
export const toPreservedCopies = (
  id: string,
  { draft, location, jurisdiction, ruleset, kept, documentation = [] }: Plan,
) => {
  const follow = <R>(records?: R[] | null) => records?.map((record) => ({ ...record, missionId: id }));
  const lostId = toPlanId(draft);
  const answers = toAuthorityKeys(
    [...gatherPresubmitResponses(lostId, kept, documentation), ...listSavedResponses(lostId, documentation)],
    kept?.approvals ?? [],
  );
  const draftDetails = {
    ...draft,
    ...{ missionId: id, unsavedMissionId: id, locationId: null },
    noticeAcknowledgementList: follow(draft.noticeAcknowledgementList),
  };
  const result: MissionResult = {
    ...createBlankDraftResult(id),
    dirty: true,
    formResponses: { [PRE_SUBMIT]: answers.map((answer) => ({ ...answer, needsSync: true })) },
    noticeAcknowledgementList: follow(kept?.noticeAcknowledgementList),
    discussions: interruptUploads(follow(kept?.discussions?.filter(({ status }) => status))),
    draftDetails,
    draftLocation: { ...location, dirty: true },
    jurisdiction,
    ruleset,
  };
  const { organisationId, missionDate } = draft;
  const listed: DisplayableMission = { ...createOfflineMissionDraft(draftDetails), id, organisationId, missionDate };
  return { result, listed };
};
