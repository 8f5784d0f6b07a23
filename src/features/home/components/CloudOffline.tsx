import { StyleSheet, View } from 'react-native';
import { OfflineCloudBlack, OfflineCloudShadow } from '@/assets/imgs/offline/OfflineCloud';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

type Props = {
  isVisible?: boolean;
  /** Draws a dark disc behind the cloud. */
  background?: boolean;
  size?: number;
  isBlack?: boolean;
};

/** A cloud icon for data that exists only on this device, or for features that work without a connection. */
export const CloudOffline = ({ isVisible = true, background = true, size = moderateScale(40), isBlack }: Props) => {
  if (!isVisible) return null;
  const Cloud = isBlack ? OfflineCloudBlack : OfflineCloudShadow;
  const disc = {
    width: size,
    height: size,
    borderRadius: size / 2,
    backgroundColor: background ? appColors.black : appColors.transparent,
  };
  return (
    <View style={styles.badge}>
      <View style={[styles.disc, disc]} />
      <Cloud
        width={size * 0.8}
        height={size * 0.8}
        style={[styles.cloud, { top: moderateScale(size * 0.2) }]}
        label="Offline"
      />
    </View>
  );
};

const styles = StyleSheet.create({
  badge: { alignItems: 'center' },
  disc: { opacity: 0.5, overflow: 'hidden' },
  cloud: { position: 'absolute' },
});
