import type { DisplayableMission, MissionResult } from '../../types';

/**
 * Finds the missions that have got their number from the server, by text id, so that a start can repeat the move in
 * every slice. The server's reply is gone by then, and is rebuilt from the working copy and the list record.
 */
export const findMovedMissions = (
  missionResults: MissionResult[],
  missionList: DisplayableMission[],
): Map<string, DisplayableMission> => {
  const moved = new Map<string, DisplayableMission>();
  for (const result of missionResults) {
    const { id, unsavedMissionId, status, missionWorkflowVersion, draftDetails, offlineCandidateDetails } = result;
    if (typeof id !== 'number' || !unsavedMissionId) continue;
    const listed = missionList.find((entry) => entry.id === id);
    const reply = listed ?? {
      organisationId: (draftDetails ?? offlineCandidateDetails)?.organisationId,
      sorties: [],
      ...missionList.find((entry) => entry.id === unsavedMissionId),
      id,
      status,
      missionWorkflowVersion,
      locationId: draftDetails?.locationId,
    };
    moved.set(unsavedMissionId, reply as DisplayableMission);
  }
  return moved;
};
