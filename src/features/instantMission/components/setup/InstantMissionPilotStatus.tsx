import { Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getRegisterStatusCustomStyle, getRegisterStatusLabel } from '@/features/planMission/rules/registerStatuses';
import { getPersonnelMissionRegisterFetchError } from '@/features/planMission/selectors';
import { getPilotStatuses, getUserId } from '../selectors';
import { shared } from '../styles';

export const InstantMissionPilotStatus = () => {
  const userId = useSelector(getUserId);
  const entry = useSelector(getPilotStatuses).find(({ entityId }) => entityId === userId);
  const isConnected = useSelector(getNetworkConnected);
  const hasFetchError = useSelector(getPersonnelMissionRegisterFetchError);
  const isLoading = useSelector(getPlanMissionLoadingRegisters);
  const fetched = { isConnected, hasFetchError };
  const { icon, colors } = getRegisterStatusCustomStyle(entry, fetched);
  const size = moderateScale(16);
  return (
    <View style={[shared.row, { minHeight: 2 * size }]}>
      <Text style={shared.label}>Pilot Status</Text>
      <Text style={[commonFonts.textRegularDp16Black, shared.fill, { textAlign: 'right' }]}>
        {isConnected && isLoading && !entry ? 'Checking...' : getRegisterStatusLabel(entry, fetched)}
      </Text>
      {isConnected && isLoading ? (
        <SpinningIcon size={moderateScale(26)} color={appColors.gray3} />
      ) : (
        <CircularIcon isFulfilled type="FontAwesome6" name={icon} {...colors} radius={size} iconSize={size} />
      )}
    </View>
  );
};
