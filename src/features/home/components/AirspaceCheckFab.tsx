import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useDispatch, useSelector } from 'react-redux';
import { AirspaceCheckTooltip } from '@/assets/imgs/airspace/AirspaceCheckTooltip';
import { TouchableOpacity } from '@/components/buttons/presses';
import { ProIcon } from '@/components/icons/ProIcon';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { navToAirspaceView, resetAirspaceReducer } from '@/features/airspace/actions';
import { resetMapboxState } from '@/features/map/actions';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';

const fadeOut = {
  animationName: { from: { opacity: 0.8 }, to: { opacity: 0 } },
  animationDuration: 3000,
  animationFillMode: 'forwards',
} as const;

const AirspaceFab = ({ onPress }: { onPress: () => void }) => (
  <TouchableOpacity accessibilityRole="button" accessibilityLabel="Check airspace" onPress={onPress} style={styles.fab}>
    <ProIcon name="radar" look="light" size={moderateScale(40)} color={appColors.airspaceUnsupportedGrey} />
  </TouchableOpacity>
);

/** Opens a new airspace check. For the first seconds, a tooltip explains the button. */
export const AirspaceCheckFab = () => {
  const dispatch = useDispatch();
  const isOffered = useSelector(selectedOrgHasFeature(FeatureFlag.AIRSPACE_CHECK));
  if (!isOffered) return null;

  const willNavToAirspaceCheckView = () => {
    dispatch(resetAirspaceReducer());
    dispatch(resetMapboxState());
    dispatch(navToAirspaceView());
  };

  return (
    <View style={styles.place}>
      <AirspaceFab onPress={willNavToAirspaceCheckView} />
      <Animated.View aria-hidden style={[styles.tooltip, fadeOut]}>
        <AirspaceCheckTooltip width={130} height={38} />
      </Animated.View>
    </View>
  );
};

const SIZE = moderateScale(60);

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    bottom: moderateScale(20),
    left: '50%',
    marginLeft: -SIZE / 2,
    flexDirection: 'row',
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  fab: {
    ...elevationShadowStyle(5),
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.white,
  },
  tooltip: { marginLeft: moderateScale(5), pointerEvents: 'none' },
});
