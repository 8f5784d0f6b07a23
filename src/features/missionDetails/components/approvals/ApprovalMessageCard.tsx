import { Text, View } from 'react-native';
import { Button } from '@/components/buttons';
import { commonFonts } from '@/components/styles/fonts';
import type { Approval } from '@/features/missions/types';
import { ApprovalCard } from './ApprovalCard';
import { PersonRow } from './PersonRow';
import { shared } from './styles';

type Props = {
  latestApproval: Approval | null;
  stepThemeColor: string;
  approvalConditionsAccepted: boolean;
  onAcceptApprovalConditions: () => void;
};

export const ApprovalMessageCard = ({ latestApproval: approval, stepThemeColor, ...props }: Props) => (
  <ApprovalCard title="Approval Message" color={stepThemeColor}>
    <View style={[shared.box, shared.stack]}>
      <Text style={commonFonts.textRegularDp16Black}>
        {approval?.messageFromApprover || 'There is no approval message'}
      </Text>
      <View style={shared.separator} />
      <PersonRow lead="Approved by " person={approval?.approvedBy} time={approval?.resolutionTime} />
    </View>
    <View style={shared.box}>
      <Text accessibilityRole="header" style={shared.heading}>
        LEGAL DISCLAIMER
      </Text>
      <Text style={shared.text}>
        In order to fly legally, you agree to fly only under these approval conditions. Please be aware most aviation
        law operates under strict liability.
      </Text>
    </View>
    {!props.approvalConditionsAccepted && (
      <Button title="Accept" color={stepThemeColor} onPress={() => props.onAcceptApprovalConditions()} />
    )}
  </ApprovalCard>
);
