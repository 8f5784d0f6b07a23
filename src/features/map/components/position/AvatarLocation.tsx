import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { useGeolocationService } from '@/features/device/components/useGeolocationService';
import { getAuthUser } from '@/features/login/selectors';
import { map } from '@/platform/map';

export const UserLocationAvatar = ({ userId }: { userId: number }) => (
  <View style={styles.frame}>
    <Avatar type={AVATAR_TYPE.PROFILE} userId={userId} size={moderateScale(34)} />
  </View>
);

/** The user's photo at the position of the device. Use it inside a map. */
export const AvatarLocation = ({ isAvatar = true }: { isAvatar?: boolean }) => {
  const userId = useSelector(getAuthUser)?.id;
  const { hasValidLocation, coordinate } = useGeolocationService();
  if (!isAvatar || !userId || !hasValidLocation || !coordinate) return null;
  return (
    <map.Annotation id="userAvatarLocation" position={coordinate}>
      <UserLocationAvatar userId={userId} />
    </map.Annotation>
  );
};

const SIZE = moderateScale(40);

const styles = StyleSheet.create({
  frame: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.white,
  },
});
