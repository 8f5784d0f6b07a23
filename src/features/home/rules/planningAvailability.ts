import { orderSyncSteps, PLAN_MISSION_STEP_LABELS } from '@/core/constants/planningSync';
import type { NormalizedError } from '@/core/errors';
import { idlePlanMissionOrgStatus, type PlanMissionOrgStatus } from '@/features/asyncState/types';
import type { PlanningAvailability } from '../types';

/** Error messages that contain one of these texts do not help a crew and are not shown. */
const OPAQUE_WORDS = ['network error', 'request failed with status code', 'timeout', 'unknown error'];

/** Replaces the message of the login server, which is written for developers. */
const SESSION_EXPIRED = 'Your session has expired. Log in again.';

const readableMessage = (error: NormalizedError | null): string | undefined => {
  if (error?.status === 401) return SESSION_EXPIRED;
  const message = error?.message.trim();
  const lowerCased = message?.toLowerCase();
  return OPAQUE_WORDS.some((word) => lowerCased?.includes(word)) ? undefined : message;
};

// ---- whether the user may plan a mission

const available: PlanningAvailability = { value: true, title: '', body: '' };
const refuse = (title: string, body: string): PlanningAvailability => ({ value: false, title, body });
const notPermitted = (body: string) => refuse('Mission Planning Not Permitted', body);

const loadError = (error: NormalizedError | null): PlanningAvailability => {
  const message = readableMessage(error);
  return {
    ...refuse(
      `Unable to Load Mission Planning${error?.status ? ` (${error.status})` : ''}`,
      message
        ? `${message} Tap Retry to try again.`
        : 'We could not load mission planning details for this organisation. Check your connection and tap Retry.',
    ),
    isError: true,
    canRetry: true,
  };
};

/** With `instantRedirect`, a pilot who may not plan missions is sent to instant missions instead. */
export const isMissionPlanningAvailable = (
  orgId: number | null | undefined,
  isEligible: boolean,
  hasAddMissionPermission: boolean,
  isPilot: boolean,
  missionInProgress: boolean,
  instantRedirect = false,
  { status, error }: Pick<PlanMissionOrgStatus, 'status' | 'error'> = idlePlanMissionOrgStatus,
): PlanningAvailability => {
  const hasOrganisation = typeof orgId === 'number';
  if (missionInProgress)
    return refuse(
      'Missions In Progress',
      'You have missions in progress. These need to be completed before you can plan a new mission.',
    );
  if (hasOrganisation && isEligible) return available;
  if (!hasOrganisation)
    return refuse('In Field Planning Not Available', 'No workflows are available for in field planning.');
  if (!hasAddMissionPermission) {
    if (!isPilot) return refuse('Not A Pilot', 'Only pilots can plan missions in the Orvane.');
    if (instantRedirect) return { ...available, redirect: true };
    return notPermitted(
      'You currently have no missions assigned to you, and you do not have permissions to plan your own missions in this organisation. When your Chief Remote Pilot assigns you a mission it will appear here.',
    );
  }
  if (!isPilot)
    return notPermitted(
      'You can only plan missions where you are the Remote Pilot In Command using the Orvane, and you do not have a pilot role in this organisation.',
    );
  if (status === 'loading')
    return refuse(
      'Loading Mission Planning',
      'Mission planning details are still loading. Please wait a moment and try again.',
    );
  if (status === 'error') return loadError(error);
  return notPermitted(
    'Mission planning is not configured for this organisation. Please contact Aerowynd support for more information.',
  );
};

// ---- message about data that did not sync

const MANY_STEPS = "this organisation's data";

const nameSteps = (failedSteps: readonly string[]): string => {
  const labels = orderSyncSteps(failedSteps).map((step) => PLAN_MISSION_STEP_LABELS[step]);
  return labels.length > 2 ? MANY_STEPS : labels.join(' and ');
};

/** The banner's text for an organisation whose planning data did not sync. */
export const resolvePlanningBannerMessage = (
  error: NormalizedError | null,
  failedSteps: readonly string[] = [],
  failedWhileOffline = false,
): string => {
  const steps = nameSteps(failedSteps);
  if (failedWhileOffline) {
    const detail = steps && steps !== MANY_STEPS ? ` Couldn't sync ${steps}.` : '';
    return `You're offline — showing your last synced data.${detail}`;
  }
  const subject = `Unable to sync ${steps || 'planning workflows'}`;
  const message = readableMessage(error);
  return message ? `${subject}: ${message}` : `${subject}. Check your connection and try again.`;
};
