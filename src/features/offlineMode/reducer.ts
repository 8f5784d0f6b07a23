import type { UnknownAction } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { deleteUnableToSyncMission } from '@/features/missions/actions/copies';
import { missionDeletions, toDeletedId } from '@/features/missions/actions/deletions';
import { changeOrganisation } from '@/features/missions/actions/list';
import { changeEntries, removeEntries, sliceReducer, withFields } from '@/features/missions/reducer/slice';
import { moveCandidate } from '@/features/missions/rules/moves';
import { updateOrgBatterySets } from '@/features/organisations/actions';
import * as actions from './actions';
import {
  initialOfflineModeState,
  type OfflineMissionCandidate,
  type OfflineMissionPlanningDetails,
  type OfflineModeState,
} from './types';

/** Changes the stored data of one organisation, if there is any. */
const changeDetails = (
  { offlineMissionPlanningDetailsList }: OfflineModeState,
  orgId: number | null | undefined,
  change: (details: OfflineMissionPlanningDetails) => Partial<OfflineMissionPlanningDetails>,
): Partial<OfflineModeState> => ({
  offlineMissionPlanningDetailsList: changeEntries(
    offlineMissionPlanningDetailsList,
    ({ organisationId }) => organisationId === orgId,
    (details) => withFields(details, change(details)),
  ),
});

/** Changes the candidates of all organisations, for actions that do not name the mission's organisation. */
const changeAllCandidates = (
  { offlineMissionPlanningDetailsList }: OfflineModeState,
  change: (candidates: OfflineMissionCandidate[]) => OfflineMissionCandidate[],
): Partial<OfflineModeState> => ({
  offlineMissionPlanningDetailsList: offlineMissionPlanningDetailsList.map((details) =>
    withFields(details, { offlineMissionCandidates: change(details.offlineMissionCandidates) }),
  ),
});

const hasId =
  (id: OfflineMissionCandidate['missionId']) =>
  ({ missionId }: OfflineMissionCandidate): boolean =>
    missionId === id;

const reduce = sliceReducer<OfflineModeState>((on) => {
  on([actions.updateOfflineModeStatus], (state, { organisationId, status, lastSyncedTime }) => {
    const list = state.offlineMissionPlanningDetailsList;
    if (list.some((details) => details.organisationId === organisationId))
      return changeDetails(state, organisationId, ({ lastDownloadTime }) => ({
        status,
        lastDownloadTime: lastSyncedTime ?? lastDownloadTime,
      }));
    const added: OfflineMissionPlanningDetails = {
      organisationId,
      status,
      organisationBatterySets: [],
      workflowDocumentations: [],
      offlineMissionCandidates: [],
      lastDownloadTime: lastSyncedTime,
    };
    return { offlineMissionPlanningDetailsList: [...list, added] };
  });
  on([actions.updateWorkflowDocumentations], (state, { organisationId, workflowDocumentations }) =>
    changeDetails(state, organisationId, () => ({ workflowDocumentations })),
  );
  on([updateOrgBatterySets], (state, { organisationId, batterySets }) =>
    changeDetails(state, organisationId, () => ({ organisationBatterySets: batterySets })),
  );

  // ---- the draft that is being planned
  on([actions.updateSelectedOfflineMissionWorkflowId], (_, { workflowRequiredDocumentation }) => ({
    selectedOfflineMissionWorkflowId: workflowRequiredDocumentation.workflowId,
  }));
  on([actions.updateOfflineMission], (_, { completed }) =>
    completed ? { selectedOfflineMissionWorkflowId: undefined } : {},
  );
  on([changeOrganisation], () => ({ selectedOfflineMissionWorkflowId: undefined }));

  // ---- missions that the server is to create
  on([actions.updateOfflineMissionDraft], (state, { organisationId, offlineMissionDraft: draft }) =>
    changeDetails(state, organisationId, ({ offlineMissionCandidates: candidates }) => ({
      offlineMissionCandidates: candidates.some(hasId(draft.missionId))
        ? changeEntries(candidates, hasId(draft.missionId), () => draft)
        : [...candidates, draft],
    })),
  );
  on([actions.updatePostedOfflineMissionCandidate], (state, move) =>
    changeAllCandidates(state, (candidates) =>
      changeEntries(candidates, hasId(move.unsavedMissionId), (candidate) => moveCandidate(candidate, move)),
    ),
  );
  on(missionDeletions, (state, payload) =>
    changeAllCandidates(state, (candidates) => removeEntries(candidates, hasId(toDeletedId(payload)))),
  );
  on([deleteUnableToSyncMission], (state, { originalMissionId }) =>
    changeAllCandidates(state, (candidates) => removeEntries(candidates, hasId(originalMissionId))),
  );
  on([actions.removeSyncedOfflineMission], (state, { missionId, orgId }) =>
    changeDetails(state, orgId, ({ offlineMissionCandidates }) => ({
      offlineMissionCandidates: removeEntries(offlineMissionCandidates, hasId(missionId)),
    })),
  );
});

export const offlineModeReducer = (
  state: OfflineModeState = initialOfflineModeState,
  action: UnknownAction,
): OfflineModeState =>
  logoutUser.match(action) || userChanged.match(action) || actions.clearUpOfflineModeData.match(action)
    ? initialOfflineModeState
    : reduce(state, action);
