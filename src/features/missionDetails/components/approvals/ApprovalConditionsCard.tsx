import { useState } from 'react';
import { Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconBase } from '@/components/icons/IconBase';
import { SwitchRow } from '@/components/inputs/SwitchRow';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import type { Approval } from '@/features/missions/types';
import { formatHeight } from '../../rules/approvals';
import { ApprovalCard } from './ApprovalCard';
import { shared } from './styles';

type Props = {
  latestApproval: Approval | null;
  stepThemeColor: string;
  /** Shows all conditions in full at first, so that the pilot does not accept them unread. */
  isToBeAccepted: boolean;
};

export const ApprovalConditionsCard = ({ latestApproval, stepThemeColor, isToBeAccepted }: Props) => {
  const [isExpanded, setExpanded] = useState(isToBeAccepted);
  // Whether a condition is open, by its index. Those without a value follow the "Expand" switch.
  const [expandedItems, setExpandedItems] = useState<Record<number, boolean>>({});
  const conditions = latestApproval?.conditions ?? [];

  return (
    <ApprovalCard title="Approval Conditions" color={stepThemeColor}>
      {conditions.length > 0 && (
        <SwitchRow
          label="Expand"
          value={isExpanded}
          onPress={() => {
            setExpanded(!isExpanded);
            setExpandedItems({});
          }}
          before={<Text style={shared.heading}>Expand</Text>}
          trackColor={{ false: appColors.gray3, true: stepThemeColor }}
          style={flex.alignSelfEnd}
        />
      )}
      <Text style={shared.heading}>{`Max Permitted Height: ${formatHeight(latestApproval?.maximumHeight)}`}</Text>
      {conditions.length === 0 && <Text style={commonFonts.textRegularDp16Black}>Standard Operating Conditions</Text>}
      {conditions.map((condition, index) => {
        const isOpen = expandedItems[index] ?? isExpanded;
        return (
          <TouchableOpacity
            key={index}
            accessibilityRole="button"
            aria-expanded={isOpen}
            onPress={() => setExpandedItems({ ...expandedItems, [index]: !isOpen })}
            style={[shared.box, shared.row]}
          >
            <View style={shared.rest}>
              <Text style={shared.heading}>{`# ${index + 1}`}</Text>
              <Text numberOfLines={isOpen ? undefined : 1} style={commonFonts.textRegularDp16Black}>
                {condition}
              </Text>
            </View>
            <IconBase type={isOpen ? 'chevron-up' : 'chevron-down'} />
          </TouchableOpacity>
        );
      })}
    </ApprovalCard>
  );
};
