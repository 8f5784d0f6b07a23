import { call, delay, put, select } from 'typed-redux-saga';
import { completeMission } from '@/api/missions';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { initiateFetchNoticeInstantMission } from '@/features/instantMission/actions';
import { initCompleteAndWipeInstantMission } from '@/features/instantMission/sagas/initCompleteAndWipeInstantMission';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { wipeMissionNotifications } from '@/features/notifications/sagas/wipeMissionNotifications';
import { removeSyncedOfflineMission } from '@/features/offlineMode/actions';
import { toCompletionCommand } from '../../rules/uploadCommands';
import type { PostingCopy } from '../../types';
import { updateMissionResultOfflineCandidateDetails } from '../offline/updateMissionResultOfflineCandidateDetails';
import { uploadMission } from './uploadMission';

/** Sends a completed mission. Tells whether the server has taken it. */
export function* doCompleteMission(
  missionId: number,
  copy: PostingCopy,
  isOfflineMission: boolean,
  sent?: MissionResult,
) {
  const command = toCompletionCommand(copy);
  return yield* uploadMission({
    missionId,
    sent,
    send: (headers) => completeMission(missionId, command, headers),
    late: 'Complete mission timeout',
    report: (failure) => logMessage(failure, Severity.Warning),
    *finish({ organisationId }: DisplayableMission) {
      if (isOfflineMission && organisationId) yield* put(removeSyncedOfflineMission(missionId, organisationId));
      yield* call(updateMissionResultOfflineCandidateDetails, undefined, missionId);
      if (yield* select(selectedOrgHasFeature(FeatureFlag.LOTAMS))) yield* put(initiateFetchNoticeInstantMission());
      yield* call(wipeMissionNotifications, missionId);
      yield* delay(250);
      // An instant mission that others have completed may still be open here, while the crew corrects its duration. It
      // is then closed by the crew itself.
      const running = yield* select(getInstantMissionResult);
      if (running?.id === missionId && running.status === MissionStatus.COMPLETED)
        yield* call(initCompleteAndWipeInstantMission, missionId);
    },
  });
}
