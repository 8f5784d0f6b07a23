import { isAnyOf } from '@reduxjs/toolkit';
import { deleteDraftByMissionId, deleteDraftByUnsavedMissionId } from '@/features/planMission/actions/saving';
import type { MissionId } from '../types';
import { deleteMissionByMissionId } from './list';

/** With each of these every slice drops what it holds under the mission's id. */
export const missionDeletions = [deleteDraftByUnsavedMissionId, deleteDraftByMissionId, deleteMissionByMissionId];
export const isMissionDeletion = isAnyOf(...missionDeletions);

/** An unsaved id names no mission that has got the server's id since. */
export const toDeletedId = (payload: ReturnType<(typeof missionDeletions)[number]>['payload']): MissionId =>
  'missionId' in payload ? payload.missionId : payload.unsavedMissionId;
