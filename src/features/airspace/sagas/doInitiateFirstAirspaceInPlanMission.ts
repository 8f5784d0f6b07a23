import { put, select } from 'typed-redux-saga';
import { getDeviceLocation } from '@/features/device/selectors';
import { getPlanMissionJurisdiction } from '@/features/planMission/selectors';
import { fetchJurisdiction } from '../actions';
import { toCheckpoint } from '../rules/check';

/** A plan without a jurisdiction begins in that of the device. */
export function* doInitiateFirstAirspaceInPlanMission() {
  if ((yield* select(getPlanMissionJurisdiction)) !== undefined) return;
  const [position] = [(yield* select(getDeviceLocation))?.coordinates].flat();
  if (position?.longitude && position.latitude)
    yield* put(fetchJurisdiction([toCheckpoint([position.longitude, position.latitude])], true));
}
