import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgDateTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { DIALOG_LOOK, MissionRuleDialogs } from '@/features/airspace/components/outcomes/MissionRuleDialogs';
import { NothingToShow } from '@/features/airspace/components/outcomes/NothingToShow';
import { OutcomeFrame } from '@/features/airspace/components/outcomes/OutcomeBox';
import { OutcomeBoxes } from '@/features/airspace/components/outcomes/OutcomeBoxes';
import { RuleDialog } from '@/features/airspace/components/outcomes/RuleDialog';
import { useOpenOutcomes } from '@/features/airspace/components/outcomes/useOpenOutcomes';
import { AIRSPACE_LABEL } from '@/features/airspace/rules/labels';
import { getAirspaceCheckOutcomesByType, getPlanEnd } from '@/features/airspace/rules/missionOutcomes';
import { getCheckpointTimeZone } from '@/features/airspace/selectors';
import { FlightStatus } from '@/features/airspace/types';
import { getInstantMissionAirspaceCheckLoading } from '@/features/asyncState/selectors';
import type { LngLat } from '@/features/map/types';
import { hasNoRules, INSTANT_READING } from '../rules/checkResults';
import { isCheckedAt } from '../rules/instantCheck';
import {
  getInstantMissionAirspaceCheckParameters,
  getInstantMissionAirspaceCheckResult,
  getInstantMissionAirspaceMessage,
} from '../selectors';

const useLastUpdated = () => {
  const { dateFormats, timezone } = useOrgDateFormatting();
  const checkpointZone = useSelector(getCheckpointTimeZone);
  const startTime = useSelector(getInstantMissionAirspaceCheckParameters)?.startTime;
  return formatOrgDateTime(startTime, dateFormats, checkpointZone || timezone);
};

/** The outcome of the latest check at the device's position. As high as its content, so the parent has to scroll. */
export const InstantMissionAirspaceCheckSection = ({ position }: { position?: LngLat }) => {
  const { width, height, isLandscape } = useWindow();
  const result = useSelector(getInstantMissionAirspaceCheckResult);
  const parameters = useSelector(getInstantMissionAirspaceCheckParameters);
  const message = useSelector(getInstantMissionAirspaceMessage);
  const isChecking = useSelector(getInstantMissionAirspaceCheckLoading);
  // Once the device has left the checked area, the old verdict is hidden, even before the next check begins.
  const isLoading = isChecking || Boolean(result && position && !isCheckedAt(position, parameters));
  const lastUpdated = useLastUpdated();
  const openOutcomes = useOpenOutcomes();
  const [isOutcomeOpenModal, setIsOutcomeOpenModal] = useState(false);

  const renderAirspaceCheckResults = () => {
    if (isLoading)
      return (
        <View style={[styles.box, styles.progress]}>
          <ActivityIndicator color={appColors.white} accessibilityLabel="Loading" />
          <Text style={commonFonts.textBoldDp16White}>Checking Airspace...</Text>
        </View>
      );
    if (!result)
      return (
        <View style={[styles.strip, { minHeight: 0.15 * (isLandscape ? width : height) }]}>
          <View style={[styles.box, styles.warning]}>
            <Text style={styles.warningText}>{message || 'Airspace Check Unavailable'}</Text>
          </View>
        </View>
      );
    if (hasNoRules(result))
      return (
        <View style={[styles.strip, { minHeight: 0.2 * height }]}>
          <Text style={styles.note}>Your location is in a different jurisdiction but you're still allowed to fly.</Text>
        </View>
      );
    if (result.flightStatus === FlightStatus.NA) return <NothingToShow />;

    const types = getAirspaceCheckOutcomesByType(result, INSTANT_READING);
    const [priority] = types;
    const close = () => setIsOutcomeOpenModal(false);
    return (
      <>
        <Text style={commonFonts.textRegularDp14Gray2}>{`Last updated: ${lastUpdated}`}</Text>
        {priority && (
          <OutcomeFrame
            look={priority.look}
            count={priority.rules.length}
            onPress={() => setIsOutcomeOpenModal(true)}
          />
        )}
        {isOutcomeOpenModal && (
          <RuleDialog
            {...DIALOG_LOOK}
            header="Airspace Check Result"
            left={{ text: 'Cancel', onPress: close }}
            onOk={close}
          >
            <OutcomeBoxes types={types} openOutcomes={openOutcomes} />
          </RuleDialog>
        )}
        <MissionRuleDialogs
          result={result}
          reading={INSTANT_READING}
          plan={[parameters?.startTime, getPlanEnd(parameters)]}
          openOutcomes={openOutcomes}
        />
      </>
    );
  };

  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={commonFonts.textBoldDp18Black}>
        {AIRSPACE_LABEL}
      </Text>
      {renderAirspaceCheckResults()}
    </View>
  );
};

const styles = StyleSheet.create({
  section: { gap: moderateScale(8) },
  strip: { justifyContent: 'center' },
  box: {
    minHeight: moderateScale(54),
    alignItems: 'center',
    justifyContent: 'center',
    padding: moderateScale(12),
    borderRadius: moderateScale(10),
  },
  progress: { flexDirection: 'row', gap: moderateScale(10), backgroundColor: appColors.brandPrimaryDarker },
  warning: { backgroundColor: appColors.warningAmber },
  warningText: {
    ...commonFonts.textBoldDp16Black,
    textAlign: 'center',
    color: getTextColorOnFill(appColors.warningAmber),
  },
  note: { ...commonFonts.textRegularDp16Black, textAlign: 'center' },
});
