import { createSelector } from '@reduxjs/toolkit';
import { SUPPORTED_MISSION_FEATURE_LEVEL } from '@/core/constants/missions';
import { computeRequiredMissionDocumentation } from '@/features/documentation/rules/requiredDocumentation';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { missionStepDocumentationCheck } from '@/features/missions/rules/missionCards';
import { getMissionById, getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import type { RootState } from '@/store/rootState';
import type { MissionListEntry } from '../types';

/** Creates the selector for the card of one mission. It returns undefined once the mission is gone. */
export const makeGetMissionListEntry = (missionId: MissionId) =>
  createSelector(
    [
      (state: RootState) => getMissionById(state, missionId),
      (state: RootState) => getMissionResultById(state, missionId)?.status,
      (state: RootState) => {
        const result = getMissionResultById(state, missionId);
        return result?.status === MissionStatus.DRAFT ? result : undefined;
      },
      (state: RootState) => getServerDocumentation(state)[missionId],
      getSelectedOrg,
    ],
    (mission, status, draft, documentation, selected): MissionListEntry | undefined => {
      if (draft)
        return {
          status: MissionStatus.DRAFT,
          mission: draft,
          hasUnsupportedAdditionalAuthority: Boolean(mission?.additionalAuthorities?.length),
        };
      if (!mission) return undefined;
      const required = computeRequiredMissionDocumentation(mission, documentation);
      return {
        status,
        mission,
        isPreDepartureRequired: missionStepDocumentationCheck({
          documentation: required[WorkflowStep.WFS_PRE_DEPARTURE],
        }),
        isUnsupported: mission.organisationId === selected && mission.featureLevel > SUPPORTED_MISSION_FEATURE_LEVEL,
      };
    },
  );
