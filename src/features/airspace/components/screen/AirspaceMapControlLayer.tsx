import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Pressable } from '@/components/buttons/presses';
import { AirspaceStatusIcon } from '@/components/icons/AirspaceStatusIcon';
import { CircularIcon } from '@/components/icons/CircularIcon';
import {
  AIRSPACE_CHECK_LOCATION_SEARCH,
  AIRSPACE_CHECK_MAP_LAYERS,
  AIRSPACE_CHECK_MAP_STYLE,
  AIRSPACE_CHECK_NOTIFICATIONS,
  AIRSPACE_CHECK_RESULT,
} from '@/core/constants/analyticsEvents';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAirspaceCheckFetchNoticeLoading, getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import {
  MAP_BUTTON_SIZE,
  MapButton,
  MapButtonIcon,
  StatusIconOffset,
} from '@/features/map/components/controls/MapButton';
import { MapLayerControlPanel } from '@/features/map/components/controls/MapLayerControlPanel';
import { FullMapLayersControlButton } from '@/features/map/components/controls/MapLayersControlButton';
import { MapViewControlBarRight } from '@/features/map/components/controls/MapViewControlBarRight';
import { MapViewNavigationBar } from '@/features/map/components/controls/MapViewNavigationBar';
import { MapStylePicker } from '@/features/map/components/controls/MapViewStyleButton';
import { MapGpsIndicatorButton } from '@/features/map/components/position/MapGpsIndicatorButton';
import { LocationSearchInput } from '@/features/map/components/search/LocationSearchInput';
import { isValidPosition } from '@/features/map/rules/circles';
import type { LngLat } from '@/features/map/types';
import { getSelectedOrgName } from '@/features/missions/selectors/list';
import { getShownFlightStatus } from '@/features/notices/selectors';
import { getJurisdictionNotifications } from '@/features/notifications/selectors';
import { DEFAULT_RULESET, hasUnreadFor } from '../../rules/rulesets';
import { getAirspaceCheckJurisdiction, getAirspaceCheckParamRuleset } from '../../selectors';
import { useAirspaceEvent } from '../useAirspaceEvent';
import type { AirspacePanels } from './useAirspacePanels';

type Props = {
  panels: AirspacePanels;
  cameraJurisdictionId: number | null;
  onNavBack: () => void;
  onNavToMissionListView: () => void;
  updateMapCenter: (position: LngLat) => void;
  onPlacePicked: (position: LngLat) => void;
};

/** The place of one button. Shrinks if the screen is too low for all buttons. */
const Slot = ({ children, isDimmed }: { children: ReactNode; isDimmed?: boolean }) => (
  <View style={[styles.slot, isDimmed && styles.dimmed]}>{children}</View>
);

const BellButton = ({ disabled, onPress }: { disabled: boolean; onPress: () => void }) => {
  const ruleset = useSelector(getAirspaceCheckParamRuleset) ?? DEFAULT_RULESET;
  const hasUnread = hasUnreadFor(ruleset, useSelector(getJurisdictionNotifications));
  return (
    <MapButton label={hasUnread ? 'Notifications, unread' : 'Notifications'} disabled={disabled} onPress={onPress}>
      <CircularIcon
        name="bell"
        type="FontAwesome5"
        iconColor={appColors.missionPlanning.defaultIconColor}
        backgroundColor={hasUnread ? appColors.exclamationYellow : appColors.white}
      />
    </MapButton>
  );
};

