import { Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { commonOptionLabelFulfilled, commonOptionSubLabelFulfilled } from '@/components/styles/fonts';
import { getNetworkConnected } from '@/features/device/selectors';
import { getRegisterStatusCustomStyle, getRegisterStatusLabel } from '../../rules/registerStatuses';
import { getPersonnelMissionRegisterFetchError, getPersonnelMissionRegisterStatuses } from '../../selectors';
import { styles } from '../styles';

/** A pilot's register status for this mission. Shows nothing until the registers have answered. */
export const CrewRegisterStatus = ({ personId }: { personId: number }) => {
  const entry = useSelector(getPersonnelMissionRegisterStatuses).find(({ entityId }) => entityId === personId);
  const isConnected = useSelector(getNetworkConnected);
  const hasFetchError = useSelector(getPersonnelMissionRegisterFetchError);
  if (!entry) return null;

  const fetched = { isConnected: Boolean(isConnected), hasFetchError };
  const { icon, colors } = getRegisterStatusCustomStyle(entry, fetched);
  return (
    <View style={styles.item}>
      <View style={styles.itemText}>
        <Text style={commonOptionLabelFulfilled}>{getRegisterStatusLabel(entry, fetched)}</Text>
        <Text style={commonOptionSubLabelFulfilled}>Register Status</Text>
      </View>
      <CircularIcon isFulfilled name={icon} type="FontAwesome6" {...colors} style={styles.itemIcon} />
    </View>
  );
};
