import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { commonFonts } from '@/components/styles/fonts';
import { logException } from '@/core/logging';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { PermissionListItem } from '@/features/device/types';
import { alerts } from '@/platform/alerts';
import { deviceInfo } from '@/platform/deviceInfo';
import { requestListedPermission } from '../service/requestListedPermission';

type Props = {
  items: PermissionListItem[];
  specialItems: PermissionListItem[];
  /** Called after one of the permissions in `items` has been requested. */
  callback: () => void;
};

/** Explains the permission on iOS and returns whether to request it. On Android, each request explains itself. */
const explain = async (name: string): Promise<boolean> => {
  if (deviceInfo.os !== 'ios') return true;
  const message = `Aerowynd needs ${name.toLowerCase()} access to enable this feature.`;
  const answer = await alerts.show(name, message, [{ text: 'Not Now', style: 'cancel' }, { text: 'Continue' }]);
  return answer === 'Continue';
};

type RowProps = { item: PermissionListItem; iconFamily: string; onPress: () => Promise<void> };

const Row = ({ item: { name, value }, iconFamily, onPress }: RowProps) => {
  const isGranted = value === 'granted';
  const shownName = name === 'POST NOTIFICATIONS' ? 'PUSH NOTIFICATIONS' : name;
  return (
    <View style={styles.row}>
      <Text style={styles.name}>{shownName}</Text>
      <IconButton
        type={iconFamily}
        name={isGranted ? 'check' : 'chevron-right'}
        accessibilityLabel={`${shownName}: ${isGranted ? 'granted' : 'allow'}`}
        backgroundColor={isGranted ? appColors.brandPrimaryDarker : appColors.gray2Half}
        onPress={() => onPress().catch((failure) => logException(failure, 'PermissionPostLogin'))}
      />
    </View>
  );
};

export const PermissionPostLogin = ({ items, specialItems, callback }: Props) => {
  const requestSpecial = async ({ name, request }: PermissionListItem) => {
    if (await explain(name)) await request();
  };
  const requestItem = async (item: PermissionListItem) => {
    if (item.value === 'granted' || !(await explain(item.name))) return;
    await requestListedPermission(item).finally(callback);
  };
  return (
    <View>
      {specialItems.map((item) => (
        <Row key={item.key} item={item} iconFamily="FontAwesome6" onPress={() => requestSpecial(item)} />
      ))}
      <View style={styles.divider} />
      {items.map((item) => (
        <Row key={item.key} item={item} iconFamily="FontAwesome" onPress={() => requestItem(item)} />
      ))}
    </View>
  );
};

const styles = StyleSheet.create({
  row: { minHeight: moderateScale(56), flexDirection: 'row', alignItems: 'center', gap: moderateScale(12) },
  name: { ...commonFonts.textMediumDp18Default, flex: 1, color: appColors.overDueGrey },
  divider: { height: 1, backgroundColor: '#d4d4d4' },
});
