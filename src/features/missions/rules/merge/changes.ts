import { omit } from 'es-toolkit';
import { type DisplayableMission, type MissionResult, MissionStatus } from '../../types';
import { isLater, isOlder, sameInstant } from '../instants';
import { findPilotInCommand } from '../lookups';
import { isClosedToPosts, isPastReadyToFly } from '../status';
import { isCutOff } from './ownEnd';

type Refresh = {
  serverMissions: DisplayableMission[];
  /** Fetched by id because the list lacked them. */
  specificServerMissions: DisplayableMission[];
  previousMissionResults?: MissionResult[];
};

/** The list to store, and the working copies that the server will not accept any more. */
export const prepareSyncMissions = ({
  serverMissions,
  specificServerMissions,
  previousMissionResults = [],
}: Refresh): { missionList: DisplayableMission[]; missionsForBackup: MissionResult[] } => {
  const missions = [...serverMissions, ...specificServerMissions];
  const flown = previousMissionResults.filter(
    ({ status }) => isPastReadyToFly(status) && status !== MissionStatus.CANCELLED,
  );
  return {
    missionList: missions.map((mission) => omit(mission, ['documentation', 'requiredDocumentation'])),
    missionsForBackup: missions
      .filter(({ status }) => isClosedToPosts(status))
      .flatMap((mission) => {
        const local = flown.find(({ id }) => id === mission.id);
        return local && isCutOff(mission, local) ? [local] : [];
      }),
  };
};

/** Who takes the role does not change the mission's time. */
const isFromBeforeClaim = (copy: DisplayableMission, held: DisplayableMission) =>
  sameInstant(copy.modificationTime, held.modificationTime) &&
  Boolean(held.devices?.some(({ startTime }) => copy.devices?.every((entry) => isLater(startTime, entry.startTime))));

/** A copy that was long on its way may be older than what another request has brought meanwhile. */
export const laterRecord = (held: DisplayableMission | undefined, fetched: DisplayableMission): DisplayableMission =>
  held && (isOlder(fetched, held) || isFromBeforeClaim(fetched, held)) ? held : fetched;

/** A mission without a ready time counts as made ready now. */
const toReadyTime = ({ readyTime }: DisplayableMission) =>
  readyTime === undefined ? Date.now() : Date.parse(readyTime ?? '');

/** Whether the office changed the mission so that the crew's copy no longer fits. */
export const getMissionHasBeenChanged = (next: DisplayableMission, stored: DisplayableMission): boolean => {
  // The device's own record of a mission that it has made tells nothing of what the server had.
  if (stored.unsavedMissionId) return false;
  const pilot = findPilotInCommand(next.missionCrewDetails);
  const storedPilot = findPilotInCommand(stored.missionCrewDetails);
  return (
    toReadyTime(next) > toReadyTime(stored) ||
    (next.missionWorkflowVersionId ?? null) !== (stored.missionWorkflowVersionId ?? null) ||
    Boolean(pilot && storedPilot && pilot.person?.id !== storedPilot.person?.id)
  );
};
