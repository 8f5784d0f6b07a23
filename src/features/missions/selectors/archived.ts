import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { AttachmentDetailsStatus } from '@/features/attachments/types';
import { getFlightLogList } from '@/features/flightLogs/selectors';
import { getPendingInFieldMaintenanceActivities } from '@/features/maintenance/selectors';
import { getAttachmentsState, type RootState } from '@/store/rootState';
import { listOvertakenAnswers } from '../rules/merge/overtakenAnswers';
import { isUnsent } from '../rules/merge/unsent';
import { isFinalisedOrDeleted } from '../rules/status';
import type { MissionResult } from '../types';
import { getMissionResultList } from './results';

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

/** The finalised or deleted missions that have nothing left to send, to back up or to decide. */
export const getArchivedMissionResults = (state: RootState) =>
  getMissionResultList(state).filter(
    (result) =>
      isFinalisedOrDeleted(result.status) &&
      !isUnsent(result) &&
      listOvertakenAnswers(result).length === 0 &&
      !hasWaitingBelongings(state, result),
  );
