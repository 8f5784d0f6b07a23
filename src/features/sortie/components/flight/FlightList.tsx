import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { FlightRecordsButton, ItemButton } from '@/components/buttons';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { FlightLogPermissions } from '@/features/flightLogs/components/FlightLogPermissions';
import { getStoredSortieFlightLogs, getUnassociatedFlightLogsForCurrentMission } from '@/features/flightLogs/selectors';
import { formatFlightDuration } from '@/features/missions/rules/flights/durations';
import type { MissionId, Sortie } from '@/features/missions/types';
import { isFlightManuallyAdded } from '../../rules/flightRecordStep';
import { formatFlightTitle } from '../../rules/formatters';

export type FlightListProps = {
  missionId: MissionId;
  /** The highest number first. */
  currentMissionSorties: Sortie[];
  /** Called with the flight's index in that list, or -1 to add a missing flight. */
  onNavToFlightRecordsView: (index: number) => void;
};

type Props = FlightListProps & { isSearching: boolean; onPermissionGranted: () => void };

export const FlightList = ({ missionId, currentMissionSorties, onNavToFlightRecordsView, ...search }: Props) => {
  const logs = useSelector(getStoredSortieFlightLogs).filter((log) => log.missionId === missionId && log.sortieId);
  const unassociated = useSelector(getUnassociatedFlightLogsForCurrentMission).length;
  // A log that was found before the flight reached the server contains the id that the device gave the flight.
  const countLogs = ({ id, unsavedId }: Sortie) =>
    logs.filter(({ sortieId }) => sortieId === id || sortieId === unsavedId).length;
  return (
    <View style={styles.panel}>
      <ScrollView contentContainerStyle={styles.list}>
        <FlightLogPermissions onPermissionGranted={search.onPermissionGranted} />
        {search.isSearching && <Text style={styles.note}>Searching for logs...</Text>}
        {unassociated > 0 && <Text style={styles.note}>{`${unassociated} unassociated flight logs`}</Text>}
        {currentMissionSorties.map((sortie, index) => (
          <FlightRecordsButton
            key={sortie.unsavedId ?? sortie.id ?? sortie.number}
            title={formatFlightTitle(sortie)}
            subtitle={`Duration ${formatFlightDuration(sortie)}`}
            flightLogCount={countLogs(sortie)}
            isManuallyAdded={isFlightManuallyAdded(sortie)}
            onPress={() => onNavToFlightRecordsView(index)}
          />
        ))}
      </ScrollView>
      <View style={styles.list}>
        <ItemButton
          name="Add a Missing Flight"
          initialIcon="plus-circle"
          type="Feather"
          backgroundColor={appColors.missionPlanning.activeIconBGColor}
          onPress={() => onNavToFlightRecordsView(-1)}
        />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  panel: { flex: 1, borderRadius: moderateScale(10), backgroundColor: appColors.white, overflow: 'hidden' },
  list: { padding: moderateScale(10), gap: moderateScale(10) },
  note: { ...commonFonts.textRegularDp14Black, textAlign: 'center' },
});
