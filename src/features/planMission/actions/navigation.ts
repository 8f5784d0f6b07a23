import { createAction } from '@reduxjs/toolkit';

export const navToMissionPlanningView = createAction('nav_to_mission_planning_view');
export const navToNewMissionView = createAction('nav_to_new_mission_view');
export const navToCrewSelectionScreen = createAction('nav_to_crew_selection_screen');
export const navToCameraView = createAction('nav_to_camera_view', (unsavedMissionId: string | null) => ({
  payload: { unsavedMissionId },
}));
/** The screen calls `callback` when the user leaves it. */
export const navToMissionLocationView = createAction(
  'nav_to_mission_location_view',
  (params?: { previousRouteName?: string; callback?: () => void }) => ({ payload: { params } }),
);
