import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getInstantMissionLoading } from '@/features/asyncState/selectors';
import { useGeolocationService } from '@/features/device/components/useGeolocationService';
import type { GeolocationState } from '@/features/device/types';
import { getMissionListStatus, getSelectedOrg } from '@/features/missions/selectors/list';
import { MissionStatus } from '@/features/missions/types';
import { SyncBanners } from '@/features/organisations/components/SyncBanners';
import { refreshInstantMission } from '../../actions';
import { getFlightLogStep } from '../../rules/screen/stepContent';
import { getInstantMissionError } from '../../selectors';
import { InstantMissionButtonSection } from '../buttons/InstantMissionButtonSection';
import { InstantMissionAirspaceCheckSection } from '../InstantMissionAirspaceCheckSection';
import { InstantMissionNotices } from '../InstantMissionNotices';
import { InstantMissionDetailsSection } from '../running/InstantMissionDetailsSection';
import { InstantMissionFlightLogSection } from '../running/InstantMissionFlightLogSection';
import { FlightTimer } from '../running/MissionTimes';
import { getIsBusyElsewhere, getIsRunning, getRunningStatus, getRunningStep } from '../selectors';
import { InstantMissionAirspaceSetupSection } from '../setup/InstantMissionAirspaceSetupSection';
import { InstantMissionNameSection } from '../setup/InstantMissionNameSection';
import { InstantMissionNoGps } from '../setup/InstantMissionNoGps';
import { InstantMissionPilotStatus } from '../setup/InstantMissionPilotStatus';
import { GAP, shared } from '../styles';
import { InstantMissionSetupBanner } from './banners';
import { Scroller } from './Scroller';

const isLocated = ({ gpsEnabled, hasValidLocation }: GeolocationState) => gpsEnabled && hasValidLocation;

const Sections = ({ position }: { position: GeolocationState }) => {
  const isRunning = useSelector(getIsRunning);
  const hasLanded = useSelector(getRunningStatus) === MissionStatus.DONE_FLYING;
  const organisationId = useSelector(getSelectedOrg);
  if (!isLocated(position)) return <InstantMissionNoGps position={position} />;
  return (
    <>
      {/* The key resets the field when the organisation changes: a typed name was for the previous one. */}
      <InstantMissionNameSection key={organisationId} place={position.coordinate} />
      <InstantMissionPilotStatus />
      {isRunning && !hasLanded && <InstantMissionAirspaceCheckSection position={position.coordinate} />}
      <InstantMissionDetailsSection />
      <InstantMissionAirspaceSetupSection />
      {!isRunning && <InstantMissionNotices positionError={position.error} />}
    </>
  );
};

/**
 * The buttons are below the sections, or beside them in landscape. Both layouts are one tree, so that a rotation keeps
 * what is being typed. `returns` counts how often the screen has come to the front.
 */
export const InstantMissionView = ({ returns }: { returns: number }) => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const position = useGeolocationService();
  const isRunning = useSelector(getIsRunning);
  const isBusyElsewhere = useSelector(getIsBusyElsewhere);
  const step = useSelector(getRunningStep);
  const flightLogStep = getFlightLogStep(useSelector(getRunningStatus));
  const hasError = Boolean(useSelector(getInstantMissionError));
  const hasSections = !useSelector(getInstantMissionLoading) && !hasError;
  const missionListFailed = useSelector(getMissionListStatus) === 'FAILED';

  const refresh = () => dispatch(refreshInstantMission());
  const syncBanners = !isRunning && <SyncBanners missionListFailed={missionListFailed} onRetryMissionList={refresh} />;
  return (
    <View style={[styles.view, isLandscape && styles.sideways]}>
      <Scroller key={returns} topAt={step} onRefresh={refresh}>
        {!isLandscape && syncBanners}
        <InstantMissionSetupBanner />
        {hasSections && (
          <View style={styles.panel}>
            <Sections position={position} />
          </View>
        )}
      </Scroller>
      <View style={[styles.buttons, isLandscape && shared.fill]}>
        <ScrollPanel style={isLandscape ? shared.fill : styles.noHigher}>
          {!isRunning && hasSections && isLocated(position) && (
            <View style={styles.above}>
              <InstantMissionAirspaceCheckSection position={position.coordinate} />
            </View>
          )}
          {isLandscape && syncBanners}
          {isLandscape && flightLogStep && (
            <View style={[styles.above, styles.flight]}>
              {!isBusyElsewhere && <FlightTimer />}
              <InstantMissionFlightLogSection missionStep={flightLogStep} />
            </View>
          )}
        </ScrollPanel>
        <InstantMissionButtonSection
          hasValidLocation={position.hasValidLocation}
          coordinate={position.isOld ? undefined : position.coordinate}
        />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  view: { flex: 1, backgroundColor: appColors.white },
  sideways: { flexDirection: 'row' },
  panel: { padding: moderateScale(16), gap: moderateScale(16) },
  buttons: {
    flexShrink: 1,
    borderTopWidth: 1,
    borderColor: appColors.gray5,
    backgroundColor: appColors.defaultBackgroundColor,
  },
  noHigher: { flexGrow: 0 },
  above: { padding: GAP, paddingBottom: 0 },
  flight: { gap: GAP },
});
