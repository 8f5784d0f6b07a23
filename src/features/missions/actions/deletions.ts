import { isAnyOf } from '@reduxjs/toolkit';
import { deleteDraftByMissionId, deleteDraftByUnsavedMissionId } from '@/features/planMission/actions/saving';
import type { MissionId } from '../types';
import { deleteMissionByMissionId } from './list';

/** The actions that delete a mission. Each slice that holds something for the mission answers them. */
export const missionDeletions = [deleteDraftByUnsavedMissionId, deleteDraftByMissionId, deleteMissionByMissionId];
export const isMissionDeletion = isAnyOf(...missionDeletions);

/** The id of the deleted mission. A text id does not match a mission that has got its number in the meantime. */
export const toDeletedId = (payload: ReturnType<(typeof missionDeletions)[number]>['payload']): MissionId =>
  'missionId' in payload ? payload.missionId : payload.unsavedMissionId;
