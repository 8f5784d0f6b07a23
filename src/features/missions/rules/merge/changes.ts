import { pick } from 'es-toolkit';
import { isSame } from '@/core/isSame';
import { type DisplayableMission, type KnownPlan, type MissionResult, MissionStatus } from '../../types';
import { isLater, isOlder, sameInstant } from '../instants';
import { findPilotInCommand } from '../lookups';

const lacksClaim = (copy: DisplayableMission, held: DisplayableMission) =>
  Boolean(held.devices?.some(({ startTime }) => copy.devices?.every((entry) => isLater(startTime, entry.startTime))));

/**
 * A copy that was long on its way may be older than what another request has brought meanwhile. Neither a claim nor a change of
 * the NOTAMs has a time of the mission's: those of `held` stand if they have come since the request left, when the record was as
 * `asked`.
 */
export const laterRecord = (
  held: DisplayableMission | undefined,
  fetched: DisplayableMission,
  asked = held,
): DisplayableMission => {
  if (!held) return fetched;
  const isUnclaimed = lacksClaim(fetched, held);
  const isOfOneTime = sameInstant(fetched.modificationTime, held.modificationTime);
  if (isOlder(fetched, held) || (isUnclaimed && isOfOneTime)) return held;
  return {
    ...fetched,
    ...(isUnclaimed && asked && lacksClaim(asked, held) && { devices: held.devices }),
    ...(!isSame(held.notams, asked?.notams) && { notams: held.notams }),
  };
};

/** A draft may keep the time from before it was taken back into planning. */
export const toKnownPlan = (mission: DisplayableMission): KnownPlan => ({
  missionId: mission.id,
  ...pick(mission, ['readyTime', 'missionWorkflowVersionId', 'actualStartTime', 'actualEndTime']),
  ...(mission.status === MissionStatus.DRAFT && { readyTime: null }),
  pilotId: findPilotInCommand(mission.missionCrewDetails)?.person?.id ?? null,
});

/** A mission without a ready time counts as made ready now. */
const toReadyTime = ({ readyTime }: Pick<KnownPlan, 'readyTime'>) =>
  readyTime === undefined ? Date.now() : Date.parse(readyTime ?? '');

/**
 * Whether the office has changed the mission so that the crew's work no longer fits. What the crew has planned itself, and
 * the server has taken, is no such change.
 */
export const getMissionHasBeenChanged = (
  mission: DisplayableMission,
  { knownPlan: known, draftDetails: own }: Pick<MissionResult, 'knownPlan' | 'draftDetails'>,
): boolean => {
  if (known?.missionId !== mission.id) return false;
  const { missionWorkflowVersionId: workflow = null } = mission;
  const pilot = findPilotInCommand(mission.missionCrewDetails);
  const isOwnPilot = own?.missionCrew?.some(
    ({ missionRoleId, personId }) => missionRoleId === pilot?.role.id && personId === pilot?.person?.id,
  );
  return (
    toReadyTime(mission) > toReadyTime(known) ||
    (workflow !== (known.missionWorkflowVersionId ?? null) && workflow !== own?.missionWorkflowVersionId) ||
    Boolean(pilot && known.pilotId && pilot.person?.id !== known.pilotId && !isOwnPilot)
  );
};
