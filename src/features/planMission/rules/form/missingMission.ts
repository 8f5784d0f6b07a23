import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import type { NewMissionDetails, NewMissionLocation } from '../../types';
import { createBlankDraftResult } from '../fields/workflow';
import { createOfflineMissionDraft } from '../offlineDraft';

type Plan = Pick<MissionResult, 'jurisdiction' | 'ruleset'> & {
  draft: NewMissionDetails;
  location: NewMissionLocation;
  /** What the device held of the lost mission. */
  kept?: Pick<MissionResult, 'formResponses' | 'noticeAcknowledgementList'>;
};

/**
 * The open plan as a new draft, after the server has lost its mission. It takes nothing that belongs to the old one
 * there: neither its location's record nor its approvals.
 */
export const toPreservedCopies = (id: string, { draft, location, jurisdiction, ruleset, kept }: Plan) => {
  const draftDetails = { ...draft, missionId: id, unsavedMissionId: id, locationId: null, dirty: true };
  const result: MissionResult = {
    ...createBlankDraftResult(id),
    formResponses: kept?.formResponses ?? {},
    noticeAcknowledgementList: kept?.noticeAcknowledgementList,
    draftDetails,
    draftLocation: { ...location, dirty: true },
    jurisdiction,
    ruleset,
  };
  const { organisationId, missionDate } = draft;
  const listed: DisplayableMission = { ...createOfflineMissionDraft(draftDetails), id, organisationId, missionDate };
  return { result, listed };
};
