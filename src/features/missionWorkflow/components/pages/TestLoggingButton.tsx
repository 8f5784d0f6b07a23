import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getDummyFlightLogging } from '@/features/missionDetails/selectors';
import * as actions from '@/features/missions/actions/run';
import { createDummyFlightLogFileName } from '@/features/missions/rules/flights/dummyFlightLog';
import { flightOf, hasFlag, type MissionRun } from '../../rules/missionRun';

/** Records a made-up flight log, so that an organisation can try out how logs are collected. */
export const TestLoggingButton = ({ run, isInFlight }: { run: MissionRun; isInFlight?: boolean }) => {
  const dispatch = useDispatch();
  const isRecording = Boolean(useSelector(getDummyFlightLogging));
  const { id, unsavedId } = flightOf(run);
  const sortieId = id ?? unsavedId;
  if (!hasFlag(run, FeatureFlag.DUMMY_LOG_FILES) || sortieId === undefined) return null;

  const start = () => {
    dispatch(actions.startDummyFlightLogging(run.result.id, sortieId, createDummyFlightLogFileName()));
    // During the flight the stopwatch asks for each row of the log.
    if (!isInFlight) dispatch(actions.startingDummyFlightLogging());
  };
  return (
    <Button
      title={isRecording ? 'Logging' : 'Start flight logging'}
      color={appColors.flyingColor}
      autoHeight
      hitSlop={10}
      onPress={isRecording ? () => dispatch(actions.stopDummyFlightLogging()) : start}
      style={styles.button}
      titleStyle={styles.title}
    />
  );
};

const styles = StyleSheet.create({
  button: {
    alignSelf: 'flex-end',
    height: moderateScale(30),
    paddingVertical: 0,
    paddingHorizontal: moderateScale(10),
  },
  title: { fontSize: moderateScale(12), fontWeight: 'normal' },
});
