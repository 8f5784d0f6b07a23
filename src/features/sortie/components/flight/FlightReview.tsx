import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { DroneLift } from '@/assets/imgs/missionDetails/DroneMoves';
import { Button } from '@/components/buttons';
import { useWindow } from '@/components/hooks/useWindow';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getFlightLoggingLoading } from '@/features/asyncState/selectors';
import { syncFlightLogs } from '@/features/flightLogs/actions';
import { useFlightLogsPermissions } from '@/features/flightLogs/components/FlightLogPermissions';
import { getIsSearchingForLogs } from '@/features/flightLogs/selectors';
import { onPostMissionDocumentation, updateNextStep } from '@/features/missions/actions/run';
import { getPresentId } from '@/features/missions/selectors/results';
import type { MissionStepsProps } from '@/features/missionWorkflow/components/host';
import { useStepAnalytics } from '@/features/missionWorkflow/components/useStepAnalytics';
import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { navigate } from '@/navigation/service/navigation';
import type { RootState } from '@/store/rootState';
import { FlightList, type FlightListProps } from './FlightList';

const { white, rtfColor, brandPrimaryDarker } = appColors;

type TileProps = {
  title: string;
  color: string;
  flex?: number;
  disabled?: boolean;
  onPress: () => void;
  children?: ReactNode;
};

const Tile = ({ flex = 1, ...props }: TileProps) => (
  <Button {...props} autoHeight style={[styles.tile, { flex }]} titleStyle={styles.title} />
);

type Props = FlightListProps &
  Pick<MissionStepsProps, 'onToggleDocumentation' | 'onEndMission' | 'prepareModal'> & {
    startNewFlight: () => void;
    /** The mission has no post-mission step: ending all flying also ends the mission. */
    isSkippingPostMission: boolean;
  };

/** Between two flights: the flights so far, and the choice to fly again or to stop. */
export const FlightReview = (props: Props) => {
  const { missionId } = props;
  const store = useStore<RootState>();
  const dispatch = useDispatch();
  const { height, isLandscape } = useWindow();
  const { logAction, reportStep } = useStepAnalytics();
  const { flightLogsSupported, permissionGranted, updatePermissions } = useFlightLogsPermissions();
  const isLooking = useSelector(getIsSearchingForLogs);
  const isSearching = useSelector(getFlightLoggingLoading) || isLooking;

  const report = (action: string) => {
    reportStep(missionId, MissionSubStep.FLIGHT_RECORDS);
    logAction(action);
  };
  const flyAgain = () => {
    props.startNewFlight();
    report('start_another_flight');
  };
  const endAllFlying = () => {
    if (props.isSkippingPostMission) props.onEndMission();
    else {
      // The server may have given the mission its id while the question was open.
      const presentId = getPresentId(store.getState(), missionId);
      dispatch(updateNextStep(presentId, MissionMainStep.POST_MISSION, MissionSubStep.POST_MISSION));
      dispatch(onPostMissionDocumentation(presentId));
    }
    report('end_all_flying');
  };
  const askToEnd = () =>
    props.prepareModal({
      title: 'End All Flying',
      question: 'Have you completed all flight operations for this mission?',
      leftButtonText: 'No',
      rightButtonText: 'Yes',
      onRightButtonPress: endAllFlying,
      themeColor: brandPrimaryDarker,
    });

  const lower = isLandscape ? 0.25 : 1;
  const view = <Tile title="View Mission" color={white} onPress={props.onToggleDocumentation} />;
  const end = <Tile title="End All Flying" color={brandPrimaryDarker} flex={lower} onPress={askToEnd} />;
  const incident = (
    <Tile title="Report Incident" color={white} flex={lower} onPress={() => navigate('incidentReport')} />
  );
  const again = (
    <Tile title="Fly Again" color={rtfColor} onPress={flyAgain}>
      <DroneLift width={moderateScale(60)} height={moderateScale(60)} color={getTextColorOnFill(rtfColor)} />
    </Tile>
  );
  const logs = flightLogsSupported && (
    <Tile
      title="Check For Logs"
      color={white}
      flex={lower}
      disabled={isSearching || !permissionGranted}
      onPress={() => dispatch(syncFlightLogs(missionId))}
    >
      {isSearching && <ActivityIndicator size="small" color={appColors.black} />}
    </Tile>
  );

  return (
    <View style={[styles.review, isLandscape && styles.sideways]}>
      {isLandscape ? (
        <View style={[styles.tiles, styles.half]}>
          <View style={styles.column}>
            {view}
            {incident}
            {logs}
          </View>
          <View style={styles.column}>
            {again}
            {end}
          </View>
        </View>
      ) : (
        <View style={[styles.tiles, { height: height / 4 }]}>
          <View style={styles.column}>
            {view}
            {incident}
          </View>
          <View style={styles.column}>
            {end}
            {logs}
          </View>
          <View style={styles.column}>{again}</View>
        </View>
      )}
      <FlightList {...props} isSearching={isSearching} onPermissionGranted={updatePermissions} />
    </View>
  );
};

const GAP = moderateScale(10);
const styles = StyleSheet.create({
  review: { flex: 1, padding: GAP, gap: GAP },
  sideways: { flexDirection: 'row-reverse' },
  half: { flex: 1 },
  tiles: { flexDirection: 'row', gap: GAP },
  column: { flex: 1, gap: GAP },
  tile: { flexDirection: 'column', justifyContent: 'center', minHeight: 48, paddingHorizontal: moderateScale(6) },
  title: { fontSize: moderateScale(18) },
});
