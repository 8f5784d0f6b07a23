import { call, put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { startMissionResultsIsCloningMission, stopMissionResultsIsCloningMission } from '@/features/asyncState/actions';
import { getAuthUser } from '@/features/login/selectors';
import { clearClonedMissions } from '@/features/missions/actions/copies';
import { getMissionById, getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import { getClonedMissions } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { saveDraftToMissionResultWithoutSync } from '../../actions/saving';
import { toClonedPlan } from '../../rules/clonedPlan';
import { updateCrewAuth } from '../../rules/draftEdits';
import { findRpicRole } from '../../rules/form/validation';
import { getPlanningDetailsOfPlan } from '../../selectors';
import type { MissionCrewEntry, NewMissionDetails } from '../../types';

/** The crew of a clone. The user replaces the source's pilot in command, so that there is only one. */
export const getCrewOfClone = (state: RootState, plan: NewMissionDetails): MissionCrewEntry[] => {
  const role = findRpicRole(getPlanningDetailsOfPlan(state, plan)?.missionRoles ?? []);
  const personId = getAuthUser(state)?.id;
  if (!role || !personId) return plan.missionCrew;
  const others = plan.missionCrew.filter((entry) => entry.personId === personId || entry.missionRoleId !== role.id);
  const commands = others.some((entry) => entry.missionRoleId === role.id);
  return commands ? others : updateCrewAuth(others, { personId, missionRoleId: role.id });
};

/** Stores the clone as a draft; `doSaveDraftToMissionResultWithoutSync` opens it. */
export function* doCloneMission() {
  yield* put(startMissionResultsIsCloningMission());
  try {
    const clone = (yield* select(getClonedMissions)).find(({ isCloningMission }) => isCloningMission);
    if (!clone) throw new AerowyndError('No mission is being cloned');
    const listed = yield* select(getMissionById, clone.clonedFromMissionId);
    const units = yield* select(getSelectedOrgUnitsPreferences);
    const { newMissionDetails, newMissionLocation } = toClonedPlan(clone, listed, units?.heightUnit);
    const missionCrew = yield* select(getCrewOfClone, newMissionDetails);
    yield* put(
      saveDraftToMissionResultWithoutSync(
        { ...newMissionDetails, missionCrew },
        newMissionLocation,
        clone.jurisdiction,
        clone.ruleset,
      ),
    );
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doCloneMission');
    yield* put(clearClonedMissions());
  } finally {
    yield* put(stopMissionResultsIsCloningMission());
  }
}
