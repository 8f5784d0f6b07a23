import { uniq } from 'es-toolkit';
import { isSentFromHere, isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { missionIdOf } from '@/features/attachments/rules/owners';
import { AttachmentDetailsStatus } from '@/features/attachments/types';
import { getFlightLogList } from '@/features/flightLogs/selectors';
import { getPendingInFieldMaintenanceActivities } from '@/features/maintenance/selectors';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { getAttachmentsState, type RootState } from '@/store/rootState';
import { isServerId } from '../rules/ids';
import { listOvertakenAnswers } from '../rules/merge/overtakenAnswers';
import { isUnsent } from '../rules/merge/unsent';
import { toPlanId } from '../rules/moves';
import { isFinalisedOrDeleted } from '../rules/status';
import type { MissionId, MissionResult } from '../types';
import { getMissionList } from './list';
import { getInstantMissionResult, getMissionResultList } from './results';
import { getCurrentMissionId } from './selection';

/** Whether photos, logs or maintenance records are still to be sent, which needs the ids in the working copy. */
const hasWaitingBelongings = (state: RootState, { id, unsavedMissionId, sorties }: MissionResult) => {
  const isMission = (owner: unknown) => Boolean(owner) && (owner === id || owner === unsavedMissionId);
  const isFlight = (owner: unknown) =>
    Boolean(owner) && sorties.some((sortie) => owner === sortie.id || owner === sortie.unsavedId);
  const { attachmentList, attachmentDetailsList } = getAttachmentsState(state);
  return (
    attachmentList
      .filter(isUnsentFile)
      .some(
        ({ entityType, entityId, entityUnsavedId, missionId }) =>
          isMission(missionId) || [entityId, entityUnsavedId].some(entityType === 'Sortie' ? isFlight : isMission),
      ) ||
    attachmentDetailsList.some(
      ({ missionId, status }) => status !== AttachmentDetailsStatus.SYNCED && isMission(missionId),
    ) ||
    [...getFlightLogList(state).filter(isUnsentFile), ...getPendingInFieldMaintenanceActivities(state)].some(
      ({ missionId }) => isMission(missionId),
    )
  );
};

/**
 * The missions that are no longer on the device, although photos and files that it has sent for them still are. The
 * office has removed such a mission, or the user has lost the access to it.
 */
export const getGoneMissionsWithFiles = (state: RootState) => {
  const present = new Set<MissionId | null | undefined>([
    ...getMissionList(state).map(({ id }) => id),
    ...getMissionResultList(state).map(({ id }) => id),
    getInstantMissionResult(state)?.id,
    // Their screens may be open, and an open plan can become a new draft, which takes the files along.
    getCurrentMissionId(state),
    toPlanId(getNewMissionDetails(state)),
  ]);
  const owners = getAttachmentsState(state).attachmentList.filter(isSentFromHere).map(missionIdOf);
  return uniq(owners)
    .filter(isServerId)
    .filter((id) => !present.has(id));
};

/** The finalised or deleted missions that have nothing left to send, to back up or to decide. */
export const getArchivedMissionResults = (state: RootState) =>
  getMissionResultList(state).filter(
    (result) =>
      isFinalisedOrDeleted(result.status) &&
      !isUnsent(result) &&
      listOvertakenAnswers(result).length === 0 &&
      !hasWaitingBelongings(state, result),
  );
