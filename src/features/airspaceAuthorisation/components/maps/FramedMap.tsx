import { type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { useMapStyle } from '@/features/map/components/useMapStyle';
import { getFeatureBounds } from '@/features/map/rules/bounds';
import { coordinateToPosition } from '@/features/map/rules/centres';
import { type Coordinate, FAIL_SAFE_COORDINATES, type LocationFeature, type StyleURL } from '@/features/map/types';
import { map } from '@/platform/map';
import type { MapHandle } from '@/platform/map/types';

type Props = {
  label: string;
  height: number;
  mapViewStyle: StyleURL;
  initialSpot: Coordinate | null;
  zoom: number;
  /** The features that the camera shows once the map has loaded. */
  locationFeatures: LocationFeature[];
  children: ReactNode;
};

/** These maps always show this jurisdiction's data layers, even if the mission lies in another one. */
export const JURISDICTION_ID = 1;
const MARGIN = 100;

/** A map in a rounded box, as one card among others. */
export const FramedMap = ({ label, height, mapViewStyle, initialSpot, zoom, locationFeatures, children }: Props) => {
  useMapStyle();
  const window = useWindow();
  const handle = useRef<MapHandle>(null);

  const frame = () => {
    const bounds = getFeatureBounds(locationFeatures);
    // Fitted to a single point, the map would show a few metres of ground.
    if (bounds && (bounds[0] !== bounds[2] || bounds[1] !== bounds[3])) handle.current?.fit(bounds, MARGIN, 1);
  };

  return (
    <View style={[styles.box, { height }]}>
      <map.MapView
        ref={handle}
        label={label}
        baseStyle={mapViewStyle}
        start={{ center: coordinateToPosition(initialSpot) ?? FAIL_SAFE_COORDINATES, zoom }}
        compass={{ corner: 'topLeft', margins: { x: 0.025 * window.width, y: 0.02 * window.height } }}
        onReady={frame}
      >
        {children}
      </map.MapView>
    </View>
  );
};

const styles = StyleSheet.create({
  box: {
    borderRadius: moderateScale(10),
    overflow: 'hidden',
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
});
