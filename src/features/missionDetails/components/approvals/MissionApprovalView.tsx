import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ItemButtonWithIcon } from '@/components/buttons';
import { getDefaultTimezone } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { wallClock } from '@/core/zones';
import { updateApprovalConditionsOnly } from '@/features/missions/actions/approvals';
import { getAuthorityIdentifierAndDateRange, getAuthorityName } from '@/features/missions/rules/authorities';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { Approval, DisplayableMission } from '@/features/missions/types';
import { navigate } from '@/navigation/service/navigation';
import { findApprovingAuthority, formatHeight } from '../../rules/approvals';
import { PersonRow } from './PersonRow';
import { shared } from './styles';

const Fact = ({ heading, text }: { heading: string; text?: string | null }) => (
  <View>
    <Text style={shared.heading}>{heading}</Text>
    {Boolean(text) && <Text style={shared.text}>{text}</Text>}
  </View>
);

export const MissionApprovalView = ({ mission, approval }: { mission: DisplayableMission; approval: Approval }) => {
  const dispatch = useDispatch();
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const authority = findApprovingAuthority(mission, approval);
  const { messageFromApprover: message, conditions, requestedBy, approvedBy, requestTime } = approval;

  const showConditions = () => {
    dispatch(updateApprovalConditionsOnly(mission.id, approval.id, true));
    navigate('approvalConditionsView', { approvalId: approval.id });
  };

  return (
    <View style={shared.stack}>
      <View>
        <Text accessibilityRole="header" style={shared.title}>
          {getAuthorityName(authority)}
        </Text>
        <Text style={shared.text}>{getAuthorityIdentifierAndDateRange(authority, mission.timeZone, dateFormats)}</Text>
      </View>
      <Fact heading="Ruleset" text={authority?.authorityType?.ruleset?.name ?? 'None'} />
      <Fact heading="Max Permitted Height" text={formatHeight(approval.maximumHeight)} />
      <Fact heading={message ? 'Approval Message' : 'There is no approval message'} text={message} />
      {conditions?.length > 0 && (
        <ItemButtonWithIcon
          initialIcon="chevron-right"
          onPress={showConditions}
          labelComponent={
            <View style={shared.row}>
              <Text style={shared.heading}>Approval Conditions</Text>
              <Text style={[shared.bold, styles.badge]}>{conditions.length}</Text>
            </View>
          }
        />
      )}
      {Boolean(approval.status) && <Fact heading="Approval Status" text={approval.status} />}
      {(requestedBy || approvedBy) && (
        <>
          <View style={shared.separator} />
          <PersonRow
            lead="Request by "
            person={requestedBy}
            time={requestTime}
            timeText={wallClock(requestTime, getDefaultTimezone()).format('HH:mm D MMM YYYY')}
          />
          <PersonRow lead="Approved by " person={approvedBy} time={approval.resolutionTime} />
        </>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  badge: {
    paddingHorizontal: moderateScale(8),
    paddingVertical: moderateScale(3),
    borderRadius: moderateScale(12),
    overflow: 'hidden',
    backgroundColor: appColors.brandPrimaryDarker,
    color: getTextColorOnFill(appColors.brandPrimaryDarker),
  },
});
