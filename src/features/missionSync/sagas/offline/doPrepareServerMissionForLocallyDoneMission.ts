import { compact, isEqual, pick } from 'es-toolkit';
import { call, delay, put, race, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { updateMissionPlanningLocation, updateMissionPlanningReadyToFly } from '@/api/missionPlanning';
import { CustomErrorName } from '@/core/constants/errorNames';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { updateSingleMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import { toNotamIds } from '@/features/notams/rules/toNotamIds';
import { sendMissionUpdate } from '@/features/notams/sagas/sendMissionUpdate';
import { isSelected, uniqueCrew } from '@/features/planMission/rules/draftEdits';
import type { DraftMissionUpdateCommand } from '@/features/planMission/types';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';

const COMMON_FIELDS = [
  'missionDate',
  'missionWorkflowVersionId',
  'name',
  'timeZone',
  'crewNotes',
  'timeOfDay',
  'visualLineOfSight',
  'maximumHeight',
  'emergencyContacts',
  'radioFrequencies',
  'isDummy',
] as const;

/** A plan that the crew has edited on the device is the one that it flew. */
const toPlanningUpdate = (
  listCopy: DisplayableMission,
  { draftDetails }: MissionResult,
  { notams } = listCopy,
): DraftMissionUpdateCommand['updatingMissionCommand'] => ({
  ...(draftDetails?.dirty
    ? {
        ...pick(draftDetails, [...COMMON_FIELDS, 'projectId', 'missionObjectiveTypeId']),
        craftIds: compact(draftDetails.craftIds),
      }
    : pick(listCopy, [...COMMON_FIELDS, 'craftIds'])),
  locationId: listCopy.locationId,
  missionCrew: draftDetails?.missionCrew
    .filter(({ personId, missionRoleId }) => isSelected(personId) && isSelected(missionRoleId))
    .reduce(uniqueCrew, []),
  missionEstimatedTime: draftDetails?.missionEstimatedTime,
  missionObjective: draftDetails?.missionObjective,
  missionTypeId: draftDetails?.missionTypeId,
  equipmentIds: draftDetails?.equipmentIds,
  workgroupId: draftDetails?.workgroupId,
  notams: toNotamIds(notams),
  aerodromesOfInterest: [],
  missionContacts: [],
  missionRadioFrequencies: [],
});

/** Left marked, the plan would overwrite the office's, should that ever make the mission a draft again. */
function* clearPlanMarks(sent: MissionResult) {
  const result = yield* select(getMissionResultById, sent.id);
  if (!result) return;
  const settle = <P extends { dirty: boolean }>(now?: P, before?: P) =>
    now?.dirty && isEqual(now, before) ? { ...now, dirty: false } : now;
  yield* put(
    updateMissionResult({
      ...result,
      draftDetails: settle(result.draftDetails, sent.draftDetails),
      draftLocation: settle(result.draftLocation, sent.draftLocation),
    }),
  );
}

function* makeReady(missionId: number, listCopy: DisplayableMission, result: MissionResult) {
  const headers = yield* call(getRequestHeaders);
  const command = toPlanningUpdate(listCopy, result, yield* select(getMissionById, missionId));
  const { isUpdated } = yield* race({
    isUpdated: call(function* () {
      yield* call(sendMissionUpdate, missionId, command, headers);
      return true;
    }),
    isLate: delay(API_REQUEST_TIMEOUT),
  });
  if (!isUpdated) throw new AerowyndError(CustomErrorName.TIMEOUT);
  if (result.draftLocation?.dirty) {
    const location = pick(result.draftLocation, ['features', 'name', 'derivedFromId']);
    yield* callServer(() => updateMissionPlanningLocation(missionId, location, headers));
  }
  const mission = yield* callServer(() => updateMissionPlanningReadyToFly(missionId, headers));
  yield* put(updateSingleMission(mission));
  yield* call(clearPlanMarks, result);
}

/** The crew has flown a mission offline that the server still takes for a draft. Never fails. */
export function* doPrepareServerMissionForLocallyDoneMission(listCopy: DisplayableMission, result: MissionResult) {
  const { id } = result;
  if (!isServerId(id)) return;
  try {
    yield* call(makeReady, id, listCopy, result);
  } catch (failure) {
    yield* call(logException, failure, `SAGA:doPrepareServerMissionForLocallyDoneMission::MissionID=${id}`);
    yield* call(handleErrorCode, failure);
  }
}
