import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/sizes';
import { getHasAirspaceAuthorisation } from '@/features/missions/rules/authorities';
import type { DisplayableMission } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { MissionAirspaceAuthorisationView } from '../approvals/MissionAirspaceAuthorisationView';
import { MissionApprovalView } from '../approvals/MissionApprovalView';
import { MissionAuthoritiesView } from '../approvals/MissionAuthoritiesView';

export const ApprovalsPanel = ({
  mission,
  stepThemeColor,
}: {
  mission: DisplayableMission;
  stepThemeColor: string;
}) => (
  <View style={styles.sections}>
    {mission.approvals
      ?.filter(({ status }) => status === ApprovalStatus.APPROVED || status === ApprovalStatus.ACCEPTED)
      .map((approval) => (
        <MissionApprovalView key={approval.id} mission={mission} approval={approval} />
      ))}
    {getHasAirspaceAuthorisation(mission.airspaceAuthorisationList) && (
      <>
        <MissionAirspaceAuthorisationView mission={mission} />
        <MissionAuthoritiesView stepThemeColor={stepThemeColor} />
      </>
    )}
  </View>
);

const styles = StyleSheet.create({ sections: { gap: moderateScale(24) } });
