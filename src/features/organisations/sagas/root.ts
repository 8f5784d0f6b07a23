import { fork, takeEvery } from 'typed-redux-saga';
import { changeOrganisation, updateOrganisations } from '@/features/missions/actions/list';
import { fetchMissionPlanningDetailsForOrg, syncCurrentOrg } from '@/features/planMission/actions/organisation';
import { worker } from '@/store/sagas/worker';
import { doFetchMissionPlanningDetailsForOrgAction } from './doFetchMissionPlanningDetailsForOrgAction';
import { doSyncCurrentOrg } from './doSyncCurrentOrg';
import { doSyncOnOrgSwitch } from './doSyncOnOrgSwitch';
import { triggerMissionPlanningFetch } from './triggerMissionPlanningFetch';
import { watchPlanningSweeps } from './watchPlanningSweeps';

export function* planningSyncWatchers() {
  yield* fork(watchPlanningSweeps);
  yield* takeEvery(updateOrganisations, worker('triggerMissionPlanningFetch', triggerMissionPlanningFetch));
  yield* takeEvery(syncCurrentOrg, worker('doSyncCurrentOrg', doSyncCurrentOrg));
  yield* takeEvery(
    fetchMissionPlanningDetailsForOrg,
    worker('doFetchMissionPlanningDetailsForOrgAction', doFetchMissionPlanningDetailsForOrgAction),
  );
  yield* takeEvery(changeOrganisation, worker('doSyncOnOrgSwitch', doSyncOnOrgSwitch));
}
