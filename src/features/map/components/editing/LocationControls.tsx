import { ScrollView, StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { AirspaceStatusIcon } from '@/components/icons/AirspaceStatusIcon';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { toggleAirspaceInfoButton } from '@/features/airspace/actions';
import { hasUnreadFor } from '@/features/airspace/rules/rulesets';
import { getAirspaceCheckParameters, getAirspaceInfoButton } from '@/features/airspace/selectors';
import { FlightStatus } from '@/features/airspace/types';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { getShownFlightStatus } from '@/features/notices/selectors';
import { getJurisdictionNotifications } from '@/features/notifications/selectors';
import { getCurrentDraftLockStatus } from '@/features/planMission/selectors';
import { changeMapEditMode } from '../../actions';
import { getMapboxMapEditMode } from '../../selectors/mapbox';
import { MapButton, MapButtonIcon, StatusIconOffset } from '../controls/MapButton';
import { MapLayersControlButton } from '../controls/MapLayersControlButton';
import { MapViewControlBarRight } from '../controls/MapViewControlBarRight';
import { MapViewStyleButton } from '../controls/MapViewStyleButton';
import { MapGpsIndicatorButton } from '../position/MapGpsIndicatorButton';
import { MapSearchButton } from '../search/MapSearchButton';

const { activeIconColor, defaultIconColor } = appColors.missionPlanning;

const MapAirspaceInfoButton = () => {
  const dispatch = useDispatch();
  const flightStatus = useSelector(getShownFlightStatus);
  const isLoading = useSelector(getAirspaceCheckLoading);
  return (
    <MapButton
      label="Airspace check result"
      disabled={flightStatus === undefined}
      onPress={() => dispatch(toggleAirspaceInfoButton())}
    >
      <AirspaceStatusIcon
        airspaceCheckLoading={isLoading}
        flightStatus={flightStatus === null ? FlightStatus.NA : flightStatus}
      />
    </MapButton>
  );
};

const MapEditRadiusButton = ({ disabled }: { disabled: boolean }) => {
  const dispatch = useDispatch();
  const isEditing = useSelector(getMapboxMapEditMode) !== 'viewOnly';
  return (
    <MapButton label="Edit flight area" disabled={disabled} onPress={() => dispatch(changeMapEditMode('radius'))}>
      <MapButtonIcon name="map-pin" type="FontAwesome" color={isEditing ? activeIconColor : undefined} />
    </MapButton>
  );
};

/**
 * Shows whether there are unread notifications for the checked area. The button does nothing: they are read on the
 * airspace screen.
 */
const MapNotificationsButton = () => {
  const parameters = useSelector(getAirspaceCheckParameters);
  const notifications = useSelector(getJurisdictionNotifications);
  const hasUnread = hasUnreadFor(parameters ? parameters.ruleset : 'EXCLUDED', notifications);
  return (
    <MapButton
      label={hasUnread ? 'Airspace notifications, unread' : 'Airspace notifications'}
      disabled
      isDimmed={false}
      onPress={() => {}}
    >
      <CircularIcon
        isFulfilled={hasUnread}
        name="bell"
        type="Feather"
        fulfilledType="FontAwesome"
        iconColor={defaultIconColor}
        fulfilledBackgroundColor={appColors.exclamationYellow}
      />
    </MapButton>
  );
};

/** The buttons at the right of the planning map. */
export const LocationControls = ({ hasLayers }: { hasLayers: boolean }) => {
  const { height, isLandscape } = useWindow();
  const isLocked = useSelector(getCurrentDraftLockStatus);
  const isCardOpen = useSelector(getAirspaceInfoButton);
  return (
    <MapViewControlBarRight customStyle={[styles.bar, isCardOpen && styles.dimmed]}>
      <ScrollView
        scrollEnabled={isLandscape}
        keyboardShouldPersistTaps="handled"
        style={{ maxHeight: height * 0.8 }}
        contentContainerStyle={styles.buttons}
      >
        <MapSearchButton disabled={isLocked} />
        <MapAirspaceInfoButton />
        <MapGpsIndicatorButton />
        <MapLayersControlButton disabled={!hasLayers} />
        <MapEditRadiusButton disabled={isLocked} />
        <MapViewStyleButton />
        <MapNotificationsButton />
      </ScrollView>
    </MapViewControlBarRight>
  );
};

const styles = StyleSheet.create({
  // The padding is inside the scrolling area. Outside, it would let that area cut off shadows and badges.
  bar: { paddingHorizontal: 0 },
  buttons: { alignItems: 'flex-end', paddingHorizontal: StatusIconOffset * 2, paddingVertical: StatusIconOffset },
  dimmed: { opacity: DISABLED_OPACITY },
});
