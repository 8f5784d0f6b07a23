import { fork, takeEvery } from 'typed-redux-saga';
import { changeOrganisation, updateOrganisations } from '@/features/missions/actions/list';
import { fetchMissionPlanningDetailsForOrg, syncCurrentOrg } from '@/features/planMission/actions/organisation';
import { worker } from '@/store/sagas/worker';
import { doSyncCurrentOrg } from './current/doSyncCurrentOrg';
import { doSyncOnOrgSwitch } from './current/doSyncOnOrgSwitch';
import { doFetchMissionPlanningDetailsForOrgAction } from './sweep/doFetchMissionPlanningDetailsForOrgAction';
import { triggerMissionPlanningFetch } from './sweep/triggerMissionPlanningFetch';
import { watchPlanningSweeps } from './sweep/watchPlanningSweeps';

export function* planningSyncWatchers() {
  yield* fork(watchPlanningSweeps);
  yield* takeEvery(updateOrganisations, worker({ triggerMissionPlanningFetch }));
  yield* takeEvery(syncCurrentOrg, worker({ doSyncCurrentOrg }));
  yield* takeEvery(fetchMissionPlanningDetailsForOrg, worker({ doFetchMissionPlanningDetailsForOrgAction }));
  yield* takeEvery(changeOrganisation, worker({ doSyncOnOrgSwitch }));
}
