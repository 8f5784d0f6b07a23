import { call, delay, put, select, spawn } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { postNewInstantMission } from '@/api/missionPlanning';
import { AerowyndError } from '@/core/errors';
import { generateUnsavedId } from '@/core/ids';
import { logException } from '@/core/logging';
import { formatOrgDateTime } from '@/core/orgDates';
import {
  startInstantMissionLoading,
  stopInstantMissionLoading,
  stopMissionResultsLoading,
} from '@/features/asyncState/actions';
import { getServerDocumentationLoading } from '@/features/asyncState/selectors';
import { getDeviceUniqueId, getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { getAuthUser } from '@/features/login/selectors';
import { getRawMapStyle } from '@/features/map/actions';
import { uploadMissionPlanningAttachments } from '@/features/missionSync/sagas/drafts/uploadMissionPlanningAttachments';
import { moveToServerId } from '@/features/missionSync/sagas/offline/moveToServerId';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { insertMission } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import * as list from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import { getNoticeListForMissionPlanningByMissionId } from '@/features/notices/selectors';
import { wipeMissionNotifications } from '@/features/notifications/sagas/wipeMissionNotifications';
import { clearUpCurrentPlanningDetails, renewMissionPlanningDate } from '@/features/planMission/actions/draft';
import { createNewMissionSuccess, setFromCreateNewMission } from '@/features/planMission/actions/saving';
import { getCurrentPlanningDetails, getNewMissionDetails } from '@/features/planMission/selectors';
import type { RootState } from '@/store/rootState';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import {
  resetInstantMission,
  startInstantMissionNotification,
  updateInstantMissionDetailsError,
  updateInstantMissionName,
  updateSetupInstantMission,
} from '../../actions';
import { toCreateCommand, toFallbackName, toOfflineInstantMission, toStartFailureMessage } from '../../rules/creation';
import { isOfACheck } from '../../rules/instantCheck';
import { PRE_MISSION } from '../../rules/steps';
import * as selectors from '../../selectors';
import type { DraftInstantMissionCreateCommand } from '../../types';
import {
  askForGpsFix,
  canWorkOffline,
  NOT_READY_FOR_OFFLINE,
  revalidateNetworkConnectivity,
} from '../offlineConditions';

/** Milliseconds to wait for the forms, so that they are there when the screen shows the first step. */
const DOCUMENTATION_WAIT = 400;

const getName = (state: RootState, startTime: string) =>
  selectors.getInstantMissionName(state) ||
  selectors.getInstantMissionAutomaticName(state) ||
  toFallbackName(
    formatOrgDateTime(startTime, list.getSelectedOrgDateFormats(state), list.getSelectedOrgTimeZone(state)),
  );

const getNotices = (state: RootState) =>
  getNoticeListForMissionPlanningByMissionId(state, getNewMissionDetails(state).unsavedMissionId).notices;

/**
 * The id for the new mission: the open plan's, under which notices were acknowledged, or a new one if a saved draft or
 * an earlier mission already uses that.
 */
const getFreeId = (state: RootState) => {
  const id = getNewMissionDetails(state).unsavedMissionId;
  return id && getPresentId(state, id) === id && !getMissionResultById(state, id)?.draftDetails
    ? id
    : generateUnsavedId();
};

/**
 * Makes the new mission the running one. Clears the plan only now: after a failed start, its acknowledgements are
 * still needed.
 */
function* run(missionId: MissionId) {
  // The user may have selected another organisation while the server was creating the mission.
  const organisationId = yield* select(list.getSelectedOrg);
  if (typeof organisationId === 'number') yield* put(clearUpCurrentPlanningDetails(organisationId));
  yield* put(renewMissionPlanningDate());
  const result = yield* select(getMissionResultById, missionId);
  if (result) yield* put(updateSetupInstantMission({ ...result, ...PRE_MISSION }));
  yield* put(updateInstantMissionDetailsError(null));
  yield* call(writeState);
  yield* call(wipeMissionNotifications, missionId);
}

function* createOnServer(command: DraftInstantMissionCreateCommand, unsavedId: string) {
  const headers = yield* call(getRequestHeaders);
  yield* call(writeState);
  const mission = yield* callServer(() => postNewInstantMission(command, true, headers));
  if (yield* call(moveToServerId, unsavedId, mission))
    yield* put(insertMission(mission, (yield* select(getDeviceUniqueId)) ?? ''));
  yield* put(stopMissionResultsLoading());
  yield* put(fetchServerDocumentation(mission.id));
  yield* call(run, mission.id);
  if (mission.status === MissionStatus.DRAFT) yield* put(createNewMissionSuccess(mission, true, true));
  else {
    yield* put(createNewMissionSuccess(mission, false));
    yield* spawn(withLogoutRace(uploadMissionPlanningAttachments), Number(mission.id));
  }
  yield* put(startInstantMissionNotification(mission.id));
}

function* createOnDevice(command: DraftInstantMissionCreateCommand, id: string) {
  const user = yield* select(getAuthUser);
  if (!user) throw new AerowyndError('Nobody is signed in');
  const mission = toOfflineInstantMission(command, {
    id,
    user,
    crew: (yield* select(getNewMissionDetails)).missionCrew,
    details: yield* select(getCurrentPlanningDetails),
    workflow: yield* select(selectors.getInstantMissionWorkflow),
    notices: yield* select(getNotices),
  });
  yield* put(insertMission(mission, (yield* select(getDeviceUniqueId)) ?? ''));
  yield* put(updateMissionDirty(id, true));
  yield* call(run, id);
}

function* start() {
  // Read before the first wait, so that the mission uses the check that the crew has seen and not a later one.
  const parameters = yield* select(selectors.getInstantMissionAirspaceCheckParameters);
  const isOnline = yield* call(revalidateNetworkConnectivity);
  if (yield* select(getInstantMissionResult)) return;
  const organisationId = yield* select(list.getSelectedOrg);
  if (typeof organisationId !== 'number') {
    yield* put(updateInstantMissionDetailsError('Organisation not yet loaded. Please wait and try again.'));
    return;
  }
  if (!isOfACheck(parameters)) return yield* call(askForGpsFix);
  const hasWorkflow = typeof (yield* select(selectors.getInstantMissionWorkflowId)) === 'number';
  if (!isOnline && !(hasWorkflow && (yield* call(canWorkOffline)))) {
    yield* put(updateInstantMissionDetailsError(NOT_READY_FOR_OFFLINE));
    return;
  }
  if (yield* select(getNetworkConnected)) yield* put(getRawMapStyle(organisationId));
  const name = yield* select(getName, parameters.startTime);
  const command = toCreateCommand(organisationId, name, parameters, yield* select(getNotices));
  yield* call(isOnline ? createOnServer : createOnDevice, command, yield* select(getFreeId));
  if (yield* select(getServerDocumentationLoading)) yield* delay(DOCUMENTATION_WAIT);
}

/**
 * Creates a mission at the place of the last airspace check. Without a connection it is created only on the device.
 */
export function* doStartInstantMission() {
  yield* put(startInstantMissionLoading());
  yield* put(selectMission(null)); // a mission that is still being opened would cover the screen
  try {
    yield* call(start);
  } catch (failure) {
    const typedName = yield* select(selectors.getInstantMissionName);
    yield* put(resetInstantMission());
    if (typedName) yield* put(updateInstantMissionName(typedName));
    yield* call(logException, failure, 'SAGA:doStartInstantMission');
    yield* put(updateInstantMissionDetailsError(toStartFailureMessage(failure)));
    yield* call(handleErrorCode, failure);
  } finally {
    yield* put(setFromCreateNewMission(false));
    yield* put(stopInstantMissionLoading());
  }
}
