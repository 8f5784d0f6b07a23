import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { getAirspaceInfoButton } from '../selectors';

/** Takes no touches: a slow check must not keep the card from being closed. */
export const CheckingAirspace = () => (
  <View pointerEvents="none" style={styles.layer}>
    <LoadingScreen isProIcon text="Checking Airspace..." statusColor={appColors.missionPlanning.defaultIconColor} />
  </View>
);

/** While the result card is open and still shows the check before. */
export const AirspaceCheckLoadingIndicator = () => {
  const isLoading = useSelector(getAirspaceCheckLoading);
  const isCardOpen = useSelector(getAirspaceInfoButton);
  return isLoading && isCardOpen && <CheckingAirspace />;
};

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, zIndex: 10 } });
