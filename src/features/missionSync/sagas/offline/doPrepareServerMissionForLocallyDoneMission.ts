import { pick } from 'es-toolkit';
import { call, delay, put, race, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { updateMissionPlanningReadyToFly } from '@/api/missionPlanning';
import { CustomErrorName } from '@/core/constants/errorNames';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { updateSingleMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import { toNotamIds } from '@/features/notams/rules/toNotamIds';
import { sendMissionUpdate } from '@/features/notams/sagas/sendMissionUpdate';
import { isSelected, uniqueCrew } from '@/features/planMission/rules/draftEdits';
import type { DraftMissionUpdateCommand } from '@/features/planMission/types';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';

const toPlanningUpdate = (
  listCopy: DisplayableMission,
  { draftDetails }: MissionResult,
  { notams } = listCopy,
): DraftMissionUpdateCommand['updatingMissionCommand'] => ({
  ...pick(listCopy, [
    'craftIds',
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
    'locationId',
    'isDummy',
  ]),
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
  const mission = yield* callServer(() => updateMissionPlanningReadyToFly(missionId, headers));
  yield* put(updateSingleMission(mission));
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
