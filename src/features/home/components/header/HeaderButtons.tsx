import { StyleSheet, View } from 'react-native';
import { BackButton } from '@/components/buttons/BackButton';
import { appColors } from '@/core/palette';
import { NotificationBell } from './NotificationBell';

type Props = {
  /** Without it, there is no "Back". */
  onBack?: () => void;
  isBackDisabled?: boolean;
  /** Without it, the notification bell is hidden. */
  onBellPress?: () => void;
};

/** The buttons at the left of a home screen's header. */
export const HeaderButtons = ({ onBack, isBackDisabled, onBellPress }: Props) => (
  <View style={styles.buttons}>
    {onBack && (
      <BackButton fades color={appColors.gray1} disabled={isBackDisabled} onPress={onBack} style={styles.back} />
    )}
    {onBellPress && <NotificationBell onPress={onBellPress} />}
  </View>
);

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', alignItems: 'center' },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
