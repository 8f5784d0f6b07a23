import { call, delay, put, race, select } from 'typed-redux-saga';
import { acknowledgeMissionPlanningNotice, updateMissionPlanningReadyToFly } from '@/api/missionPlanning';
import { PATIENCE } from '@/core/constants/requests';
import { logException } from '@/core/logging';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getIsDocumentationKnown, getPlanningProgress } from '@/features/documentation/selectors';
import { getAuthUser } from '@/features/login/selectors';
import {
  doSaveDraftToServer,
  requestEnd,
  type ServerMission,
  storeServerCopy,
} from '@/features/missionSync/sagas/drafts/doSaveDraftToServer';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getLocalNoticeAcknowledgementList } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import { isLotamAcknowledgedOnServer } from '@/features/notices/rules/isLotamAcknowledgedOnServer';
import { getOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { alerts } from '@/platform/alerts';
import { callPlatform } from '@/store/sagas/callPlatform';
import { toAcknowledgementCommands } from '../../rules/commands';
import { getStoredPlan } from '../opening/openPlans';
import { doSubmitDraftApprovals } from './submitApprovals';

/** Sends the user's acknowledgements of notices. One that fails is sent later, with the mission's progress. */
export function* doSendNoticeAcknowledgements({ id, missionNoticeList }: ServerMission) {
  const userId = (yield* select(getAuthUser))?.id;
  for (const command of toAcknowledgementCommands(yield* select(getLocalNoticeAcknowledgementList, id), userId)) {
    if (isLotamAcknowledgedOnServer(missionNoticeList, command.noticeId, userId)) continue;
    try {
      yield* callPlatform((headers) => acknowledgeMissionPlanningNotice(id, command, headers));
    } catch (failure) {
      yield* call(
        logException,
        failure,
        `SAGA:doSendNoticeAcknowledgements - notice ${command.noticeId} on mission ${id}`,
      );
    }
  }
}

function* fetchPlanningForms(id: number, startsMission: boolean) {
  if (yield* select(getIsDocumentationKnown, id)) return;
  if (startsMission) yield* race([call(startFetchServerDocumentation, id, true), delay(PATIENCE)]);
  else yield* call(startFetchServerDocumentation, id);
}

/**
 * Whether the planning forms of the saved draft are filled in. A default workflow or another RPA may have brought new
 * forms: they are fetched now, and the user is told. Approvals are not submitted before the forms are known.
 */
function* arePlanningFormsDone(id: number, startsMission: boolean) {
  yield* call(fetchPlanningForms, id, startsMission);
  const planning = yield* select(getPlanningProgress, id);
  if (planning?.progress === planning?.total) return true;
  alerts.show(
    'We need a few more details',
    'The mission has been saved as a draft. Please fill in its required documentation.',
  );
  return false;
}

/** Saves the draft and makes it ready to fly, in its turn. Returns whether it is ready. */
export function* onlineMissionPlanningReady(draftId: MissionId) {
  const { mission, answersFailure } = yield* call(doSaveDraftToServer, draftId, { startsMission: true });
  if (mission.status !== MissionStatus.DRAFT) return true;
  if (!(yield* call(arePlanningFormsDone, mission.id, true))) return false;
  yield* call(doSendNoticeAcknowledgements, mission);
  yield* requestEnd(mission.id, 'start', function* () {
    yield* call(
      storeServerCopy,
      yield* callPlatform((headers) => updateMissionPlanningReadyToFly(mission.id, headers)),
    );
  });
  if (answersFailure) yield* put(updateMissionDirty(mission.id, true));
  yield* call(writeState);
  return true;
}

/** Saves the draft and submits its approvals, in its turn. Returns whether all have been submitted. */
export function* startApprovalWithInternet(draftId: MissionId, isIncomplete: boolean) {
  const { organisationId } = (yield* select(getStoredPlan, draftId)).newMissionDetails;
  // With offline planning, the choice of a workflow was not sent to the server, so the approvals have to be renewed.
  const renewsApprovals = isServerId(draftId) && (yield* select(getOrgOfflineMissionPlanningReady, organisationId));
  const { mission } = yield* call(doSaveDraftToServer, draftId, { submits: true, renewsApprovals });
  yield* call(doSendNoticeAcknowledgements, mission);
  if (isIncomplete || !(yield* call(arePlanningFormsDone, mission.id, false))) return false;
  return yield* call(doSubmitDraftApprovals, mission.id, mission.approvals);
}
