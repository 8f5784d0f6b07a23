import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAirspaceLoadingMissionData } from '@/features/asyncState/selectors';
import { UserPositionWaitingIndicator } from '@/features/map/components/position/UserPositionWaitingIndicator';

const COLOUR = appColors.missionPlanning.defaultIconColor;
const LEAVING_DELAY = 1000;

export const AirspaceMissionDataLoadingIndicator = () =>
  useSelector(getAirspaceLoadingMissionData) && (
    <LoadingScreen icon="atom" type="FontAwesome5" text="Building Mission..." statusColor={COLOUR} />
  );

export const NavigatingToMissionList = ({ onNavBack }: { onNavBack: () => void }) => {
  const leave = useEffectEvent(onNavBack);
  useEffect(() => {
    const timer = setTimeout(() => leave(), LEAVING_DELAY);
    return () => clearTimeout(timer);
  }, []);
  return <LoadingScreen icon="table-list" text={'Navigating to\nMission List...'} statusColor={COLOUR} />;
};

/** Covers the map but not its controls: without a position, the user can still search for a place and check it. */
export const WaitingForGps = ({ isCentred }: { isCentred: boolean }) => (
  <>
    {!isCentred && (
      <View style={styles.veil}>
        <SpinningIcon size={moderateScale(30)} color={appColors.white} />
        <Text style={commonFonts.textMediumDp18White}>Waiting for GPS</Text>
      </View>
    )}
    <View pointerEvents="none" style={styles.indicator}>
      <UserPositionWaitingIndicator />
    </View>
  </>
);

const styles = StyleSheet.create({
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: moderateScale(10),
    backgroundColor: `${appColors.gray2}99`,
  },
  indicator: { ...StyleSheet.absoluteFill, zIndex: 0 },
});
