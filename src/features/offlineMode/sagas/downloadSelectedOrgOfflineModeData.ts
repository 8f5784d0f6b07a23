import { compact } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { fetchMissionPlanningWorkflowDocumentation } from '@/api/missionPlanning';
import { AerowyndError, NoOfflineWorkflowsError } from '@/core/errors';
import { logException, logKnownIssue } from '@/core/logging';
import { prepareLocalDocumentation } from '@/features/documentation/rules/unsentAnswers';
import { updateLastSyncDateTime } from '@/features/missions/actions/sync';
import { getMissionPlanningDetails } from '@/features/planMission/selectors';
import type { MissionWorkflow } from '@/features/planMission/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import {
  type prepareSelectedOrgOfflineModeData,
  updateOfflineModeStatus,
  updateWorkflowDocumentations,
} from '../actions';
import { getOrgOfflineMissionPlanningReady } from '../selectors';
import { OfflineModeStatus, type WorkflowRequiredDocumentation } from '../types';

const CONTEXT = 'SAGA:downloadSelectedOrgOfflineModeData';

/** Skips records that cannot be read, so that only their own workflows are missing. */
const prepareAll = (records: WorkflowRequiredDocumentation[]) =>
  records.flatMap((record) => {
    try {
      return record.workflowId ? [prepareLocalDocumentation(record, true) as WorkflowRequiredDocumentation] : [];
    } catch (failure) {
      logException(failure, CONTEXT);
      return [];
    }
  });

function* download(orgId: number, workflows: MissionWorkflow[]) {
  const workflowIds = compact(workflows.map((workflow) => workflow?.workflowId));
  if (workflowIds.length === 0) throw new NoOfflineWorkflowsError('No valid workflow id');
  const records = yield* callPlatform((headers) => fetchMissionPlanningWorkflowDocumentation(workflowIds, headers), {
    late: 'Fetch workflow required documentation timeout',
  });
  const prepared = prepareAll(records || []);
  if (prepared.length === 0) throw new AerowyndError('The server sent no workflow documentation');
  yield* put(updateWorkflowDocumentations(orgId, prepared));
  yield* put(updateOfflineModeStatus(orgId, OfflineModeStatus.SYNCED, new Date().toISOString()));
}

/** Downloads the documentation of an organisation's workflows. If that fails, the last download is kept. */
export function* downloadSelectedOrgOfflineModeData({
  payload: { offlineOrgId: orgId },
}: ReturnType<typeof prepareSelectedOrgOfflineModeData>) {
  const details = (yield* select(getMissionPlanningDetails)).find(({ organisationId }) => organisationId === orgId);
  if (!details) return;
  yield* put(updateOfflineModeStatus(orgId, OfflineModeStatus.SYNCING));
  try {
    yield* call(download, orgId, details.missionWorkflows);
  } catch (failure) {
    if (failure instanceof NoOfflineWorkflowsError) yield* call(logKnownIssue, failure, CONTEXT, { orgId });
    else yield* call(logException, failure, CONTEXT);
    const isReady = yield* select(getOrgOfflineMissionPlanningReady, orgId);
    yield* put(updateOfflineModeStatus(orgId, isReady ? OfflineModeStatus.LAST_SYNCED : OfflineModeStatus.FAILED));
    if (!isReady) return;
  }
  yield* put(updateLastSyncDateTime(new Date().toISOString()));
}
