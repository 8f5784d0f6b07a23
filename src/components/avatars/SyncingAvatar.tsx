import type { ReactNode } from 'react';
import { View } from 'react-native';

/** The round frame of an avatar. */
export const SyncingAvatar = ({ size, children }: { size: number; children?: ReactNode }) => (
  <View
    style={{
      width: size,
      height: size,
      borderRadius: size / 2,
      overflow: 'hidden',
      alignItems: 'center',
      justifyContent: 'center',
    }}
  >
    {children}
  </View>
);
