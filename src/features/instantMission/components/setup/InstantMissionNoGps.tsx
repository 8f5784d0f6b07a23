import { Text } from 'react-native';
import { useDispatch } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { requestLocationPermissions } from '@/features/device/service/locationPermissions';
import type { GeolocationState } from '@/features/device/types';
import { instantMissionStartAirspaceChecker } from '../../actions';
import { Reminder } from '../parts';

export const InstantMissionNoGps = ({ position: { gpsEnabled, error } }: { position: GeolocationState }) => {
  const dispatch = useDispatch();
  const [title, advice] = gpsEnabled
    ? [
        error ? 'GPS Signal Lost — Retrying' : 'Waiting for GPS',
        'You cannot proceed without GPS connection. Please find a better line of sight to a satellite.',
      ]
    : ['No GPS Permission', 'You cannot proceed without GPS permission. Please tap to grant permission.'];
  return (
    <TouchableOpacity
      accessibilityRole="button"
      onPress={() => (gpsEnabled ? dispatch(instantMissionStartAirspaceChecker()) : requestLocationPermissions())}
    >
      <Reminder>
        <Text style={commonFonts.textBoldDp16Black}>{title}</Text>
        <Text style={commonFonts.textRegularDp16Black}>{advice}</Text>
      </Reminder>
    </TouchableOpacity>
  );
};
