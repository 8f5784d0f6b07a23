import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Carousel } from '@/components/panels/Carousel';
import { divideTime } from '@/core/durations';
import { appColors } from '@/core/palette';
import type { MissionId, Sortie } from '@/features/missions/types';
import { DurationEditor } from '@/features/sortie/components/duration/DurationEditor';
import { getDuration } from '@/features/sortie/rules/durationKeys';
import { storeManualDurationBuffer } from '../actions';
import { CONFIGURATION_NAMES, FLIGHT_NOTE, NEW_FLIGHT } from '../rules/amendment';
import { getManualDurationBuffer } from '../selectors';
import { FlightNotePanel } from './FlightNotePanel';
import { FlightRecordSortiePanel } from './FlightRecordSortiePanel';
import { CARD_SHARE, CardButton, RecordCard } from './RecordCard';

export const AMENDMENT_COLOR = appColors.missionPlanning.activeIconBGColor;

type Props = {
  missionId: MissionId;
  flight: Sortie;
  /** The name of the card to show first. */
  priorityCardName?: string;
  onSplitPress: () => void;
};

/** The cards for correcting a flight. They only write to the buffer; the flight changes when the user saves. */
export const FlightEditingPanels = ({ missionId, flight, priorityCardName = '', onSplitPress }: Props) => {
  const dispatch = useDispatch();
  const manualDuration = useSelector(getManualDurationBuffer);
  const [index, setIndex] = useState(CONFIGURATION_NAMES.includes(priorityCardName) ? 1 : 0);
  const isAddingNewFlightNote = priorityCardName === FLIGHT_NOTE;

  return (
    <Carousel index={index} onIndexChange={setIndex} cardShare={CARD_SHARE} style={styles.row}>
      {!isAddingNewFlightNote && (
        <RecordCard title="Duration" color={AMENDMENT_COLOR}>
          <View style={styles.duration}>
            <DurationEditor
              showUnits
              duration={manualDuration ?? getDuration(flight)}
              color={AMENDMENT_COLOR}
              onSave={(seconds) => dispatch(storeManualDurationBuffer(divideTime(seconds)))}
            />
          </View>
          <CardButton name="Split this Flight" onPress={onSplitPress} />
        </RecordCard>
      )}
      {!isAddingNewFlightNote && (
        <RecordCard title="Configuration" color={AMENDMENT_COLOR}>
          <FlightRecordSortiePanel missionId={missionId} flight={flight} isNew={priorityCardName === NEW_FLIGHT} />
        </RecordCard>
      )}
      <RecordCard title="Flight Note" color={AMENDMENT_COLOR}>
        <FlightNotePanel storedNote={flight.notes} color={AMENDMENT_COLOR} startsOpen={isAddingNewFlightNote} />
      </RecordCard>
    </Carousel>
  );
};

const styles = StyleSheet.create({
  row: { flexGrow: 1 },
  duration: { flexGrow: 1, justifyContent: 'center' },
});
