import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { moderateScale } from '@/core/sizes';
import { getOrgDetailsLoadingIds, makeGetPlanMissionOrgStatus } from '@/features/asyncState/selectors';
import { pilotChangesOrganisation } from '@/features/missions/actions/list';
import { getOrgUpdatedAt, getSelectedOrg } from '@/features/missions/selectors/list';
import type { Organisation } from '@/features/organisations/types';
import type { RootState } from '@/store/rootState';

type Props = { organisation: Organisation; onClosePress: () => void };

export const OrgSwitcherItem = ({ organisation: { id, name }, onClosePress }: Props) => {
  const dispatch = useDispatch();
  const selectedOrg = useSelector(getSelectedOrg);
  const isSelected = id === selectedOrg;
  const isLoading = useSelector(getOrgDetailsLoadingIds).includes(id);
  const hasFailed = useSelector(makeGetPlanMissionOrgStatus(id)).status === 'error' && !isLoading;
  const isHeld = useSelector((state: RootState) => getOrgUpdatedAt(state, id)) !== null;
  const isWaiting = isLoading && !isSelected;
  const isBarred = isWaiting && !isHeld;

  const onPress = () => {
    if (!isSelected) dispatch(pilotChangesOrganisation(id, selectedOrg));
    onClosePress();
  };

  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={hasFailed ? `${name}, failed to sync` : name}
      aria-selected={isSelected}
      aria-current={isSelected} // browsers ignore `aria-selected` on a button
      disabled={isBarred}
      onPress={onPress}
      style={[styles.row, isSelected && styles.selected, isBarred && styles.barred]}
    >
      <Avatar type={AVATAR_TYPE.ORGANISATION} size={moderateScale(36)} specificOrgId={id} />
      <Text numberOfLines={3} style={styles.name}>
        {name}
      </Text>
      {isWaiting && <ActivityIndicator size="small" color="#999" accessibilityLabel="Loading" />}
      {hasFailed && <IconFA type="FontAwesome6" name="triangle-exclamation" size={moderateScale(18)} color="#E67E22" />}
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: moderateScale(10),
    minHeight: moderateScale(52),
    paddingHorizontal: moderateScale(14),
    paddingVertical: moderateScale(6),
  },
  selected: { backgroundColor: '#505050' },
  barred: { opacity: 0.5 },
  name: { ...commonFonts.textMediumDp16White, flex: 1 },
});
