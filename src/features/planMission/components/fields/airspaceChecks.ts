import { point } from '@turf/helpers';
import { heightToFeet } from '@/core/orgUnits';
import {
  initiateAirspaceCheck,
  updateAirspaceCheckSettingMaxHeight,
  updateAirspaceCheckSettingRuleset,
  updateAirspaceCheckSettingTime,
} from '@/features/airspace/actions';
import { doesAirspaceCheckRequiresExternalSource } from '@/features/airspace/rules/authorisation';
import { getAirspaceJurisdiction } from '@/features/airspace/selectors';
import { DefaultFlyHeightInFeet } from '@/features/airspace/types';
import { getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import { getPlannedCentre } from '../../rules/fields/location';
import { getAirspaceWindow } from '../../rules/fields/planning';
import { getNewMissionDetails, getNewMissionLocation } from '../../selectors';
import type { MissionWorkflow } from '../../types';
import type { FormStore } from '../form/editing';

const checkPlannedLocation = ({ dispatch, getState }: FormStore) => {
  const location = getNewMissionLocation(getState());
  const centre = getPlannedCentre(location);
  const drawn = location.featureCollection ?? [];
  // A plan that stands where the device is has a centre and nothing drawn.
  const features = drawn.length === 0 && centre ? [point([centre.longitude, centre.latitude])] : drawn;
  const requiresExternalUrl = doesAirspaceCheckRequiresExternalSource(getAirspaceJurisdiction(getState()));
  dispatch(initiateAirspaceCheck(features, true, requiresExternalUrl));
};

/** Checks the airspace for the time and the duration that the draft holds now. */
export const checkPlannedTime = (store: FormStore) => {
  const { missionDate, missionEstimatedTime, timeZone } = getNewMissionDetails(store.getState());
  const times = getAirspaceWindow(missionDate, missionEstimatedTime, timeZone);
  if (times) store.dispatch(updateAirspaceCheckSettingTime(times.startTime, times.endTime, times.duration));
  checkPlannedLocation(store);
};

/** A workflow brings its authority's rules. */
export const checkPlannedWorkflow = (store: FormStore, workflow: MissionWorkflow | undefined) => {
  store.dispatch(updateAirspaceCheckSettingRuleset(workflow?.delegatedAuthority?.authorityType?.ruleset?.identifier));
  const location = getNewMissionLocation(store.getState());
  if (location.featureCollection?.length || getPlannedCentre(location)) checkPlannedLocation(store);
};

/** The draft's height is in the organisation's unit, the check's in feet. */
export const checkPlannedHeight = (store: FormStore) => {
  const { maximumHeight } = getNewMissionDetails(store.getState());
  const unit = getSelectedOrgUnitsPreferences(store.getState())?.heightUnit;
  store.dispatch(
    updateAirspaceCheckSettingMaxHeight(maximumHeight ? heightToFeet(maximumHeight, unit) : DefaultFlyHeightInFeet),
  );
  checkPlannedLocation(store);
};
