import type { UnknownAction } from '@reduxjs/toolkit';
import { isSame } from '@/core/isSame';
import { logoutUser, userChanged } from '@/features/login/actions';
import { postSingleInFieldMaintenanceSuccess } from '@/features/maintenance/actions';
import { withLog } from '@/features/maintenance/rules/logs';
import { replaceMissionNotams } from '@/features/notams/actions';
import { updateOfflineMission, updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import {
  setMissionPlanningOrgStatus,
  setMissionPlanningOrgStatuses,
} from '@/features/planMission/actions/organisation';
import { clearMissingMission, insertMission, preserveMissingMission, setHasMissingMission } from '../actions/copies';
import { missionDeletions, toDeletedId } from '../actions/deletions';
import * as actions from '../actions/list';
import { laterRecord } from '../rules/merge/changes';
import {
  type AdditionalDataMission,
  initialMissionListState,
  type MissionId,
  type MissionListState,
  MissionStatus,
} from '../types';
import { changeEntries, hasId, keepList, removeEntries, sliceReducer, withFields } from './slice';

type WithId = { id: MissionId };

const replaceOrAppend = <T extends WithId>(list: T[], record: T): T[] =>
  list.some(hasId(record.id))
    ? changeEntries(list, hasId(record.id), (old) => (isSame(old, record) ? old : record))
    : [...list, record];

const withEntry = (list: AdditionalDataMission[], id: MissionId) => (list.some(hasId(id)) ? list : [...list, { id }]);

/**
 * Moves a mission's record to the server's id. If a refresh has already brought a record under that id, it is removed.
 */
const moveToId = <T extends WithId>(list: T[], from: MissionId, to: WithId & Partial<T>): T[] =>
  list.some(hasId(from))
    ? removeEntries(list, hasId(to.id)).map((entry) => (entry.id === from ? { ...entry, ...to } : entry))
    : list;

const refresh = (
  state: MissionListState,
  { missionList, keptIds }: ReturnType<typeof actions.updateMissions>['payload'],
): Partial<MissionListState> => {
  const old = new Map(state.missionList.map((mission) => [mission.id, mission]));
  const missions = [...missionList, ...keptIds.flatMap((id) => old.get(id) ?? [])];
  const listed = missions.map((mission) => {
    const held = old.get(mission.id);
    return held && isSame(held, mission) ? held : laterRecord(held, mission);
  });
  const ids = new Set(missions.map(({ id }) => id));
  const kept = state.additionalDataMissionList.filter(({ id }) => typeof id === 'string' || ids.has(id));
  for (const { id } of kept) ids.delete(id);
  return {
    failed: false,
    missionList: keepList(state.missionList, [
      ...state.missionList.filter(({ id }) => typeof id === 'string'),
      ...listed,
    ]),
    additionalDataMissionList: keepList(state.additionalDataMissionList, [...kept, ...[...ids].map((id) => ({ id }))]),
  };
};

type OrgStatus = ReturnType<typeof setMissionPlanningOrgStatus>['payload'];

export const withOrgUpdatedAt = (state: MissionListState, statuses: OrgStatus[]): MissionListState => {
  const times = statuses.flatMap(({ orgId, status, lastSyncedAt }) =>
    status === 'success' && lastSyncedAt ? [[orgId, lastSyncedAt]] : [],
  );
  return withFields(state, { orgUpdatedAt: { ...state.orgUpdatedAt, ...Object.fromEntries(times) } });
};

const reduce = sliceReducer<MissionListState>((on) => {
  // ---- refreshes
  on([actions.refreshMissionList], ({ failed }, { onlyIfPending }) => ({ failed: failed && onlyIfPending }));
  on([actions.refreshMissions], () => ({ failed: false }));
  on([actions.missionsUpdateFailed], () => ({ failed: true }));
  on([actions.updateMissions], refresh);
  on([actions.missionListFetched], (_, { fetchedAt }) => ({ missionsUpdatedAt: fetchedAt }));
  on([actions.updatePullRefreshStatus], (_, { pullRefreshStatus }) => ({ pullRefreshStatus }));

  // ---- organisations
  on([actions.updateOrganisations], (_, { organisationList }) => ({ organisationList: organisationList ?? [] }));
  on(
    [actions.changeOrganisation, actions.pilotChangesOrganisation, actions.invalidOrganisation],
    ({ withdrawnOrganisationId: withdrawn }, { newOrgId, prevOrgId, fallbackOrganisationId }) => ({
      orgSelected: newOrgId,
      fallbackOrganisationId,
      withdrawnOrganisationId:
        newOrgId === 'INVALID' ? (typeof prevOrgId === 'number' ? prevOrgId : withdrawn) : undefined,
    }),
  );
  on([actions.clearUpOrganisationList], () => ({ organisationList: [], orgSelected: null }));
  on([setMissionPlanningOrgStatus], (state, status) => withOrgUpdatedAt(state, [status]));
  on([setMissionPlanningOrgStatuses], (state, { statuses }) => withOrgUpdatedAt(state, statuses));

  // ---- single missions
  on([actions.updateSingleMission], ({ missionList, additionalDataMissionList }, { mission }) => ({
    missionList: [...missionList.filter(({ id }) => id !== mission.id), mission],
    additionalDataMissionList: withEntry(additionalDataMissionList, mission.id),
  }));
  on([insertMission], ({ missionList, additionalDataMissionList }, { mission }) => ({
    missionList: replaceOrAppend(missionList, mission),
    additionalDataMissionList: withEntry(additionalDataMissionList, mission.id),
  }));
  on([actions.updateMissionByMissionId], ({ missionList }, { missionId, mission }) => ({
    missionList: [...missionList.filter(({ id }) => id !== missionId), mission],
  }));
  on([actions.markMissionAwaitingSync], ({ missionList }, { missionId }) => ({
    missionList: changeEntries(missionList, hasId(missionId), (mission) =>
      withFields(mission, { status: MissionStatus.AWAITING_SYNC }),
    ),
  }));
  on(missionDeletions, ({ missionList, additionalDataMissionList }, payload) => ({
    missionList: removeEntries(missionList, hasId(toDeletedId(payload))),
    additionalDataMissionList: removeEntries(additionalDataMissionList, hasId(toDeletedId(payload))),
  }));
  on([postSingleInFieldMaintenanceSuccess], ({ missionList }, { missionId, response }) => ({
    missionList: changeEntries(missionList, hasId(missionId), (mission) => ({
      ...mission,
      // A refresh may already have brought this log: `withLog` does not add it twice.
      maintenanceLogs: withLog(mission.maintenanceLogs, response),
    })),
  }));
  on([replaceMissionNotams], ({ missionList }, { missionId, notams }) => ({
    missionList: changeEntries(missionList, hasId(missionId), (mission) => withFields(mission, { notams })),
  }));

  // ---- missions planned offline
  on([updateOfflineMission], ({ missionList }, { offlineMission }) => ({
    missionList: replaceOrAppend(missionList, { ...offlineMission, id: offlineMission.unsavedMissionId }),
  }));
  on([updatePostedOfflineMissionCandidate], (state, { unsavedMissionId, postedOfflineMission: { id } }) => ({
    missionList: moveToId(state.missionList, unsavedMissionId, { id, unsavedMissionId }),
    additionalDataMissionList: moveToId(state.additionalDataMissionList, unsavedMissionId, { id }),
  }));

  // ---- the mission open in planning that the server no longer has
  on([setHasMissingMission], ({ missionList }, { mission }) => ({
    missionList: removeEntries(missionList, ({ id }) => id === mission?.id),
    temporaryMission: mission,
  }));
  on([preserveMissingMission], ({ missionList }, { mission }) => ({
    missionList: [...missionList, mission],
    temporaryMission: undefined,
  }));
  on([clearMissingMission], () => ({ temporaryMission: undefined }));

  // ---- what is fetched apart from the list
  on([actions.updateAdditionalDataMissionNotams], ({ additionalDataMissionList }, { missionId, notams }) => ({
    additionalDataMissionList: changeEntries(additionalDataMissionList, hasId(missionId), (entry) =>
      withFields(entry, { notams }),
    ),
  }));
  on([actions.updateAdditionalDataMissionBatterySets], ({ additionalDataMissionList }, { missionId, batterySets }) => ({
    additionalDataMissionList: changeEntries(
      withEntry(additionalDataMissionList, missionId),
      hasId(missionId),
      (entry) => withFields(entry, { batterySets }),
    ),
  }));
  on([actions.addAdditionalDataMissionException], ({ additionalDataMissionList }, { missionId, error, timestamp }) => ({
    additionalDataMissionList: changeEntries(additionalDataMissionList, hasId(missionId), (entry) => ({
      ...entry,
      exceptions: [...(entry.exceptions ?? []), { error, timestamp }],
    })),
  }));

  // ---- the home screen
  on([actions.changeStatusFilter], (_, { status }) => ({ statusFilter: status }));
  on([actions.updateShouldCloneMissions], (_, { shouldCloneMissions }) => ({ shouldCloneMissions }));
  on([actions.updateIsForInstantMission], (_, { value }) => ({ isForInstantMission: Boolean(value) }));
});

export const missionListReducer = (
  state: MissionListState = initialMissionListState,
  action: UnknownAction,
): MissionListState =>
  logoutUser.match(action) || userChanged.match(action) ? initialMissionListState : reduce(state, action);
