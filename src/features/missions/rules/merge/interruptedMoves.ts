import type { DisplayableMission, MissionResult } from '../../types';

/**
 * The missions that have got their id from the server, each under its unsaved id. The reply is gone after a start: it is
 * made again from the result, which was written first, and from the list entry under either id.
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
