import type { UnknownAction } from '@reduxjs/toolkit';
import { omit } from 'es-toolkit';
import { isSame } from '@/core/isSame';
import { logoutUser, userChanged } from '@/features/login/actions';
import { changeEntries, sliceReducer, withFields } from '@/features/missions/reducer/slice';
import * as actions from './actions';
import {
  initialOrgDetailsState,
  type OrgDetailsState,
  OrgDetailsStatus,
  type OrgMissionPlanningDetails,
} from './types';

/** Adds the organisation if it is missing. Any data may come first, as the user may not be allowed to see the rest. */
const update = (
  { orgMissionPlanningDetailsList: list }: OrgDetailsState,
  organisationId: number,
  fields: Partial<OrgMissionPlanningDetails>,
): Partial<OrgDetailsState> => {
  const isMeant = (entry: OrgMissionPlanningDetails) => entry.organisationId === organisationId;
  if (list.some(isMeant))
    return { orgMissionPlanningDetailsList: changeEntries(list, isMeant, (entry) => withFields(entry, fields)) };
  const added: OrgMissionPlanningDetails = {
    organisationId,
    organisationBatterySets: [],
    status: OrgDetailsStatus.NOT_STARTED,
    notices: [],
    ...fields,
  };
  return { orgMissionPlanningDetailsList: [...list, added] };
};

const reduce = sliceReducer<OrgDetailsState>((on) => {
  on([actions.updateOrgBatterySets], (state, { organisationId, batterySets }) => {
    const held = state.orgMissionPlanningDetailsList.find((entry) => entry.organisationId === organisationId);
    const old = held?.organisationBatterySets;
    return update(state, organisationId, {
      organisationBatterySets: old && isSame(old, batterySets) ? old : batterySets,
      status: OrgDetailsStatus.SYNCED,
      lastDownloadTime: new Date().toISOString(),
    });
  });
  on([actions.updateWorkgroups], (state, { organisationId, workgroups }) =>
    update(state, organisationId, { workgroups }),
  );
  on([actions.updateProjectList], (state, { organisationId, projectList }) =>
    update(state, organisationId, { projectList }),
  );
  on([actions.updateObjectiveTypeList], (state, { organisationId, objectiveTypeList }) =>
    update(state, organisationId, { objectiveTypeList }),
  );
  on([actions.updateOrgNotices], (state, { organisationId, notices }) => update(state, organisationId, { notices }));
  on([actions.resetAllNotices], ({ orgMissionPlanningDetailsList: list }) => ({
    orgMissionPlanningDetailsList: changeEntries(
      list,
      ({ notices }) => notices.some((notice) => 'acknowledged' in notice || 'acknowledgementTime' in notice),
      (entry) => ({
        ...entry,
        notices: entry.notices.map((notice) => omit(notice, ['acknowledged', 'acknowledgementTime'])),
      }),
    ),
  }));
});

export const orgDetailsReducer = (
  state: OrgDetailsState = initialOrgDetailsState,
  action: UnknownAction,
): OrgDetailsState =>
  logoutUser.match(action) || userChanged.match(action) ? initialOrgDetailsState : reduce(state, action);
