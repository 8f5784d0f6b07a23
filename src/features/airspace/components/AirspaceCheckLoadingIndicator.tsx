import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { getAirspaceInfoButton } from '../selectors';

/** Lets taps through, so that the card can be closed during a slow check. */
export const CheckingAirspace = () => (
  <View pointerEvents="none" style={styles.layer}>
    <LoadingScreen isProIcon text="Checking Airspace..." statusColor={appColors.missionPlanning.defaultIconColor} />
  </View>
);

/** Shown while a check runs and the open result card still has the previous result. */
export const AirspaceCheckLoadingIndicator = () => {
  const isLoading = useSelector(getAirspaceCheckLoading);
  const isCardOpen = useSelector(getAirspaceInfoButton);
  return isLoading && isCardOpen && <CheckingAirspace />;
};

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, zIndex: 10 } });
