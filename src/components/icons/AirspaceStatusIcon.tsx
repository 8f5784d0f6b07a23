import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getAirspaceStatusIcon } from '@/features/airspace/rules/statusIcons';
import type { FlightStatus } from '@/features/airspace/types';
import { CircularIcon } from './CircularIcon';
import { ProIcon } from './ProIcon';

const { activeIconColor, defaultIconColor } = appColors.missionPlanning;

type Props = { flightStatus?: FlightStatus | null; airspaceCheckLoading?: boolean };

export const AirspaceStatusIcon = ({ flightStatus, airspaceCheckLoading }: Props) => {
  const { name, type, color, backgroundColor } = getAirspaceStatusIcon(flightStatus);
  return (
    <View style={styles.circle}>
      <ProIcon name="radar" look="light" size={moderateScale(25)} color={defaultIconColor} />
      <View style={styles.badge}>
        {airspaceCheckLoading ? (
          <View style={styles.spinner}>
            <ActivityIndicator size="small" color={activeIconColor} accessibilityLabel="Checking the airspace" />
          </View>
        ) : (
          <CircularIcon
            radius={moderateScale(10)}
            iconSize={moderateScale(10)}
            borderWidth={0}
            name={name}
            type={type}
            iconColor={color}
            backgroundColor={backgroundColor}
          />
        )}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  circle: {
    ...elevationShadowStyle(5),
    width: moderateScale(40),
    height: moderateScale(40),
    borderRadius: moderateScale(20),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.white,
  },
  badge: {
    ...elevationShadowStyle(5),
    position: 'absolute',
    top: -moderateScale(5),
    right: -moderateScale(5),
    borderRadius: moderateScale(10),
  },
  spinner: {
    width: moderateScale(20),
    height: moderateScale(20),
    borderRadius: moderateScale(10),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.defaultBackgroundColor,
  },
});
