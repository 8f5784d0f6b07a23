import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { DocumentationList } from '@/features/documentation/components/lists/DocumentationList';
import type { StepDocumentation } from '@/features/documentation/types';
import { updateSortieDetails } from '@/features/missionDetails/actions/flights';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getDuration } from '../../rules/durationKeys';
import { DurationEditor } from './DurationEditor';

type Props = {
  /** The documentation of the flying or the post-flight step, without the entries for other RPAs. */
  documentation: StepDocumentation | null | undefined;
  iconBackgroundColor: string;
  /** Shows the flight's duration first, which the crew can correct. */
  hasPostFlightDurationEdit?: boolean;
};

const CurrentDuration = () => {
  const dispatch = useDispatch();
  const missionId = useSelector(getCurrentMissionId);
  const flight = useSelector(getCurrentSortie);
  if (missionId === null || flight.number === null) return null;
  return (
    <DurationEditor
      // The key closes the editor when a new flight starts, so that the duration is not saved for the wrong flight.
      key={flight.unsavedId ?? flight.id}
      duration={getDuration(flight)}
      color={appColors.onGroundColor}
      onSave={(duration) => dispatch(updateSortieDetails(missionId, flight.number, { duration }))}
    />
  );
};

/** The forms and photos that the crew has to complete for the current flight, during and after it. */
export const PostFlightDocumentationList = ({ documentation, iconBackgroundColor, ...props }: Props) => (
  <View style={styles.list}>
    {props.hasPostFlightDurationEdit && <CurrentDuration />}
    <DocumentationList stepDocumentation={documentation} iconBackgroundColor={iconBackgroundColor} />
  </View>
);

const styles = StyleSheet.create({ list: { width: '100%', gap: moderateScale(15) } });
