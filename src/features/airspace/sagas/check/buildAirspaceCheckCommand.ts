import dayjs from 'dayjs';
import { put, select } from 'typed-redux-saga';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getCurrentPlanningDetails, getNewMissionDetails } from '@/features/planMission/selectors';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';
import { endPassedAirspaceCheck, updateAirspaceCheckParameters } from '../../actions';
import { toCheckTime } from '../../rules/window';
import { getAirspaceCheckParameters, getPlannedHeightInFeet } from '../../selectors';
import {
  type AirspaceCheckCommand,
  type AirspaceCheckParameters,
  DefaultAirspaceCheckRadiusInMeter,
  DefaultDurationInHour,
  DefaultFeatureSearchRadiusInMeter,
  DefaultFlyHeightInFeet,
} from '../../types';

const getRpaList = (state: RootState): AirspaceCheckCommand['rpaList'] => {
  const known = getCurrentPlanningDetails(state)?.aircrafts;
  return getNewMissionDetails(state).craftIds.map((entry) =>
    typeof entry === 'number' ? { id: entry, ...known?.find(({ id }) => id === entry) } : entry,
  );
};

const getPlannedWindow = (state: RootState) => {
  const mission = getCurrentMission(state);
  const { timeZone, missionDate, missionEstimatedTime } = getNewMissionDetails(state);
  const zone = (typeof mission?.id === 'number' && mission.location?.timeZone) || timeZone;
  const start = dayjs.utc(missionDate || undefined);
  const end = start.add(missionEstimatedTime ?? 0, 'second');
  return { startTime: toCheckTime(start, zone), endTime: toCheckTime(end, zone) };
};

const getChosenWindow = (stored: Partial<AirspaceCheckParameters>, hours: number) => {
  const startTime = stored.startTime || toCheckTime(Date.now());
  return { startTime, endTime: stored.endTime || toCheckTime(dayjs.utc(startTime).add(hours, 'hour')) };
};

/** Stores the parameters of the check and returns its request. */
export function* buildAirspaceCheckCommand(
  location: AirspaceCheckCommand['location'],
  jurisdiction: string | undefined,
  ruleset: string | undefined,
  isMissionPlanning?: boolean,
) {
  const isForPlanning = isMissionPlanning || (yield* select(getScreenIsInPlanning));
  if (!isForPlanning) yield* put(endPassedAirspaceCheck(Date.now()));
  const stored = (yield* select(getAirspaceCheckParameters)) ?? {};
  const hours = stored.duration && stored.duration > 0 ? stored.duration : DefaultDurationInHour;
  // A window picked by hand has no duration. With one, the next tap would treat it as "Next 1hr" from now.
  const duration = stored.startTime && stored.duration === null ? null : hours;
  // A failed check clears the parameters, so the height is taken from the plan again.
  const plannedHeight = isForPlanning ? yield* select(getPlannedHeightInFeet) : undefined;
  const conditions = {
    ...(isForPlanning ? yield* select(getPlannedWindow) : getChosenWindow(stored, hours)),
    maximumHeight: stored.maximumHeight ?? plannedHeight ?? DefaultFlyHeightInFeet,
    jurisdiction,
    ruleset,
    rpaList: yield* select(getRpaList),
    nearestFeatureSearch: false,
    nearestFeatureSearchRadiusMeters: stored.nearestFeatureSearchRadiusMeters ?? DefaultFeatureSearchRadiusInMeter,
  };
  const { radius = DefaultAirspaceCheckRadiusInMeter, record } = stored;
  yield* put(updateAirspaceCheckParameters({ ...conditions, duration, radius, record }));
  return { ...conditions, location } satisfies AirspaceCheckCommand;
}
