import { takeEvery } from 'typed-redux-saga';
import { navigate } from '@/navigation/service/navigation';
import { worker } from '@/store/sagas/worker';
import { addInFieldMaintenance, initInFieldMaintenanceActivity, storeInFieldMaintenance } from '../actions';
import { doPostSingleInFieldMaintenance } from './doPostSingleInFieldMaintenance';
import { doStoreInFieldMaintenance } from './doStoreInFieldMaintenance';

const doNavToInFieldMaintenanceActivityView = () => navigate('inFieldMaintenance');

export function* maintenanceRoot() {
  yield* takeEvery(initInFieldMaintenanceActivity, doNavToInFieldMaintenanceActivityView);
  yield* takeEvery(storeInFieldMaintenance, worker({ doStoreInFieldMaintenance }));
  yield* takeEvery(addInFieldMaintenance, ({ payload }) =>
    doPostSingleInFieldMaintenance(payload.currentInFieldMaintenance.requestTime, { isNew: true }),
  );
}
