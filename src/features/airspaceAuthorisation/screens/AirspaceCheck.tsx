import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { entriesOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { Announcements } from '@/features/airspace/components/outcomes/Announcements';
import { MissionRuleDialogs } from '@/features/airspace/components/outcomes/MissionRuleDialogs';
import { NothingToShow } from '@/features/airspace/components/outcomes/NothingToShow';
import { OutcomeBoxes } from '@/features/airspace/components/outcomes/OutcomeBoxes';
import { useOpenOutcomes } from '@/features/airspace/components/outcomes/useOpenOutcomes';
import { AIRSPACE_LABEL } from '@/features/airspace/rules/labels';
import { getAirspaceCheckOutcomesByType, getPlanEnd } from '@/features/airspace/rules/missionOutcomes';
import { getLastPlanVerdict } from '@/features/airspace/selectors';
import { FlightStatus } from '@/features/airspace/types';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { LandscapeWrapper } from '../components/check/LandscapeWrapper';
import { RuleBlock } from '../components/check/RuleBlock';
import { PLANNED_READING } from '../rules/plannedCheck';

/** The result of the check of the mission that is being planned. It starts no check itself. */
export const AirspaceCheck = () => {
  const window = useWindow();
  const { result, plan } = useSelector(getLastPlanVerdict) ?? {};
  const startTime = plan?.missionDate ?? undefined;
  const endTime = getPlanEnd({ startTime, duration: plan?.missionEstimatedTime ?? 0 });
  const openOutcomes = useOpenOutcomes();
  const types = getAirspaceCheckOutcomesByType(result, PLANNED_READING);
  const isUnavailable = result === null || result?.flightStatus === FlightStatus.NA;
  useGoBackOnBackButton();

  const card = (title: string, content: ReactNode) => (
    <View style={styles.card}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {isUnavailable ? <NothingToShow /> : content}
    </View>
  );
  const results = card(
    'Airspace Details',
    <>
      <Announcements texts={entriesOf(result?.announcementList)} />
      {types.length === 0 && <Text style={commonFonts.textRegularDp16Black}>No rule outcomes</Text>}
      <OutcomeBoxes types={types} openOutcomes={openOutcomes} />
    </>,
  );
  const details = card(
    result?.ruleset || 'Flight Area',
    <View style={styles.panel}>
      {types.flatMap(({ look: { outcome }, rules }) =>
        rules.map((rule) => <RuleBlock key={`${outcome} ${rule.code}`} box={outcome} rule={rule} />),
      )}
    </View>,
  );

  return (
    <Container>
      <NavigationBar window={window} header={AIRSPACE_LABEL} onBack={goBack} />
      {window.isLandscape ? (
        <LandscapeWrapper
          leftChildren={<ScrollView style={[styles.body, styles.leftPane]}>{results}</ScrollView>}
          rightChildren={<ScrollView style={styles.body}>{details}</ScrollView>}
        />
      ) : (
        <ScrollView style={styles.body}>
          {results}
          {details}
        </ScrollView>
      )}
      {result && !isUnavailable && (
        <MissionRuleDialogs
          result={result}
          reading={PLANNED_READING}
          plan={[startTime, endTime]}
          openOutcomes={openOutcomes}
        />
      )}
    </Container>
  );
};

const styles = StyleSheet.create({
  body: { flex: 1, backgroundColor: appColors.gray7 },
  leftPane: { borderRightWidth: 1, borderColor: appColors.white },
  card: { gap: moderateScale(10), padding: moderateScale(14) },
  title: { ...commonFonts.textBoldDp18Black, color: appColors.brandPrimaryDarker },
  panel: {
    gap: moderateScale(18),
    padding: moderateScale(12),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
});
