import { call, put, select } from 'typed-redux-saga';
import { updateFlyingMission } from '@/api/missions';
import { logException } from '@/core/logging';
import {
  finishFlyingInstantMissionNotification,
  flyInstantMissionNotification,
  resetInstantMission,
  updateSetupInstantMission,
} from '@/features/instantMission/actions';
import { getAuthUser } from '@/features/login/selectors';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { removeSyncedOfflineMission } from '@/features/offlineMode/actions';
import { withWorkingCopy } from '../../rules/instantCopies';
import { toFlyingCommand } from '../../rules/uploadCommands';
import type { PostingCopy } from '../../types';
import { doMergeMission } from '../merge/doMergeMission';
import { updateMissionResultOfflineCandidateDetails } from '../offline/updateMissionResultOfflineCandidateDetails';
import { uploadMission } from './uploadMission';

function* followRunningInstantMission(missionId: number, status: MissionStatus) {
  const running = yield* select(getInstantMissionResult);
  if (running?.id !== missionId) return;
  const result = yield* select(getMissionResultById, missionId);
  if (result)
    yield* put(
      updateSetupInstantMission({
        ...withWorkingCopy(running, result),
        // If the crew has taken another step since the request, its status is further on than the reply's.
        status: result.dirty ? result.status : status,
      }),
    );
  if (status === MissionStatus.FLYING) yield* put(flyInstantMissionNotification(missionId));
  if (status === MissionStatus.DONE_FLYING) yield* put(finishFlyingInstantMissionNotification(missionId));
  if (status === MissionStatus.CANCELLED || status === MissionStatus.COMPLETED) yield* put(resetInstantMission());
}

/** Sends a mission's progress. Returns whether the server has accepted it. */
export function* doUpdateMission(
  missionId: number,
  copy: PostingCopy,
  isOfflineMission: boolean,
  sent?: MissionResult,
) {
  const user = yield* select(getAuthUser);
  const command = toFlyingCommand(copy, yield* select(getMissionById, missionId), user?.id);
  return yield* uploadMission({
    missionId,
    sent,
    send: (headers) => updateFlyingMission(missionId, command, headers),
    late: 'Update mission timeout',
    report: (failure) => logException(failure, 'SAGA:doUpdateMission'),
    *finish(mission: DisplayableMission) {
      yield* call(updateMissionResultOfflineCandidateDetails, undefined, missionId);
      // Merge the record in the list, not the reply: a sync may have fetched a later copy in the meantime.
      yield* call(doMergeMission, yield* select(getMissionById, missionId));
      const { status, organisationId } = mission;
      if (isOfflineMission && status === MissionStatus.CANCELLED && organisationId)
        yield* put(removeSyncedOfflineMission(missionId, organisationId));
      yield* call(followRunningInstantMission, missionId, status);
    },
  });
}
