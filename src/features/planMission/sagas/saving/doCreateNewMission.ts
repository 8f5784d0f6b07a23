import { call, put } from 'typed-redux-saga';
import { type createNewMission, setFromCreateNewMission } from '../../actions/saving';
import { sendOpenPlan } from './sendOpenPlan';

export function* doCreateNewMission({ payload }: ReturnType<typeof createNewMission>) {
  const { startMission, missionWorkflowVersionId: workflowVersionId, isIncomplete } = payload;
  yield* put(setFromCreateNewMission(true));
  try {
    yield* call(sendOpenPlan, { startMission, workflowVersionId, isIncomplete });
  } finally {
    yield* put(setFromCreateNewMission(false));
  }
}
