import { Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { isServerRegisteredId } from '@/core/ids';
import { FlightLogPermissions, useFlightLogsPermissions } from '@/features/flightLogs/components/FlightLogPermissions';
import { getFlightLogMessage, getUnassociatedFlightLogsForCurrentMission } from '@/features/flightLogs/selectors';
import { FlightLogMessage } from '@/features/flightLogs/types';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { checkInstantMissionFlightLogs } from '../../actions';
import { OutlinedButton, Reminder } from '../parts';
import { shared } from '../styles';

const describe = (count: number, isLandscape: boolean) =>
  count > 0
    ? `${count} flight log${count > 1 ? 's' : ''} collected.`
    : `Please remember to sync ${isLandscape ? 'them' : 'Flight Logs'} before finishing.`;

export const InstantMissionFlightLogSection = ({ missionStep }: { missionStep: 'flying' | 'post-flight' }) => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const missionId = useSelector(getCurrentMission)?.id;
  const count = useSelector(getUnassociatedFlightLogsForCurrentMission).length;
  const isUploading = useSelector(getFlightLogMessage) === FlightLogMessage.UPLOADING;
  const { permissionDenied } = useFlightLogsPermissions();
  const hasLanded = missionStep === 'post-flight';
  const check = () => dispatch(checkInstantMissionFlightLogs(isServerRegisteredId(missionId) ? missionId : null));

  return (
    <View style={shared.column}>
      <Reminder>
        <Text accessibilityRole="header" style={commonFonts.textBoldDp16Black}>
          Flight Logs
        </Text>
        <Text style={commonFonts.textRegularDp14Black}>{describe(count, isLandscape)}</Text>
        {hasLanded && !permissionDenied && <OutlinedButton title="Check now" disabled={isUploading} onPress={check} />}
      </Reminder>
      <FlightLogPermissions onPermissionGranted={hasLanded ? check : undefined} />
    </View>
  );
};
