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
  /** Of the flying or the post-flight step, without the entries of other RPAs. */
  documentation: StepDocumentation | null | undefined;
  iconBackgroundColor: string;
  /** Begins with the flight's duration, which the crew may set by hand. */
  hasPostFlightDurationEdit?: boolean;
};

const CurrentDuration = () => {
  const dispatch = useDispatch();
  const missionId = useSelector(getCurrentMissionId);
  const flight = useSelector(getCurrentSortie);
  if (missionId === null || flight.number === null) return null;
  return (
    <DurationEditor
      // What is typed for one flight must not go to another that has come meanwhile.
      key={flight.unsavedId ?? flight.id}
      duration={getDuration(flight)}
      color={appColors.onGroundColor}
      onSave={(duration) => dispatch(updateSortieDetails(missionId, flight.number, { duration }))}
    />
  );
};

/** What is to be filled in for the current flight, in the air and after it. */
export const PostFlightDocumentationList = ({ documentation, iconBackgroundColor, ...props }: Props) => (
  <View style={styles.list}>
    {props.hasPostFlightDurationEdit && <CurrentDuration />}
    <DocumentationList stepDocumentation={documentation} iconBackgroundColor={iconBackgroundColor} />
  </View>
);

const styles = StyleSheet.create({ list: { width: '100%', gap: moderateScale(15) } });
