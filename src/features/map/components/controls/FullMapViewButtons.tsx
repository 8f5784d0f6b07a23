import { appColors } from '@/core/palette';
import { StyleURL } from '../../types';
import { MapButton, MapButtonIcon } from './MapButton';
import { FullMapLayerControlPanel } from './MapLayerControlPanel';
import { FullMapLayersControlButton } from './MapLayersControlButton';
import { CONTROL_BAR_WIDTH, MapViewControlBarRight } from './MapViewControlBarRight';
import { FullMapViewStyleButton } from './MapViewStyleButton';

type Props = {
  /** Whether the map fills the screen. */
  isVisible: boolean;
  onExit: () => void;
  /** The style that the map shows; the button flips between street and satellite. */
  mapViewStyle: StyleURL;
  setMapViewStyle: (style: StyleURL) => void;
  showLayerOptions: boolean;
  onToggleMapLayerControlPanel: () => void;
  mapboxCameraJurisdictionId: number | null;
  stepThemeColor?: string;
};

/** The controls of a mission's full-screen map. They are placed at the edges of the view that holds the map. */
export const FullMapViewButtons = ({ isVisible, mapViewStyle, showLayerOptions, ...host }: Props) =>
  isVisible && (
    <>
      <MapViewControlBarRight>
        <MapButton label="Exit full map" onPress={host.onExit}>
          <MapButtonIcon name="compress-arrows-alt" type="FontAwesome5" color={appColors.black} />
        </MapButton>
        <FullMapLayersControlButton isOpen={showLayerOptions} onToggle={host.onToggleMapLayerControlPanel} />
        <FullMapViewStyleButton
          customMapStyle={mapViewStyle}
          onToggle={() =>
            host.setMapViewStyle(mapViewStyle === StyleURL.Street ? StyleURL.SatelliteStreet : StyleURL.Street)
          }
        />
      </MapViewControlBarRight>
      <FullMapLayerControlPanel
        showLayerOptions={showLayerOptions}
        jurisdictionId={host.mapboxCameraJurisdictionId}
        stepThemeColor={host.stepThemeColor}
        style={{ right: CONTROL_BAR_WIDTH }}
      />
    </>
  );
