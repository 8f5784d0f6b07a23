import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { HtmlText } from '@/components/texts/HtmlText';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { MapLayersInfo } from '@/features/airspace/types';
import { Notices } from '@/features/notices/components/Notices';
import type { Notice } from '@/features/notices/types';
import { type FeatureProperties, getFeatureHtml, isNoticeFeature } from '../../rules/featureInfo';
import type { MapDataLayer } from '../../types';

export type MapLayerFeaturesInput = {
  mapDataLayers: MapDataLayer[];
  /** The features that were tapped. */
  mapLayerFeatures?: MapLayersInfo | null;
  isLandscape: boolean;
  airspaceNotices?: Notice[];
};

const TAGS = {
  div: commonFonts.textMediumDp12Gray3,
  h5: { ...commonFonts.textBoldDp14Gray1, marginTop: 0, marginBottom: moderateScale(4) },
  p: { marginTop: 0, marginBottom: moderateScale(4) },
};

export const getReadableHTML = (mapDataLayers: MapDataLayer[], properties: FeatureProperties) => {
  const html = getFeatureHtml(mapDataLayers, properties);
  return html ? <HtmlText html={html} tagsStyles={TAGS} width={moderateScale(220)} /> : null;
};

export const maybeRenderFeatureInfoByTemplate = (
  mapDataLayers: MapDataLayer[],
  properties: FeatureProperties,
  index: number,
) => {
  const html = getReadableHTML(mapDataLayers, properties);
  return (
    html && (
      <View key={index} style={styles.card}>
        {html}
      </View>
    )
  );
};

type PanelProps = MapLayerFeaturesInput & { style?: StyleProp<ViewStyle>; children?: ReactNode };

const Panel = ({ mapDataLayers, mapLayerFeatures, isLandscape, airspaceNotices, style, children }: PanelProps) => {
  const { width, height } = useWindow();
  const size = { maxHeight: height * 0.68, width: width * (isLandscape ? 0.37 : 0.75) };
  return (
    <ScrollView nestedScrollEnabled style={[styles.panel, size, style]} contentContainerStyle={styles.content}>
      {mapLayerFeatures ? (
        mapLayerFeatures.properties?.map((properties, index) =>
          maybeRenderFeatureInfoByTemplate(mapDataLayers, properties, index),
        )
      ) : (
        <Text style={styles.hint}>
          {airspaceNotices?.length
            ? 'Other map layer information not available'
            : 'Tap on the map to get the airspace layer information'}
        </Text>
      )}
      {children}
    </ScrollView>
  );
};

export const renderMapLayerFeatures = (input: MapLayerFeaturesInput) => <Panel {...input} />;

export const renderMapLayerFeaturesWithNotices = (input: MapLayerFeaturesInput) => {
  const hasNotices = Boolean(
    input.airspaceNotices?.length || input.mapLayerFeatures?.properties?.some(isNoticeFeature),
  );
  return (
    <Panel {...input} style={styles.ground}>
      {hasNotices && <Notices forAirspace />}
    </Panel>
  );
};

const styles = StyleSheet.create({
  panel: { flexGrow: 0, alignSelf: 'center' },
  content: { padding: moderateScale(8), gap: moderateScale(8) },
  ground: { borderRadius: moderateScale(10), backgroundColor: appColors.gray6 },
  card: {
    padding: moderateScale(10),
    borderRadius: moderateScale(8),
    borderWidth: 1,
    borderColor: appColors.gray5,
    backgroundColor: appColors.gray7,
  },
  hint: { ...commonFonts.textRegularDp14Gray2, textAlign: 'center' },
});
