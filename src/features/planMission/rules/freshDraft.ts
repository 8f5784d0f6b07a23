import { getDefaultTimezone } from '@/core/general';
import { generateUnsavedId } from '@/core/ids';
import { TimeOfDay, VisualLineOfSight } from '@/features/missions/types';
import type { NewMissionDetails } from '../types';

/** What a new draft does not take over from the one before it. */
export const startFreshDraft = (draft: NewMissionDetails, serverTimezone: string): NewMissionDetails => ({
  ...draft,
  unsavedMissionId: generateUnsavedId(),
  missionId: null,
  craftIds: [],
  equipmentIds: [],
  missionCrew: [],
  notams: [],
  missionObjective: null,
  missionTypeId: null,
  missionWorkflowVersionId: null,
  name: null,
  crewNotes: null,
  maximumHeight: null,
  emergencyContacts: null,
  radioFrequencies: null,
  locationId: null,
  workgroupId: null,
  additionalAuthorityIds: undefined,
  noticeAcknowledgementList: undefined,
  isDummy: false,
  timeZone: serverTimezone || getDefaultTimezone(),
  missionDate: new Date().toISOString(),
  missionEstimatedTime: 3600,
  timeOfDay: TimeOfDay.DAY,
  visualLineOfSight: VisualLineOfSight.VLOS,
  modelVersion: 2,
  dirty: false,
});
