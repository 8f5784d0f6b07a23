import { getDefaultTimezone } from '@/core/general';
import { generateUnsavedId } from '@/core/ids';
import { INITIAL_NEW_MISSION_DETAILS, type NewMissionDetails } from '../types';

/** A new draft, which takes nothing over from the previous one. */
export const startFreshDraft = (serverTimezone: string): NewMissionDetails => ({
  ...INITIAL_NEW_MISSION_DETAILS,
  unsavedMissionId: generateUnsavedId(),
  locationId: null,
  workgroupId: null,
  timeZone: serverTimezone || getDefaultTimezone(),
  missionDate: new Date().toISOString(),
});
