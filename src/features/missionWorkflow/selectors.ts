import { createSelector } from '@reduxjs/toolkit';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { KEEP_EQUAL } from '@/core/selecting';
import * as flags from '@/features/asyncState/selectors';
import { getDeviceUniqueId } from '@/features/device/selectors';
import {
  getCurrentMissionDocumentationProgress,
  getCurrentPreMissionDocumentationTotal,
  getCurrentServerDocumentation,
  getIsDocumentationUpToDate,
} from '@/features/documentation/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { isPastReadyToFly } from '@/features/missions/rules/status';
import {
  getCurrentMissionResult,
  getCurrentMissionSorties,
  getCurrentMissionSubStep,
  getServiceabilitySignoffDone,
} from '@/features/missions/selectors/currentResult';
import { getCurrentMission, getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import type { RootState } from '@/store/rootState';
import { findGates } from './rules/gates';
import type { MissionRun } from './rules/missionRun';
import { countTimelineFlags } from './rules/timeline';
import { MissionSubStep } from './types';

/**
 * Null until the device knows its own id after a start of the app. Without the id it would take its own primary role
 * for that of another device.
 */
export const getMissionRun = createSelector(
  [
    getCurrentMission,
    getCurrentMissionResult,
    getCurrentMissionDocumentationProgress,
    getSelectedOrgFeatureFlags,
    getDeviceUniqueId,
    getServiceabilitySignoffDone,
    getAuthUser,
    getFlightResources,
  ],
  (mission, result, documentation, featureFlags, deviceUniqueId, isSignedOff, user, resources): MissionRun | null =>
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
          userId: user?.id,
          resources,
          gates: findGates(mission, result, user?.id),
          isServiceabilitySignoffDone: Boolean(isSignedOff),
        },
);

/**
 * Whether the steps have to wait for the mission's forms. Before a mission begins they depend on its newest forms,
 * which the office may have changed.
 */
const getAwaitsForms = (state: RootState): boolean => {
  const result = getCurrentMissionResult(state);
  if (!result || !isServerId(result.id)) return false;
  const isKnown = isPastReadyToFly(result.status)
    ? getCurrentServerDocumentation(state) !== null
    : getIsDocumentationUpToDate(state, result.id);
  return !isKnown && (flags.getServerDocumentationLoading(state) || result.syncStatus === 'syncing');
};

const TIMER_STEPS = [MissionSubStep.START_FLIGHT, MissionSubStep.END_FLIGHT];

/**
 * The text of the loading card that replaces the step, if any. A flight's timer can always be started and stopped.
 * Once the loading `isLate` the crew can go on, unless the device has no documentation for the mission: without it
 * every checklist would count as done.
 */
export const getStepLoadingText = (state: RootState, isLate = false) => {
  const subStep = getCurrentMissionSubStep(state);
  if (subStep && TIMER_STEPS.includes(subStep)) return undefined;
  if (isLate && getCurrentServerDocumentation(state)) return undefined;
  if (flags.getMissionResultsSyncing(state)) return 'Syncing Mission...';
  return getAwaitsForms(state) ? 'Loading Mission...' : undefined;
};

/** Whether a mission of any organisation is in progress. */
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
