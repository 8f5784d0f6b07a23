import { type ComponentProps, use, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BaseButton } from '@/components/buttons';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { isSideLoadedVersion } from '@/core/config';
import {
  ABOUT_ENTERING,
  COLLECT_ALL_FILES_ENTERING,
  MY_PROFILE_ENTERING,
  PERMISSIONS_ENTERING,
} from '@/core/constants/analyticsEvents';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { compareNames } from '@/core/sorting';
import { initiatePermission } from '@/features/device/actions';
import { navToFlightLogModeScreen, navToHistoricalFlightScreen } from '@/features/flightLogs/actions';
import { getIsDeviceLogging } from '@/features/flightLogs/selectors';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import { getOrgList, getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { completeOrganisation } from '@/features/organisations/rules/completeOrganisation';
import { navToMyProfileView, navToSettingsView } from '@/features/settings/actions';
import { navToWebView } from '@/features/webView/actions';
import { deviceInfo } from '@/platform/deviceInfo';
import { useLogout } from '../useLogout';
import { OrgSwitcherItem } from './OrgSwitcherItem';
import { SelectedOrganisation } from './SelectedOrganisation';

const Entry = (
  props: Pick<ComponentProps<typeof BaseButton>, 'name' | 'icon' | 'iconFamily' | 'disabled' | 'onPress'>,
) => (
  <BaseButton
    backgroundColor={appColors.transparent}
    iconBackgroundColor={appColors.white}
    iconColor={appColors.black}
    containerStyle={styles.entry}
    {...props}
  />
);

type Props = {
  onClosePress: () => void;
  /** The user cannot switch to another organisation. */
  disablePanelSwitch?: boolean;
};

/** The side menu: profile, settings, permissions, other tools, logout and the choice of the organisation. */
export const ConnectedSideMenuPanel = ({ onClosePress, disablePanelSwitch = false }: Props) => {
  const dispatch = useDispatch();
  const { mixpanel } = use(MixpanelContext);
  const logout = useLogout();
  const [isMenuPanel, setMenuPanel] = useState(true);
  const byName = useSelector(getOrgList)
    .map(completeOrganisation)
    .sort((a, b) => compareNames(a.name, b.name));
  const featureFlags = useSelector(getSelectedOrgFeatureFlags);
  const has = (flag: FeatureFlag) => findSpecificOrgFeatureFlag(featureFlags, flag);
  const canCollectLogs = deviceInfo.os === 'android' && has(FeatureFlag.RPA_LOG_COLLECTION);
  const isDeviceLogging = useSelector(getIsDeviceLogging);

  const open = (action: Parameters<typeof dispatch>[0], event?: string) => () => {
    if (event) genericEventLogging(mixpanel, event);
    onClosePress();
    dispatch(action);
  };

  const menu = (
    <>
      <Entry
        name="My Profile"
        icon="chevron-right"
        iconFamily="FontAwesome6"
        onPress={open(navToMyProfileView(), MY_PROFILE_ENTERING)}
      />
      <View style={styles.spacer} />
      {has(FeatureFlag.CRP_TOOLS) && (
        <Entry name="CRP Tools" icon="globe" iconFamily="FontAwesome5" onPress={open(navToWebView())} />
      )}
      {isSideLoadedVersion && !disablePanelSwitch && (
        <>
          <Entry
            name="Flight Logging"
            icon="cloud-arrow-up"
            iconFamily="FontAwesome6"
            // A log collection that is running can be stopped, even if the selected organisation lacks the feature.
            disabled={!canCollectLogs && !isDeviceLogging}
            onPress={open(navToFlightLogModeScreen())}
          />
          <Entry
            name="Collect All Logs"
            icon="folder-open"
            iconFamily="FontAwesome"
            disabled={!canCollectLogs}
            onPress={open(navToHistoricalFlightScreen(), COLLECT_ALL_FILES_ENTERING)}
          />
        </>
      )}
      <Entry
        name="Settings"
        icon="gear"
        iconFamily="FontAwesome6"
        onPress={open(navToSettingsView(), ABOUT_ENTERING)}
      />
      <Entry
        name="Device Permissions"
        {...(deviceInfo.os === 'ios'
          ? { icon: 'shield-half-outline', iconFamily: 'Ionicons' }
          : { icon: 'shield-halved', iconFamily: 'FontAwesome6' })}
        onPress={open(initiatePermission(true), PERMISSIONS_ENTERING)}
      />
      <Entry name="Logout" icon="arrow-right-from-bracket" iconFamily="FontAwesome6" onPress={logout} />
    </>
  );

  return (
    <ScrollView style={[styles.panel, !isMenuPanel && styles.dark]} contentContainerStyle={styles.content}>
      <SelectedOrganisation
        isMenuPanel={isMenuPanel}
        onTogglePanel={disablePanelSwitch ? undefined : () => setMenuPanel(!isMenuPanel)}
        onClosePress={onClosePress}
      />
      {isMenuPanel
        ? menu
        : byName.map((organisation) => (
            <OrgSwitcherItem key={organisation.id} organisation={organisation} onClosePress={onClosePress} />
          ))}
    </ScrollView>
  );
};

const styles = StyleSheet.create({
  panel: { flex: 1, backgroundColor: appColors.defaultSelectorBackgroundColor },
  dark: { backgroundColor: '#303030' },
  content: { flexGrow: 1, paddingBottom: moderateScale(20) },
  /** Pushes the entries below it to the bottom of the window. */
  spacer: { flexGrow: 1 },
  entry: { minHeight: moderateScale(48) },
});
