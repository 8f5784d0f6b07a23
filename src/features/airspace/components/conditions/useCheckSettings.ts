import { useDispatch, useSelector } from 'react-redux';
import { AIRSPACE_CHECK_RESULT } from '@/core/constants/analyticsEvents';
import { isFlightAreaFeature } from '@/features/map/rules/locationFeatures';
import type { MapFeature } from '@/features/map/types';
import {
  refreshAirspaceCheckQuery,
  updateAirspaceCheckSettingMaxHeight,
  updateAirspaceCheckSettingRadius,
  updateAirspaceCheckSettingRuleset,
} from '../../actions';
import type { RulesetChoice } from '../../rules/card/conditions';
import { withRadius } from '../../rules/circleFeatures';
import { getAirspaceCheckParamRuleset, getAirspaceQueryFeatures } from '../../selectors';
import { DefaultAirspaceCheckRadiusInMeter, DefaultFlyHeightInFeet } from '../../types';
import { useAirspaceEvent } from '../useAirspaceEvent';

export type OnRadiusChange = (radius: number, flightArea?: MapFeature) => void;

/** Stores a ruleset, a height or a radius and checks again. */
export const useCheckSettings = (onRadiusChange?: OnRadiusChange) => {
  const dispatch = useDispatch();
  const log = useAirspaceEvent(AIRSPACE_CHECK_RESULT);
  const queryFeatures = useSelector(getAirspaceQueryFeatures);
  const ruleset = useSelector(getAirspaceCheckParamRuleset);

  const refresh = () => {
    dispatch(refreshAirspaceCheckQuery(queryFeatures));
  };
  const setHeight = (action: string, height: number) => {
    log(action, { height });
    dispatch(updateAirspaceCheckSettingMaxHeight(height || DefaultFlyHeightInFeet));
    refresh();
  };
  const setRadius = (action: string, radius: number) => {
    log(action, { radius });
    const features = withRadius(queryFeatures, radius);
    if (!features) return;
    dispatch(updateAirspaceCheckSettingRadius(radius, features));
    onRadiusChange?.(radius, features.find(isFlightAreaFeature));
    dispatch(refreshAirspaceCheckQuery(features));
  };

  return {
    refresh,
    onRulesetSelect: ({ identifier, record }: RulesetChoice) => {
      if (identifier === ruleset) return;
      log('ruleset_selected', { ruleset: identifier });
      dispatch(updateAirspaceCheckSettingRuleset(identifier, record));
      refresh();
    },
    onHeightSelect: (feet: number) => setHeight('height_selected', feet),
    onHeightEnter: (feet: number) => setHeight('custom_height_applied', feet),
    onRadiusSelect: (metres: number) => setRadius('radius_selected', metres),
    onRadiusEnter: (metres: number) => setRadius('custom_radius_applied', metres || DefaultAirspaceCheckRadiusInMeter),
  };
};
