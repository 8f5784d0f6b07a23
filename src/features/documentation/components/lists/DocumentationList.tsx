import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getApprovalConditions } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import type { Approval } from '@/features/missions/types';
import { type DocumentationGroup, grantedApprovals, hasRows, toGroup } from '../../rules/groups';
import type { StepDocumentation } from '../../types';
import { AttachmentRow, DocumentationRow, FormRow } from './rows';

export type DocumentationListProps = {
  /** The list shows all entries. For a flight, leave out those of other RPAs first (`isForFlightWith`). */
  stepDocumentation: StepDocumentation | null | undefined;
  /** The step's colour. */
  iconBackgroundColor: string;
  /** The approvals that count; by default the mission's approved and accepted ones. */
  missionApprovals?: Approval[];
  viewingMode?: boolean;
  /**
   * Whether approval conditions or notices still have to be accepted. Until then, ordinary forms and all photos are
   * disabled.
   */
  showApprovalConditions?: boolean;
  /** Whether the airspace authorisation still has to be acknowledged. Until then, ordinary forms are disabled. */
  showAuthorisation?: boolean;
  /** Whether the mission has approval conditions to accept. */
  isConditionsValid?: boolean;
  /** Whether each approval gets a row for its conditions. Its forms are disabled until these are accepted. */
  shouldRenderApproval?: boolean;
  onShowApprovalConditions?: (approvalId: number) => void;
  hasAuthorisation?: boolean;
  isAuthorisationAcknowledged?: boolean;
  onShowAirspaceAuthorisation?: () => void;
};

type GroupProps = DocumentationListProps & { group: DocumentationGroup; stepDocumentation: StepDocumentation };

const Group = ({ group, stepDocumentation, iconBackgroundColor: color, ...list }: GroupProps) => {
  const { id, groupName, isApproval, accepted } = group;
  const hasConditionsRow = isApproval && Boolean(list.shouldRenderApproval);
  const areFormsHeld = isApproval
    ? hasConditionsRow && !accepted
    : Boolean(list.showApprovalConditions || list.showAuthorisation);
  return (
    <View role="group" accessibilityLabel={groupName ?? undefined} style={styles.group}>
      <Text accessibilityRole="header" numberOfLines={1} style={commonFonts.textBoldDp16Black}>
        {groupName}
      </Text>
      {hasConditionsRow && id !== undefined && (
        <DocumentationRow
          name="Approval Conditions Checklist"
          completed={accepted}
          color={color}
          onPress={() => list.onShowApprovalConditions?.(id)}
        />
      )}
      {group.relatedEntityType === 'Craft' && (
        <View aria-hidden style={styles.divider}>
          <Text numberOfLines={1} style={styles.dividerName}>
            {group.name}
          </Text>
          <View style={styles.line} />
        </View>
      )}
      {group.forms.map((form) => (
        <FormRow
          key={form.entity.localId}
          form={form}
          entry={group}
          stepDocumentation={stepDocumentation}
          color={color}
          disabled={areFormsHeld}
          viewingMode={Boolean(list.viewingMode)}
        />
      ))}
      {group.attachments.map((requirement) => (
        <AttachmentRow
          key={requirement.entity.id}
          requirement={requirement}
          color={color}
          disabled={Boolean(list.showApprovalConditions)}
          viewingMode={Boolean(list.viewingMode)}
        />
      ))}
    </View>
  );
};

/** The forms and photos of one step of the open mission, grouped by who requires them. Its rows open them. */
export const DocumentationList = (props: DocumentationListProps) => {
  const { stepDocumentation, viewingMode = false } = props;
  const mission = useSelector(getCurrentMission);
  const approvalConditions = useSelector(getApprovalConditions);
  const missionApprovals = props.missionApprovals ?? grantedApprovals(mission?.approvals);
  const hasApprovals = missionApprovals.length > 0;
  const showsEmptyApprovals = hasApprovals && !viewingMode && props.isConditionsValid;
  const groups = (stepDocumentation?.documentation ?? [])
    .map((entry) => toGroup(entry, { mission, missionApprovals, approvalConditions, viewingMode }))
    .filter((group) => hasRows(group) || (group.isApproval && showsEmptyApprovals));

  return (
    <View style={styles.list}>
      {props.hasAuthorisation && (
        <DocumentationRow
          name="Authorisation Acknowledgement"
          completed={props.isAuthorisationAcknowledged}
          color={props.iconBackgroundColor}
          onPress={props.onShowAirspaceAuthorisation}
        />
      )}
      {stepDocumentation &&
        groups.map((group) => (
          <Group
            key={[group.entityType, group.id, group.relatedEntityId].join()}
            {...props}
            stepDocumentation={stepDocumentation}
            shouldRenderApproval={props.shouldRenderApproval && hasApprovals}
            group={group}
          />
        ))}
    </View>
  );
};

const styles = StyleSheet.create({
  list: { width: '100%', gap: moderateScale(20) },
  group: { gap: moderateScale(12) },
  divider: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(10), marginTop: -moderateScale(6) },
  dividerName: { ...commonFonts.textRegularDp14Default, flexShrink: 1 },
  line: { flex: 1, height: 1, backgroundColor: appColors.separatingLine },
});
