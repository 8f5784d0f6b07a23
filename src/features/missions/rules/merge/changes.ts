import { pick } from 'es-toolkit';
import { isSame } from '@/core/isSame';
import { type DisplayableMission, type KnownPlan, type MissionResult, MissionStatus } from '../../types';
import { isLater, isOlder, sameInstant } from '../instants';
import { findPilotInCommand } from '../lookups';

const lacksClaim = (copy: DisplayableMission, held: DisplayableMission) =>
  Boolean(held.devices?.some(({ startTime }) => copy.devices?.every((entry) => isLater(startTime, entry.startTime))));

/**
 * Returns the later of two records. A slow reply may be older than what is `held`. Claims and changed NOTAMs do not
 * show in `modificationTime`, so those held stay if they have come since `atRequest`.
 */
export const laterRecord = (
  held: DisplayableMission | undefined,
  fetched: DisplayableMission,
  atRequest = held,
): DisplayableMission => {
  if (!held) return fetched;
  const isUnclaimed = lacksClaim(fetched, held);
  const isOfOneTime = sameInstant(fetched.modificationTime, held.modificationTime);
  if (isOlder(fetched, held) || (isUnclaimed && isOfOneTime)) return held;
  return {
    ...fetched,
    ...(isUnclaimed && atRequest && lacksClaim(atRequest, held) && { devices: held.devices }),
    ...(!isSame(held.notams, atRequest?.notams) && { notams: held.notams }),
  };
};

/**
 * Notes the plan that the crew knows. The `readyTime` of a draft is ignored, because it may date from before the
 * office took the mission back into planning.
 */
export const toKnownPlan = (mission: DisplayableMission): KnownPlan => ({
  missionId: mission.id,
  ...pick(mission, ['readyTime', 'missionWorkflowVersionId', 'actualStartTime', 'actualEndTime']),
  // No time is later than null, which `toReadyTime` turns into NaN.
  ...(mission.status === MissionStatus.DRAFT && { readyTime: null }),
  pilotId: findPilotInCommand(mission.missionCrewDetails)?.person?.id ?? null,
});

/** If the server sends no `readyTime`, the mission counts as made ready now. */
const toReadyTime = ({ readyTime }: Pick<KnownPlan, 'readyTime'>) =>
  readyTime === undefined ? Date.now() : Date.parse(readyTime ?? '');

/**
 * Whether the office has changed the mission so that the crew's work no longer fits. Changes that come from the crew's
 * own plan do not count.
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
