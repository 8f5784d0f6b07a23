import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { commonFonts } from '@/components/styles/fonts';
import { AIRSPACE_CHECK_RESULT } from '@/core/constants/analyticsEvents';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { entriesOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAirspaceCheckFetchNoticeLoading, getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { Notices } from '@/features/notices/components/Notices';
import { getNoticeListForAirspaceCheck } from '@/features/notices/selectors';
import { getRuleGroups, OUTCOME_BOXES } from '../../rules/card/outcomes';
import { getAirspaceCheckResult, getLacksCheckedNotices } from '../../selectors';
import { useAirspaceEvent } from '../useAirspaceEvent';
import { Announcements } from './Announcements';
import { CardRuleDialogs, type ChosenRule } from './CardRuleDialogs';
import { NothingToShow } from './NothingToShow';
import { OutcomeBox } from './OutcomeBox';

type Props = {
  isUnsupported: boolean;
  /** The colour of the flight status. */
  theme: string;
  updateRuleModalStatus: (isOpen: boolean) => void;
};

/** The checker's result, rule by rule, and the organisation's notices for the area. */
export const AirspaceResults = ({ isUnsupported, theme, updateRuleModalStatus }: Props) => {
  const log = useAirspaceEvent(AIRSPACE_CHECK_RESULT);
  const { isLandscape } = useWindow();
  const result = useSelector(getAirspaceCheckResult);
  const hasNotices = useSelector(getNoticeListForAirspaceCheck).notices.length > 0;
  const isSearching = useSelector(getAirspaceCheckFetchNoticeLoading);
  const hasLotams = useSelector(selectedOrgHasFeature(FeatureFlag.LOTAMS));
  // While a check runs, its own search is still to come.
  const isChecking = useSelector(getAirspaceCheckLoading);
  const hasFailed = useSelector(getLacksCheckedNotices) && hasLotams && !isSearching && !isChecking;
  const [chosen, setChosen] = useState<ChosenRule>();

  // The clean-up also runs if a rotation of the device closes the dialog.
  useEffect(() => {
    if (!chosen) return;
    updateRuleModalStatus(true);
    return () => updateRuleModalStatus(false);
  }, [chosen, updateRuleModalStatus]);

  const notices = (hasFailed || hasNotices) && (
    <>
      {hasFailed && (
        <Text role="status" style={styles.failure}>
          The LOTAMs could not be fetched. Some may be missing.
        </Text>
      )}
      {hasNotices && <Notices forAirspace />}
    </>
  );
  const outcomes = (
    <>
      <Announcements texts={entriesOf(result?.announcementList)} />
      {OUTCOME_BOXES.map((look) => (
        <OutcomeBox
          key={look.outcome}
          look={look}
          groups={getRuleGroups(result, look.outcome)}
          onGroupPress={(group) => {
            log('popup_details_modal', { details: `${look.outcome}_${group.code}` });
            setChosen({ look, group });
          }}
        />
      ))}
      {isSearching ? (
        <View style={styles.searching}>
          <SpinningIcon color={theme} />
          <Text style={commonFonts.textMediumDp14Default}>Searching LOTAMs</Text>
        </View>
      ) : (
        notices
      )}
    </>
  );
  return (
    <>
      <ScrollPanel nestedScrollEnabled style={styles.list} contentContainerStyle={styles.content}>
        {isUnsupported ? notices || <NothingToShow /> : outcomes}
      </ScrollPanel>
      {chosen && <CardRuleDialogs {...chosen} isLandscape={isLandscape} onClose={() => setChosen(undefined)} />}
    </>
  );
};

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { flexGrow: 1, gap: moderateScale(10), padding: moderateScale(10) },
  failure: { ...commonFonts.textBoldDp14Black, color: appColors.requiredTextColor },
  searching: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: moderateScale(10) },
});
