import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getKnownSignoffs } from '@/features/maintenance/selectors';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { MultiplePickersWithSearch } from '@/features/sortie/components/pickers/MultiplePickersWithSearch';
import type { PickerEntry } from '@/features/sortie/rules/pickerEntries';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { getRegisterStatusCustomStyle, getRegisterStatusLabel } from '../../rules/registerStatuses';
import { getPlanningMissionWorkflowVersionId, getRpaRegisterFetchError, getRpaRegisterStatuses } from '../../selectors';
import { RegisterFetchScope } from '../../types';

type Props = {
  /** May be a new array at each render. */
  dataList: (PickerEntry & { id: number })[];
  /** The ids come in the order of the names, not in that of the selection. */
  onDone: (ids: number[]) => void;
  onCancel: () => void;
  viewOnly?: boolean;
  activeTheme?: string;
};

/** Fetches the register statuses of all offered RPAs, and again when the workflow changes. */
const useRegisterFetch = (offered: Props['dataList']) => {
  const dispatch = useDispatch();
  const versionId = useSelector(getPlanningMissionWorkflowVersionId);
  const ids = JSON.stringify(offered.flatMap(({ id, excluded }) => (excluded ? [] : id)));
  useEffect(() => {
    const request = { rpaIds: JSON.parse(ids), scope: RegisterFetchScope.RPA };
    dispatch(initiateFetchRegisterStatuses(versionId ? { ...request, forceRefetch: true } : request));
  }, [dispatch, ids, versionId]);
};

/** The picker for a plan's RPAs, each with its register status. The parent renders it only while it is open. */
export const RpaPickersWithSearch = ({ onDone, ...picker }: Props) => {
  const isConnected = useSelector(getNetworkConnected);
  const isLoading = useSelector(getPlanMissionLoadingRegisters);
  const statuses = useSelector(getRpaRegisterStatuses);
  const fetched = { isConnected, hasFetchError: useSelector(getRpaRegisterFetchError) };
  useRegisterFetch(picker.dataList);

  const getNote = ({ id }: PickerEntry) => {
    const entry = statuses.find(({ entityId }) => entityId === id);
    const status = entry && 'registerStatus' in entry ? entry.registerStatus : null;
    const { colors } = getRegisterStatusCustomStyle(status, fetched);
    const text = isConnected && isLoading && !entry ? 'Checking...' : getRegisterStatusLabel(status, fetched);
    return { text, color: colors.fulfilledBackgroundColor };
  };

  return (
    <MultiplePickersWithSearch
      {...picker}
      isVisible={SortieConfigCategory.RPA}
      getNote={getNote}
      currentMissionServiceabilitySignoffList={useSelector(getKnownSignoffs)}
      onDone={(ids) => onDone(ids.map(Number))}
    >
      {isConnected && isLoading && (
        // Covers only the middle of the picker, so that the crew can still leave it if a register is slow to answer.
        <View style={styles.cover}>
          <LoadingScreen
            icon="drone"
            text="Checking Register Status..."
            statusColor={appColors.missionPlanning.activeIconBGColor}
          />
        </View>
      )}
    </MultiplePickersWithSearch>
  );
};

const styles = StyleSheet.create({
  cover: { position: 'absolute', top: '30%', bottom: '30%', left: '25%', right: '25%' },
});
