import { delay } from 'es-toolkit';
import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { useGeolocationService } from '@/features/device/components/useGeolocationService';
import { getLocationEnabledStatus } from '@/features/device/selectors';
import { requestLocationPermissions } from '@/features/device/service/locationPermissions';
import { alerts } from '@/platform/alerts';
import { deviceInfo } from '@/platform/deviceInfo';
import { updateMapCameraCenterCoordinate } from '../../actions';
import type { LngLat } from '../../types';
import { MapButton, MapButtonIcon } from '../controls/MapButton';

type Props = {
  disabled?: boolean;
  /** Called with the user's position. Without `onPress`, the button moves the map through the camera in the store. */
  onPress?: (position: LngLat) => void;
};

const LOOKS = {
  found: { label: 'My location', color: undefined, badge: undefined },
  waiting: {
    label: 'My location, waiting for GPS',
    color: appColors.missionPlanning.activeIconColor,
    badge: { name: 'exclamation', backgroundColor: appColors.exclamationYellow },
  },
  refused: {
    label: 'My location, not authorised',
    color: undefined,
    badge: { name: 'xmark', backgroundColor: appColors.requiredTextColor },
  },
};

const askForPermission = async () => {
  if (deviceInfo.os !== 'android') {
    await delay(500);
    const answer = await alerts.show(
      'Location not authorised',
      'Simply tap “Enable GPS” and enable the location permission for the Aerowynd Orvane',
      [{ text: 'Cancel', style: 'cancel' }, { text: 'Enable GPS' }],
    );
    if (answer !== 'Enable GPS') return logMessage('Location setting link is cancelled', Severity.Warning);
  }
  await requestLocationPermissions();
};

export const MapGpsIndicatorButton = ({ disabled, onPress }: Props) => {
  const dispatch = useDispatch();
  const isAllowed = useSelector(getLocationEnabledStatus);
  const { coordinate } = useGeolocationService();
  const { label, color, badge } = isAllowed ? LOOKS[coordinate ? 'found' : 'waiting'] : LOOKS.refused;

  const onRecenterUserLocation = () => {
    if (!isAllowed) askForPermission().catch((failure) => logException(failure, 'MapGpsIndicatorButton'));
    else if (coordinate && onPress) onPress(coordinate);
    else if (coordinate) dispatch(updateMapCameraCenterCoordinate(coordinate));
  };
  return (
    <MapButton label={label} disabled={disabled} onPress={onRecenterUserLocation}>
      <MapButtonIcon name="my-location" type="MaterialIcons" color={color} />
      {badge && (
        <CircularIcon
          {...badge}
          radius={moderateScale(10)}
          iconSize={moderateScale(10)}
          borderWidth={0}
          style={styles.badge}
        />
      )}
    </MapButton>
  );
};

const styles = StyleSheet.create({
  badge: { position: 'absolute', top: moderateScale(-5), right: moderateScale(-5) },
});
