import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { moderateScale } from '@/core/sizes';
import { updateFlightIssues } from '@/features/missionDetails/actions/flights';
import { toOpened } from '@/features/missions/rules/flights/sortieTwins';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { KeyboardAwareScrollView } from '@/platform/keyboard/KeyboardAwareScrollView';
import { IncidentOrAccidentContent } from '../components/notes/IncidentOrAccidentContent';
import { InterruptionContent } from '../components/notes/InterruptionContent';
import { OptionCard } from '../components/notes/OptionCard';
import { FLIGHT_NOTE_TEXTS } from '../rules/flightNotes';
import { FlightIssueStatus, type FlightNoteProperties } from '../types';

const { NO_ISSUES, INTERRUPTIONS, INCIDENTS_OR_ACCIDENTS } = FlightIssueStatus;

/** The pilot records how the current flight went. */
export const FlightNotesView = () => {
  const dispatch = useDispatch();
  const window = useWindow();
  const missionId = useSelector(getCurrentMissionId);
  const [flight] = useState(useSelector(getCurrentSortie));
  const [isInterruptionCollapsed, setInterruptionCollapsed] = useState(true);
  const [isIncidentCollapsed, setIncidentCollapsed] = useState(true);
  useGoBackOnBackButton();

  const save = (note: FlightNoteProperties) => {
    if (missionId !== null) dispatch(updateFlightIssues(missionId, note, toOpened(flight)));
  };
  const option = (status: FlightIssueStatus) => ({
    label: FLIGHT_NOTE_TEXTS[status].label,
    isSelected: flight.flightIssueStatus === status,
  });

  return (
    <Container>
      <NavigationBar window={window} onBack={goBack} />
      <KeyboardAwareScrollView contentContainerStyle={styles.options}>
        <OptionCard {...option(NO_ISSUES)} onPress={() => save({ flightIssueStatus: NO_ISSUES })} />
        <OptionCard
          {...option(INTERRUPTIONS)}
          isCollapsed={isInterruptionCollapsed}
          onPress={() => setInterruptionCollapsed(!isInterruptionCollapsed)}
        />
        <InterruptionContent isCollapsed={isInterruptionCollapsed} onPress={save} />
        <OptionCard
          {...option(INCIDENTS_OR_ACCIDENTS)}
          isCollapsed={isIncidentCollapsed}
          onPress={() => setIncidentCollapsed(!isIncidentCollapsed)}
        />
        <IncidentOrAccidentContent isCollapsed={isIncidentCollapsed} onPress={save} />
      </KeyboardAwareScrollView>
    </Container>
  );
};

const styles = StyleSheet.create({ options: { paddingVertical: moderateScale(12), gap: moderateScale(12) } });
