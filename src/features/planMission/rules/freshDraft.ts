import { getDefaultTimezone } from '@/core/general';
import { generateUnsavedId } from '@/core/ids';
import { INITIAL_NEW_MISSION_DETAILS, type NewMissionDetails } from '../types';

/** Takes nothing over from the draft before it. */
export const startFreshDraft = (serverTimezone: string): NewMissionDetails => ({
  ...INITIAL_NEW_MISSION_DETAILS,
  unsavedMissionId: generateUnsavedId(),
  locationId: null,
  workgroupId: null,
  timeZone: serverTimezone || getDefaultTimezone(),
  missionDate: new Date().toISOString(),
});
