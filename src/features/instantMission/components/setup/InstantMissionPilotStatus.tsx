import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getRegisterStatusCustomStyle, getRegisterStatusLabel } from '@/features/planMission/rules/registerStatuses';
import {
  getCurrentPlanningDetails,
  getPersonnelMissionRegisterFetchError,
  getPersonnelMissionRegisterStatuses,
} from '@/features/planMission/selectors';
import { initiateFetchRegisterStatusesInstantMission } from '../../actions';
import { getIsRunning, getUserId } from '../selectors';
import { shared } from '../styles';

export const InstantMissionPilotStatus = () => {
  const dispatch = useDispatch();
  const userId = useSelector(getUserId);
  const orgId = useSelector(getSelectedOrg);
  const planningDetails = useSelector(getCurrentPlanningDetails);
  const entry = useSelector(getPersonnelMissionRegisterStatuses).find(({ entityId }) => entityId === userId);
  const isConnected = useSelector(getNetworkConnected);
  const hasFetchError = useSelector(getPersonnelMissionRegisterFetchError);
  const isLoading = useSelector(getPlanMissionLoadingRegisters);
  const isWanted = !useSelector(getIsRunning) && isConnected && (hasFetchError || !entry);

  // Not after each answer: one that lacks the user would be asked for again without end.
  useEffect(() => {
    if (isWanted) dispatch(initiateFetchRegisterStatusesInstantMission());
  }, [dispatch, isWanted, orgId, userId, planningDetails]);

  const fetched = { isConnected, hasFetchError };
  const { icon, colors } = getRegisterStatusCustomStyle(entry, fetched);
  const size = moderateScale(16);
  return (
    <View style={[shared.row, { minHeight: 2 * size }]}>
      <Text style={shared.label}>Pilot Status</Text>
      <Text style={[commonFonts.textRegularDp16Black, shared.fill, { textAlign: 'right' }]}>
        {getRegisterStatusLabel(entry, fetched)}
      </Text>
      {isConnected && isLoading ? (
        <SpinningIcon size={moderateScale(26)} color={appColors.gray3} />
      ) : (
        <CircularIcon isFulfilled type="FontAwesome6" name={icon} {...colors} radius={size} iconSize={size} />
      )}
    </View>
  );
};
