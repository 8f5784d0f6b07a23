import { type ReactNode, useEffect, useState } from 'react';
import { Text } from 'react-native';
import { useSelector } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { AIRSPACE_CHECK_RESULT } from '@/core/constants/analyticsEvents';
import { moderateScale } from '@/core/sizes';
import { deviceInfo } from '@/platform/deviceInfo';
import {
  getReasonDetails,
  getRuleHeader,
  type OutcomeBoxLook,
  type ReasonDetails,
  type RuleGroup,
} from '../../rules/card/outcomes';
import { getAirspaceCheckResult } from '../../selectors';
import { useAirspaceEvent } from '../useAirspaceEvent';
import { NothingToShow } from './NothingToShow';
import { Daytime, ReasonRow } from './ReasonRow';
import { ReasonDetailRows, RuleDialog } from './RuleDialog';

export type ChosenRule = { look: OutcomeBoxLook; group: RuleGroup };
type Props = ChosenRule & { isLandscape: boolean; onClose: () => void };
type Page = 'details' | 'rule' | ReasonDetails;

/** Waits until one modal has closed before it shows the next. */
const usePage = () => {
  const [wanted, setWanted] = useState<Page>('details');
  const [shown, setShown] = useState<Page>(wanted);
  useEffect(() => {
    const timer = setTimeout(() => setShown(wanted), deviceInfo.os === 'ios' ? 500 : 100);
    return () => clearTimeout(timer);
  }, [wanted]);
  return [shown === wanted ? shown : undefined, setWanted] as const;
};

/**
 * The dialogs of the rule that was chosen on the result card: its reasons, its text, and the aerodrome or advisory
 * behind a reason.
 */
export const CardRuleDialogs = ({ look, group, isLandscape, onClose }: Props) => {
  const log = useAirspaceEvent(AIRSPACE_CHECK_RESULT);
  const result = useSelector(getAirspaceCheckResult);
  const [page, switchTo] = usePage();
  if (!page) return null;

  const go = (action: string, next?: Page) => () => {
    log(action);
    if (next) switchTo(next);
    else onClose();
  };
  const modal = (header: string, body: ReactNode, onOk: () => void, left?: { text: string; onPress: () => void }) => (
    <RuleDialog
      header={header}
      showsWholeHeader={isLandscape}
      themeColor={look.fill}
      icon={<IconFA {...look.icon} color={look.iconColor} size={moderateScale(25)} />}
      left={left}
      onOk={onOk}
    >
      {body}
    </RuleDialog>
  );

  if (page === 'rule')
    return modal(
      `Operating Rule ${group.code}`,
      <Text style={commonFonts.textRegularDp16Black}>{group.messages?.aerowyndDescription}</Text>,
      go('exit_view_rule_modal'),
      { text: 'View Details', onPress: go('switch_to_view_details_modal', 'details') },
    );
  if (page !== 'details')
    return modal(
      page.header,
      <ReasonDetailRows rows={page.rows} />,
      go('exit_view_additional_details_modal', 'details'),
    );

  const rows = group.reasons.map((reasons, index) => {
    const details = getReasonDetails(reasons, result);
    const open = (behind: ReasonDetails) => {
      log('switch_to_additional_details_modal', { type: behind.type });
      switchTo(behind);
    };
    return (
      reasons[0] && (
        <ReasonRow
          key={`${index}`}
          number={index + 1}
          reason={reasons[0]}
          color={look.fill}
          daytime={<Daytime isLandscape={isLandscape} />}
          onPress={details && (() => open(details))}
        />
      )
    );
  });
  return modal(getRuleHeader(group, look), rows.length > 0 ? rows : <NothingToShow />, go('exit_view_details_modal'), {
    text: 'View Rule',
    onPress: go('switch_to_view_rule_modal', 'rule'),
  });
};
