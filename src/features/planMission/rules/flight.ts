import { compact, round } from 'es-toolkit';
import { locationOf } from '@/features/airspace/rules/check';
import { toLocationCheck } from '@/features/map/rules/editedLocation';
import { type StoredPlan, toOpenPlan } from './storedPlan';

/** Rounds coordinates to about a decimetre, because the server may round the corners of an area. */
const roughly = (_: string, value: unknown) => (typeof value === 'number' ? round(value, 6) : value);

/** Describes where, when and how a plan is flown, as a text. Two plans with the same text are the same flight. */
export const toFlight = (plan: StoredPlan): string => {
  const { newMissionDetails, newMissionLocation } = toOpenPlan(plan);
  const { missionDate, missionEstimatedTime, maximumHeight, timeOfDay, visualLineOfSight } = newMissionDetails;
  const [first, ...others] = compact(newMissionDetails.craftIds);
  const place = locationOf(toLocationCheck(newMissionLocation)?.features);
  const second = Math.floor(Date.parse(missionDate) / 1000);
  const rpas = [first, others.sort((a, b) => a - b)];
  return JSON.stringify(
    [place, second, missionEstimatedTime, maximumHeight, timeOfDay, visualLineOfSight, rpas],
    roughly,
  );
};
