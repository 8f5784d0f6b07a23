import { View } from 'react-native';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { Avatar } from '../../avatars/Avatar';
import { SyncingAvatar } from '../../avatars/SyncingAvatar';
import { CustomSpinningIcon, SpinningIcon } from '../../icons/SpinningIcon';
import { FadeInView } from '../../panels/FadeInView';
import type { Entry } from '../entry';

export const entry: Entry = {
  name: 'Avatar',
  states: {
    'no picture to be had': <Avatar size={64} type={AVATAR_TYPE.PROFILE} specificOrgId="INVALID" />,
    'organisation 1': (
      <SyncingAvatar size={64}>
        <Avatar size={64} type={AVATAR_TYPE.ORGANISATION} specificOrgId={1} />
      </SyncingAvatar>
    ),
    'spinning icons': (
      <View style={{ flexDirection: 'row', gap: 16, padding: 8 }}>
        <SpinningIcon />
        <SpinningIcon size={40} color="black" />
        <CustomSpinningIcon name="atom" type="FontAwesome5" style={{ color: 'purple', fontSize: 40 }} />
      </View>
    ),
    'fades in': <FadeInView opacity={1} duration={1000} style={{ width: 64, height: 64, backgroundColor: 'black' }} />,
  },
};
