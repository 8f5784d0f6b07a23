import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useIsSettled } from '@/components/hooks/useIsSettled';
import { IconFA } from '@/components/icons/IconFA';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getAirspaceCheckExternalParams, getPlannedCheckResult } from '@/features/airspace/selectors';
import { NewMissionAirspaceCheckFooter } from '@/features/airspaceAuthorisation/components/NewMissionAirspaceCheckFooter';
import { getMissionResultsIsDraftSyncingInMissionPlanning } from '@/features/asyncState/selectors';
import {
  getCurrentMissionAvailableActions,
  getCurrentMissionLatestApprovalStatus,
} from '@/features/missions/selectors/currentMission';
import { keyboard } from '@/platform/keyboard';
import { getMainButtonLabel, getRemoval, isDraftSubmitted } from '../../rules/form/footer';
import { getCurrentDraftId, getMissionPlanRequiresApproval } from '../../selectors';
import { getFlyGate } from '../../selectors/flyGate';
import { useFormState } from './formState';
import { REMOVALS, useFooterActions } from './useFooterActions';

const FILL = appColors.missionPlanning.activeIconColor;
const INK = getTextColorOnFill(FILL);
const ICON = { size: moderateScale(22), color: INK };

export const FormFooter = () => {
  const { saveDraftInPlace } = useFormState();
  const { onFly, onRemoveDraft } = useFooterActions();
  const { isDisabled } = useSelector(getFlyGate);
  const status = useSelector(getCurrentMissionLatestApprovalStatus);
  const label = getMainButtonLabel(useSelector(getMissionPlanRequiresApproval), status);
  // An airspace result can enable the button in the middle of a tap, so taps are ignored for a moment.
  const isSettled = useIsSettled(`${useSelector(getPlannedCheckResult)?.flightStatus} ${isDisabled} ${label}`);
  const removal = getRemoval(useSelector(getCurrentDraftId), useSelector(getCurrentMissionAvailableActions));
  const isSyncing = useSelector(getMissionResultsIsDraftSyncingInMissionPlanning);
  const joinsRows = Boolean(useSelector(getAirspaceCheckExternalParams)?.url);
  const isSubmitted = isDraftSubmitted(status);
  const cannotRemove = isSubmitted || isSyncing;

  return (
    <View style={styles.footer}>
      <NewMissionAirspaceCheckFooter authorizationCheckCallback={saveDraftInPlace} />
      <View pointerEvents={isSettled ? 'auto' : 'none'} style={[styles.bar, joinsRows && styles.joined]}>
        {removal && (
          <>
            <TouchableOpacity
              accessibilityRole="button"
              accessibilityLabel={REMOVALS[removal].button}
              aria-busy={isSyncing}
              disabled={cannotRemove}
              onPressIn={keyboard.dismiss}
              onPress={() => onRemoveDraft(removal)}
              style={[styles.button, cannotRemove && styles.disabled]}
            >
              {isSyncing ? (
                <SpinningIcon {...ICON} />
              ) : (
                <IconFA type="FontAwesome6" name={removal === 'delete' ? 'trash-alt' : 'xmark'} {...ICON} />
              )}
            </TouchableOpacity>
            <View style={[styles.divider, isSubmitted && styles.disabled]} />
          </>
        )}
        <TouchableOpacity
          accessibilityRole="button"
          disabled={isDisabled}
          onPressIn={keyboard.dismiss}
          onPress={onFly}
          style={[styles.button, styles.main, isDisabled && styles.disabled]}
        >
          <Text style={styles.label}>{label}</Text>
        </TouchableOpacity>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  footer: { flexShrink: 1, padding: moderateScale(10) },
  bar: { flexDirection: 'row', height: moderateScale(56), borderRadius: moderateScale(10), backgroundColor: FILL },
  joined: { borderTopLeftRadius: 0, borderTopRightRadius: 0 },
  button: { flex: 1, minWidth: moderateScale(48), alignItems: 'center', justifyContent: 'center' },
  main: { flex: 4 },
  disabled: { opacity: DISABLED_OPACITY },
  divider: { width: 1, marginVertical: moderateScale(10), backgroundColor: INK },
  label: { ...commonFonts.textBoldDp20White, color: INK },
});
