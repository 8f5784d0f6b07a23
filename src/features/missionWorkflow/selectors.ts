import { createSelector } from '@reduxjs/toolkit';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { KEEP_EQUAL } from '@/core/selecting';
import * as flags from '@/features/asyncState/selectors';
import { getDeviceUniqueId } from '@/features/device/selectors';
import {
  getCurrentMissionDocumentationProgress,
  getCurrentPreMissionDocumentationTotal,
} from '@/features/documentation/selectors';
import { getAuthUser } from '@/features/login/selectors';
import {
  getCurrentMissionResult,
  getCurrentMissionSorties,
  getCurrentMissionSubStep,
  getServiceabilitySignoffDone,
} from '@/features/missions/selectors/currentResult';
import { getCurrentMission, getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { findGates } from './rules/gates';
import type { MissionRun } from './rules/run';
import { countTimelineFlags } from './rules/timeline';
import { MissionSubStep } from './types';

/** None before the device knows its id after a start: it would take its own claim for another device's. */
export const getMissionRun = createSelector(
  [
    getCurrentMission,
    getCurrentMissionResult,
    getCurrentMissionDocumentationProgress,
    getSelectedOrgFeatureFlags,
    getDeviceUniqueId,
    getServiceabilitySignoffDone,
    getAuthUser,
  ],
  (mission, result, documentation, featureFlags, deviceUniqueId, isSignedOff, user): MissionRun | null =>
    deviceUniqueId === null
      ? null
      : mission &&
        result &&
        documentation && {
          mission,
          result,
          documentation,
          featureFlags,
          deviceUniqueId,
          gates: findGates(mission, result, user?.id),
          isServiceabilitySignoffDone: Boolean(isSignedOff),
        },
);

const LOADING_FLAGS = [
  flags.getServerDocumentationLoading,
  flags.getMissionResultsLoading,
  flags.getMissionListLoading,
  flags.getMissionDetailsLoadingBatterySets,
];

/** The text of the card that takes the place of the step, if any. A running flight can always be stopped. */
export const getStepLoadingText = (state: RootState) => {
  if (getCurrentMissionSubStep(state) === MissionSubStep.END_FLIGHT) return undefined;
  if (flags.getMissionResultsSyncing(state)) return 'Syncing Mission...';
  return LOADING_FLAGS.some((isLoading) => isLoading(state)) ? 'Loading Mission...' : undefined;
};

/** Of any organisation. */
export const getHasFlyingMission = createSelector([getMissionResultList], (results) =>
  results.some(({ status }) => STATUS_PRIORITY.STARTED.includes(status)),
);

export const getTimelineFlags = createSelector(
  [getCurrentMissionDocumentationProgress, getCurrentMissionSorties],
  (documentation, sorties) =>
    countTimelineFlags(
      documentation?.preMissionDocumentation.calculatedProgress.progress ?? 0,
      documentation?.preFlightDocumentation.calculatedProgress.progress ?? 0,
      sorties ?? [],
    ),
  KEEP_EQUAL,
);

export const getTimelineHasPreMission = (state: RootState) => Boolean(getCurrentPreMissionDocumentationTotal(state));