export const AirspaceMapControlLayer = ({ panels, cameraJurisdictionId, ...screen }: Props) => {
  const logSearch = useAirspaceEvent(AIRSPACE_CHECK_LOCATION_SEARCH);
  const logResult = useAirspaceEvent(AIRSPACE_CHECK_RESULT);
  const logNotifications = useAirspaceEvent(AIRSPACE_CHECK_NOTIFICATIONS);
  const logLayers = useAirspaceEvent(AIRSPACE_CHECK_MAP_LAYERS);
  const logStyle = useAirspaceEvent(AIRSPACE_CHECK_MAP_STYLE);
  const orgName = useSelector(getSelectedOrgName);
  const jurisdiction = useSelector(getAirspaceCheckJurisdiction);
  const flightStatus = useSelector(getShownFlightStatus);
  const isChecking = useSelector(getAirspaceCheckLoading);
  const isFetchingNotices = useSelector(getAirspaceCheckFetchNoticeLoading);
  const [isSearchOpen, setSearchOpen] = useState(false);

  const disabled = panels.isCardOpen && Boolean(flightStatus);
  const toggling =
    (log: typeof logSearch, action: string, isOpen: boolean, setOpen: (isOpen: boolean) => void) => () => {
      log(action, { jurisdiction });
      setOpen(!isOpen);
    };
  return (
    <>
      {disabled ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Close the result"
          onPress={() => panels.setCardOpen(false)}
          style={styles.closingBar}
        />
      ) : (
        <MapViewNavigationBar organisationAvatar headerText={orgName ?? ''} onNavBack={screen.onNavBack} />
      )}
      <MapViewControlBarRight customStyle={styles.sideBar}>
        <Slot>
          <MapButton
            label="Search"
            disabled={disabled}
            onPress={toggling(logSearch, 'toggle_location_search', isSearchOpen, setSearchOpen)}
          >
            <MapButtonIcon name="search" type="Feather" />
          </MapButton>
        </Slot>
        <Slot>
          <MapButton
            label="Airspace check result"
            disabled={disabled || flightStatus === undefined}
            isExpanded={panels.isCardOpen}
            onPress={toggling(logResult, 'toggle_airspace_check_result', panels.isCardOpen, panels.setCardOpen)}
          >
            <AirspaceStatusIcon flightStatus={flightStatus} airspaceCheckLoading={isChecking || isFetchingNotices} />
          </MapButton>
        </Slot>
        <Slot>
          <BellButton
            disabled={disabled}
            onPress={toggling(logNotifications, 'toggle_notifications', panels.isDrawerOpen, panels.setDrawerOpen)}
          />
        </Slot>
        <Slot>
          <FullMapLayersControlButton
            // An open panel stops all taps on the map, so it can always be closed.
            disabled={disabled || (cameraJurisdictionId === null && !panels.areLayersOpen)}
            isOpen={panels.areLayersOpen}
            color={panels.areLayersOpen ? appColors.continueBlue : undefined}
            onToggle={toggling(logLayers, 'toggle_map_layers', panels.areLayersOpen, panels.setLayersOpen)}
          />
        </Slot>
        <Slot isDimmed={disabled}>
          <MapStylePicker
            disabled={disabled}
            isOpen={panels.areStylesOpen}
            onToggle={toggling(logStyle, 'toggle_map_style', panels.areStylesOpen, panels.setStylesOpen)}
            onChosen={(style) => {
              logStyle(style, { jurisdiction });
              panels.setStylesOpen(false);
            }}
          />
        </Slot>
        <Slot>
          <MapGpsIndicatorButton disabled={disabled} onPress={screen.updateMapCenter} />
        </Slot>
        <Slot>
          <MapButton label="Mission list" disabled={disabled} onPress={screen.onNavToMissionListView}>
            <MapButtonIcon name="th-list" type="FontAwesome5" />
          </MapButton>
        </Slot>
      </MapViewControlBarRight>
      <MapLayerControlPanel
        showLayerOptions={panels.areLayersOpen}
        jurisdictionId={cameraJurisdictionId}
        stepThemeColor={appColors.continueBlue}
        style={styles.layerPanel}
      />
      <LocationSearchInput
        isVisible={isSearchOpen}
        onToggleLocationInput={(isOpen) => {
          logSearch('exit_location_search_unselected');
          setSearchOpen(isOpen);
        }}
        onLocationSelected={(place) => {
          logSearch('exit_location_search_selected');
          if ('center' in place && isValidPosition(place.center)) screen.onPlacePicked(place.center);
        }}
      />
    </>
  );
};

const styles = StyleSheet.create({
  closingBar: { position: 'absolute', top: 0, left: 0, right: 0, height: '10%' },
  sideBar: { maxHeight: '88%', zIndex: 2 },
  slot: { height: MAP_BUTTON_SIZE + 2 * StatusIconOffset, flexShrink: 1, justifyContent: 'center' },
  dimmed: { opacity: DISABLED_OPACITY },
  layerPanel: { right: moderateScale(80) },
});
