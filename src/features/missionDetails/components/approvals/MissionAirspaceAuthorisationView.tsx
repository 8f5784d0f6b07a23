import { Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ItemButtonWithIcon } from '@/components/buttons';
import { formatOrgTime } from '@/core/orgDates';
import { getCheckpointTimeZone } from '@/features/airspace/selectors';
import { updateAirspaceAuthorisationApproval } from '@/features/missions/actions/approvals';
import { getAuthorityType, getLatestAirspaceAuthorisation } from '@/features/missions/rules/authorities';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { DisplayableMission } from '@/features/missions/types';
import { navigate } from '@/navigation/service/navigation';
import { LabelledValue } from './LabelledValue';
import { shared } from './styles';

export const MissionAirspaceAuthorisationView = ({ mission }: { mission: DisplayableMission }) => {
  const dispatch = useDispatch();
  const checkpointTimeZone = useSelector(getCheckpointTimeZone);
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const authorisation = getLatestAirspaceAuthorisation(mission.airspaceAuthorisationList);
  if (!authorisation) return null;

  const timeZone = mission.timeZone || checkpointTimeZone || undefined;
  const showDetails = () => {
    dispatch(updateAirspaceAuthorisationApproval(mission.id, true));
    navigate('airspaceAuthorisation');
  };

  return (
    <View style={shared.stack}>
      <Text accessibilityRole="header" style={shared.title}>
        Authorisation
      </Text>
      <LabelledValue label="Type" value={getAuthorityType(authorisation)?.name} />
      <LabelledValue label="Max Height" value={`${authorisation.maximumHeight ?? ''}ft AGL`} />
      <LabelledValue label="Start Time" value={formatOrgTime(authorisation.startTime, dateFormats, timeZone)} />
      <LabelledValue label="End Time" value={formatOrgTime(authorisation.endTime, dateFormats, timeZone)} />
      <LabelledValue label="Authorisation Number" value={authorisation.id} />
      <ItemButtonWithIcon
        name="View Details"
        fontStyle={shared.heading}
        initialIcon="chevron-right"
        onPress={showDetails}
      />
    </View>
  );
};
