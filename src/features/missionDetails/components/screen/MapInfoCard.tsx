import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import type { MapLayersInfo } from '@/features/airspace/types';
import { renderMapLayerFeaturesWithNotices } from '@/features/map/components/info/featureInfo';
import { getMapDataLayers } from '@/features/map/selectors/mapStyle';

type Props = { mapLayerFeatures: MapLayersInfo; onClose: () => void };

/** Information about the place on the map that was tapped. */
export const MapInfoCard = ({ mapLayerFeatures, onClose }: Props) => {
  const { isLandscape } = useWindow();
  const mapDataLayers = useSelector(getMapDataLayers);
  const features = renderMapLayerFeaturesWithNotices({ mapDataLayers, mapLayerFeatures, isLandscape });
  return (
    <View style={styles.place}>
      <View style={[styles.card, isLandscape && styles.columns]}>
        {isLandscape && <View style={styles.features}>{features}</View>}
        <View style={[styles.column, isLandscape && styles.side]}>
          <Text accessibilityRole="header" style={[commonFonts.textBoldDp18Black, styles.heading]}>
            Map Info
          </Text>
          {!isLandscape && <View style={styles.features}>{features}</View>}
          <TouchableOpacity accessibilityRole="button" onPress={onClose} style={styles.close}>
            <Text style={commonFonts.textMediumDp16White}>Close</Text>
          </TouchableOpacity>
        </View>
      </View>
    </View>
  );
};

const GAP = moderateScale(12);

const styles = StyleSheet.create({
  place: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    padding: GAP,
    pointerEvents: 'box-none',
  },
  card: {
    maxWidth: '100%',
    maxHeight: '100%',
    padding: GAP,
    gap: GAP,
    borderRadius: GAP,
    backgroundColor: appColors.white,
    ...elevationShadowStyle(7),
  },
  columns: { flexDirection: 'row' },
  column: { flexShrink: 1, justifyContent: 'space-between', gap: GAP },
  side: { flexShrink: 0, width: moderateScale(140) },
  features: { flexShrink: 1, overflow: 'hidden' },
  heading: { textAlign: 'center', paddingBottom: GAP, borderBottomWidth: 1, borderColor: appColors.separatingLine },
  close: {
    minHeight: moderateScale(44),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: moderateScale(6),
    backgroundColor: appColors.buttonColor,
  },
});
