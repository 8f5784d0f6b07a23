import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { LightView, MapView, SatelliteView } from '@/assets/imgs/missionPlanning/MapPreviews';
import { appColors } from '@/core/palette';
import { updateMapViewStyle } from '../../actions';
import { getMapViewStyle } from '../../selectors/mapStyle';
import { StyleURL } from '../../types';
import { MAP_BUTTON_SIZE, MapButton, StatusIconOffset } from './MapButton';

const BASE_STYLES = [
  { url: StyleURL.Street, name: 'Street', Picture: MapView },
  { url: StyleURL.SatelliteStreet, name: 'Satellite', Picture: SatelliteView },
  { url: StyleURL.Light, name: 'Light', Picture: LightView },
];

const Preview = ({ of }: { of: StyleURL }) => {
  const Picture = BASE_STYLES.find(({ url }) => url === of)?.Picture;
  return <View style={styles.preview}>{Picture && <Picture />}</View>;
};

type Props = { customMapStyle: StyleURL; onToggle: () => void; disabled?: boolean; isOpen?: boolean };

export const FullMapViewStyleButton = ({ customMapStyle, onToggle, disabled, isOpen }: Props) => (
  <MapButton label="Map style" onPress={onToggle} disabled={disabled} isDimmed={false} isExpanded={isOpen}>
    <Preview of={customMapStyle} />
  </MapButton>
);

type PickerProps = Omit<Props, 'customMapStyle'> & { onChosen: (style: StyleURL) => void };

/** Lets the user choose the base style that is kept in the store. The parent opens and closes the row of choices. */
export const MapStylePicker = ({ onChosen, ...button }: PickerProps) => {
  const dispatch = useDispatch();
  const current = useSelector(getMapViewStyle);
  const choose = (url: StyleURL) => {
    dispatch(updateMapViewStyle(url));
    onChosen(url);
  };
  return (
    <View style={styles.row}>
      {button.isOpen &&
        BASE_STYLES.filter(({ url }) => url !== current).map(({ url, name }) => (
          <MapButton key={url} label={`${name} map`} onPress={() => choose(url)}>
            <Preview of={url} />
          </MapButton>
        ))}
      <FullMapViewStyleButton customMapStyle={current} {...button} />
    </View>
  );
};

export const MapViewStyleButton = ({ disabled }: Pick<Props, 'disabled'>) => {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <MapStylePicker
      disabled={disabled}
      isOpen={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      onChosen={() => setIsOpen(false)}
    />
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: StatusIconOffset * 2 },
  preview: {
    flex: 1,
    borderRadius: MAP_BUTTON_SIZE / 2,
    borderWidth: 1,
    borderColor: appColors.missionPlanning.defaultIconBoardColor,
    overflow: 'hidden',
  },
});
