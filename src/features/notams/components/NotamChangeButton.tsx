import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { alerts } from '@/platform/alerts';
import { changeMissionNotam } from '../actions';
import { getNotamTitle } from '../rules/labels';
import { toNotamId } from '../rules/toNotamIds';
import type { MissionNotam, NotamChange } from '../types';
import { SPACE } from './styles';

type Props = {
  missionId: number;
  notam: MissionNotam;
  isOnMission: boolean;
  isBusy: boolean;
  isOnline: boolean;
  themeColor: string;
};

export const NotamChangeButton = ({ missionId, notam, isOnMission, isBusy, isOnline, themeColor }: Props) => {
  const dispatch = useDispatch();
  const title = getNotamTitle(notam);
  if (isBusy)
    return (
      <View accessible accessibilityRole="progressbar" accessibilityLabel={`Changing ${title}`} style={styles.place}>
        <SpinningIcon />
      </View>
    );

  const send = (change: NotamChange) => dispatch(changeMissionNotam(missionId, change, toNotamId(notam)));
  const askToRemove = () =>
    alerts.show('Remove NOTAM?', `${title} will be removed from this mission.`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Remove', style: 'destructive', onPress: () => send('remove') },
    ]);
  const text = isOnMission ? 'Remove' : 'Add';
  const liveColor = isOnMission ? appColors.requiredTextColor : themeColor;
  const color = isOnline ? liveColor : appColors.gray3;
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={`${text} ${title}`}
      disabled={!isOnline}
      onPress={isOnMission ? askToRemove : () => send('add')}
      style={[styles.place, styles.button, { borderColor: color }]}
    >
      <Text style={[commonFonts.textBoldDp14Black, { color }]}>{text}</Text>
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  place: { minWidth: moderateScale(84), height: moderateScale(42), alignItems: 'center', justifyContent: 'center' },
  button: { paddingHorizontal: SPACE, borderWidth: 2, borderRadius: SPACE },
});
