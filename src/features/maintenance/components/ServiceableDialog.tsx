import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { commonFonts } from '@/components/styles/fonts';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { fullNameOf } from '@/core/general';
import { moderateScale } from '@/core/sizes';
import { getAuthUser } from '@/features/login/selectors';
import { SignoffDialog } from './SignoffDialog';

export const ServiceableDialog = ({ onConfirm, onClose }: { onConfirm: () => void; onClose: () => void }) => {
  const user = useSelector(getAuthUser);
  return (
    <SignoffDialog
      header="SERVICEABLE"
      body="I certify that to the best of my ability, my assessment is that this RPA remains safe to fly and does not require examination"
      highlight={
        <View style={styles.signer}>
          <Avatar type={AVATAR_TYPE.PROFILE} userId={user?.id} size={moderateScale(50)} />
          <Text style={styles.name}>{fullNameOf(user)}</Text>
        </View>
      }
      onRightButtonPress={onConfirm}
      onCloseModal={onClose}
    />
  );
};

const styles = StyleSheet.create({
  signer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: moderateScale(12),
    marginTop: moderateScale(20),
  },
  name: { ...commonFonts.textBoldDp18Black, flexShrink: 1 },
});
