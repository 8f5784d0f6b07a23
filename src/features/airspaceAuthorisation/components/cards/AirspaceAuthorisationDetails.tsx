import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgDate, formatOrgTime, NOT_AVAILABLE } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import {
  getAirspaceAuthorityCertificate,
  getAuthorisationRPA,
  getAuthorityType,
  getRPIC,
  getRPICName,
} from '@/features/missions/rules/authorities';
import { getCurrentMissionSubStep, getCurrentSortieStatus } from '@/features/missions/selectors/currentResult';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { DisplayableMission } from '@/features/missions/types';
import { getActionButtonColor } from '@/features/sortie/rules/flightRecordStep';
import { SortieStatus } from '@/features/sortie/types';
import { getAuthorityLabel } from '../../rules/shownAuthorisation';
import type { AirspaceAuthorisation } from '../../types';
import { Card, Rows } from './Card';

type Props = { mission: DisplayableMission; authorisation: AirspaceAuthorisation; timeZone?: string };

export const AirspaceAuthorisationDetails = ({ mission, authorisation, timeZone }: Props) => {
  const formats = useSelector(getSelectedOrgDateFormats);
  const subStep = useSelector(getCurrentMissionSubStep);
  const isAborted = useSelector(getCurrentSortieStatus) === SortieStatus.ABORTED;
  const stepThemeColor = getActionButtonColor(subStep, isAborted);
  const { maximumHeight, startTime, endTime } = authorisation;
  return (
    <Card title="Details">
      <Rows
        values={{
          Type: getAuthorityType(authorisation)?.name,
          'Authorised Max Height': typeof maximumHeight === 'number' ? `${maximumHeight}ft (AGL)` : NOT_AVAILABLE,
          'Planned Flight Profile': '',
          Date: formatOrgDate(mission.missionDate, formats, timeZone),
          'Start Time': `${formatOrgTime(startTime, formats, timeZone)} Local`,
          'End Time': `${formatOrgTime(endTime, formats, timeZone)} Local`,
          'Remote Pilot': getRPICName(authorisation),
          CRP: getRPIC(mission.missionCrewDetails),
          RPA: getAuthorisationRPA(mission),
          Authority: getAirspaceAuthorityCertificate(authorisation),
        }}
      />
      <View style={[styles.tag, { backgroundColor: stepThemeColor }]}>
        <IconFA name="check" color={appColors.gray2} />
        <Text style={[styles.label, { color: getTextColorOnFill(stepThemeColor) }]}>
          {getAuthorityLabel(authorisation)}
        </Text>
      </View>
    </Card>
  );
};

const styles = StyleSheet.create({
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: moderateScale(10),
    padding: moderateScale(12),
    borderRadius: moderateScale(10),
  },
  label: { ...commonFonts.textMediumDp16Black, flex: 1, textAlign: 'center' },
});
