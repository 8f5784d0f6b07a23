import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { onLayerGroupToggle, onMainLayerToggle, onStandaloneLayerToggle } from '../../actions';
import { getLayersOfJurisdiction } from '../../rules/mapStyle';
import { getMapDataLayers } from '../../selectors/mapStyle';
import { LayerCheckbox } from './LayerCheckbox';

type Props = {
  showLayerOptions: boolean;
  /** Only the layers of this jurisdiction are listed. */
  jurisdictionId: number | null | undefined;
  stepThemeColor?: string;
  style?: StyleProp<ViewStyle>;
};

export const FullMapLayerControlPanel = ({ showLayerOptions, jurisdictionId, stepThemeColor, style }: Props) => {
  const dispatch = useDispatch();
  const { width, height } = useWindow();
  const layers = getLayersOfJurisdiction(useSelector(getMapDataLayers), jurisdictionId);
  if (!showLayerOptions) return null;
  return (
    <View style={[styles.panel, { top: height * 0.1, width: width * 0.6 }, style]}>
      <ScrollView style={[styles.list, { maxHeight: height * 0.7 }]}>
        {layers.map(({ name, selected, standaloneLayers, layerGroups }) => (
          <View key={name}>
            <LayerCheckbox
              isMainLayer
              label={name}
              isSelected={selected}
              stepThemeColor={stepThemeColor}
              onToggle={() => dispatch(onMainLayerToggle(name))}
            />
            {standaloneLayers.map((layer) => (
              <LayerCheckbox
                key={layer.id}
                label={layer.name}
                isSelected={layer.selected}
                stepThemeColor={stepThemeColor}
                onToggle={() => dispatch(onStandaloneLayerToggle(layer.id, name))}
              />
            ))}
            {layerGroups.map((group) => (
              <LayerCheckbox
                key={group.groupName}
                label={group.groupName}
                isSelected={group.selected}
                stepThemeColor={stepThemeColor}
                onToggle={() => dispatch(onLayerGroupToggle(group.groupName, name))}
              />
            ))}
          </View>
        ))}
      </ScrollView>
    </View>
  );
};

/** The same panel, drawn above the map's other controls. */
export const MapLayerControlPanel = ({ style, ...props }: Props) => (
  <FullMapLayerControlPanel {...props} style={[styles.raised, style]} />
);

const RADIUS = moderateScale(8);

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    right: 0,
    maxWidth: moderateScale(320),
    borderRadius: RADIUS,
    backgroundColor: appColors.white,
    ...elevationShadowStyle(5),
  },
  list: { borderRadius: RADIUS },
  raised: { zIndex: 4 },
});
