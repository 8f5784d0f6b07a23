import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { getAllUserNotifications } from '@/features/notifications/selectors';
import { useHeaderSizes } from './useHeaderSizes';

export const NotificationBell = ({ onPress }: { onPress: () => void }) => {
  const hasUnread = useSelector(getAllUserNotifications).some(({ read }) => !read);
  const { avatar, icon } = useHeaderSizes();
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={hasUnread ? 'Notifications, some unread' : 'Notifications'}
      onPress={onPress}
      style={[styles.badge, { width: avatar, height: avatar, borderRadius: avatar / 2 }]}
    >
      <IconFA
        type="FontAwesome6"
        name="bell"
        size={icon}
        color={hasUnread ? appColors.brandPrimaryDarker : appColors.gray3}
      />
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  badge: { opacity: 0.85, alignItems: 'center', justifyContent: 'center', backgroundColor: appColors.white },
});
