import { useDispatch, useSelector } from 'react-redux';
import { appColors } from '@/core/palette';
import { toggleMapLayerControlPanel } from '../../actions';
import { getMapLayerControlPanelVisibility } from '../../selectors/mapStyle';
import { MapButton, MapButtonIcon } from './MapButton';

type Props = { onToggle: () => void; disabled?: boolean; isOpen?: boolean; color?: string };

export const FullMapLayersControlButton = ({ onToggle, disabled, isOpen, color }: Props) => (
  <MapButton label="Map layers" onPress={onToggle} disabled={disabled} isExpanded={isOpen}>
    <MapButtonIcon name="layer-group" type="FontAwesome5" color={color} />
  </MapButton>
);

/** Opens and closes the layer panel whose state is kept in the store. */
export const MapLayersControlButton = ({ disabled }: Pick<Props, 'disabled'>) => {
  const dispatch = useDispatch();
  const isOpen = useSelector(getMapLayerControlPanelVisibility);
  return (
    <FullMapLayersControlButton
      disabled={disabled}
      isOpen={isOpen}
      color={isOpen ? appColors.continueBlue : undefined}
      onToggle={() => dispatch(toggleMapLayerControlPanel())}
    />
  );
};
