import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { cancelAirspaceCheck } from '@/features/airspace/actions';
import { getAirspaceInfoButton } from '@/features/airspace/selectors';
import { changeMapEditMode } from '../../actions';
import { getMapboxMapEditMode } from '../../selectors/mapbox';

const FlightAreaEditingButton = ({ name, onPress }: { name: string; onPress: () => void }) => (
  <TouchableOpacity accessibilityRole="button" onPress={onPress} style={styles.button}>
    <Text style={commonFonts.textMediumDp16Black}>{name}</Text>
  </TouchableOpacity>
);

/** "Exit" and "Clear" only change the edit mode. The map notices the change and drops the unsaved edit. */
export const FlightAreaEditBarBottom = ({ onFlightAreaSave }: { onFlightAreaSave: () => void }) => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const mode = useSelector(getMapboxMapEditMode);
  const isCardOpen = useSelector(getAirspaceInfoButton);
  if (mode === 'viewOnly' || isCardOpen) return null;
  const hasCircle = mode === 'radius';

  return (
    <View pointerEvents="box-none" style={[styles.strip, isLandscape && styles.sideways]}>
      <View style={styles.bar}>
        <FlightAreaEditingButton name="Exit" onPress={() => dispatch(changeMapEditMode('viewOnly'))} />
        <FlightAreaEditingButton
          name={hasCircle ? 'Clear' : 'Pin'}
          onPress={() => {
            dispatch(cancelAirspaceCheck());
            dispatch(changeMapEditMode(hasCircle ? 'unselected' : 'radius'));
          }}
        />
        <FlightAreaEditingButton
          name="Save"
          onPress={() => {
            onFlightAreaSave();
            dispatch(changeMapEditMode('viewOnly'));
          }}
        />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  // Leaves room for the time overlay below.
  strip: { position: 'absolute', left: 0, right: 0, bottom: moderateScale(38), alignItems: 'center' },
  // In landscape, the bar lies beside the time overlay, so that it does not cover the flight area's circle.
  sideways: { bottom: moderateScale(8) },
  bar: {
    flexDirection: 'row',
    width: '90%',
    maxWidth: moderateScale(360),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
    ...elevationShadowStyle(5),
  },
  button: { flex: 1, height: moderateScale(48), alignItems: 'center', justifyContent: 'center' },
});
