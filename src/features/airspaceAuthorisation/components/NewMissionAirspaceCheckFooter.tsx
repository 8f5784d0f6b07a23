import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { useWindow } from '@/components/hooks/useWindow';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getAirspaceAuthorizationCheckUIValue, getAirspaceCheckUIValue } from '@/features/airspace/rules/displayValues';
import { AIRSPACE_CHECK_LOADING_LABEL, AIRSPACE_LABEL, NOT_AVAILABLE_LABEL } from '@/features/airspace/rules/labels';
import { getAirspaceErrorMessage, getAirspaceJurisdiction, getPlannedCheckResult } from '@/features/airspace/selectors';
import { AirspaceCheckSupport, CountryCode } from '@/features/airspace/types';
import { stopMissionResultsIsDraftSyncingInMissionPlanning } from '@/features/asyncState/actions';
import { getMissionResultsIsDraftSyncingInMissionPlanning } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getOldVerdictTime } from '@/features/planMission/selectors/flyGate';
import { navigate } from '@/navigation/service/navigation';
import { getOfferedAuthorisations, isFlyable } from '../rules/footer';
import { FooterRow, OfflineRow } from './footer/FooterRow';
import { getCanAuthorise, getIsPlanBeingChecked, getSelectedWorkflow } from './footer/selectors';
import { type SaveDraftFirst, useOpenAuthorisation } from './footer/useOpenAuthorisation';
import { useValidity } from './footer/useValidity';

const AirspaceCheckRow = () => {
  const result = useSelector(getPlannedCheckResult);
  const look = getAirspaceCheckUIValue(result, useSelector(getAirspaceJurisdiction));
  const { formatDateTime } = useOrgDateFormatting();
  const time = useSelector(getOldVerdictTime);
  // A result of null means that the place is outside all jurisdictions.
  const label = result === null ? NOT_AVAILABLE_LABEL : look.airspaceCheckLabel;
  const verdict = label + (time ? `, last updated: ${formatDateTime(time)}` : '');
  const isChecking = useSelector(getIsPlanBeingChecked);
  const failure = useSelector(getAirspaceErrorMessage);
  const error = result === undefined ? failure : null;
  const workflow = useSelector(getSelectedWorkflow);
  const missionId = useSelector(getCurrentMission)?.id;
  return (
    <FooterRow
      title={AIRSPACE_LABEL}
      detail={isChecking ? AIRSPACE_CHECK_LOADING_LABEL : error || verdict}
      hasFailed={Boolean(error) && !isChecking}
      look={look}
      isBusy={isChecking}
      disabled={Boolean(error || isChecking || look.disabled || !workflow)}
      onPress={() => navigate('airspaceCheck', { missionId })}
    />
  );
};

const SavingOverlay = () => {
  const { width, height, isLandscape } = useWindow();
  const isAmerican = useSelector(getPlannedCheckResult)?.jurisdiction === CountryCode.USA;
  return (
    <LoadingScreen
      icon="drone"
      statusColor={appColors.missionPlanning.activeIconBGColor}
      text={`Checking Airspace ${isAmerican ? 'Authorization' : 'Authorisation'}...`}
      style={[styles.card, { transform: [{ translateY: isLandscape ? -0.05 * width : -0.3 * height }] }]}
    />
  );
};

/**
 * Whether the draft is being saved. Clears a flag that is still set when the form opens or the app returns, because
 * the overlay would never go away.
 */
const useIsSavingDraft = () => {
  const dispatch = useDispatch();
  const isSaving = useSelector(getMissionResultsIsDraftSyncingInMissionPlanning);
  const clear = () => {
    if (isSaving) dispatch(stopMissionResultsIsDraftSyncingInMissionPlanning());
  };
  const onOpen = useEffectEvent(clear);
  useEffect(() => onOpen(), []);
  useForeground(clear);
  return isSaving;
};

type Props = { authorizationCheckCallback?: SaveDraftFirst };

/** The result of the draft's airspace check, and the buttons that open the authority's pages. */
export const NewMissionAirspaceCheckFooter = ({ authorizationCheckCallback }: Props) => {
  const jurisdiction = useSelector(getAirspaceJurisdiction);
  const result = useSelector(getPlannedCheckResult);
  const isChecking = useSelector(getIsPlanBeingChecked);
  const isConnected = useSelector(getNetworkConnected);
  const canAuthorise = useSelector(getCanAuthorise);
  const hasMission = useSelector(getCurrentMission) !== null;
  const isSupported = jurisdiction?.airspaceCheckSupport !== AirspaceCheckSupport.NONE;
  const onlyAuthorises = jurisdiction?.airspaceCheckSupport === AirspaceCheckSupport.AUTHORISATION_CHECK;
  const isSaving = useIsSavingDraft();
  const { label, needsAttention, isFetching } = useValidity(isSupported && canAuthorise);
  const open = useOpenAuthorisation(authorizationCheckCallback);

  if (!isSupported) return null;
  if (!isConnected)
    return (
      <View style={styles.panel}>
        {result && !onlyAuthorises && <AirspaceCheckRow />}
        <OfflineRow />
      </View>
    );
  if (onlyAuthorises && !canAuthorise) return null;

  const look = getAirspaceAuthorizationCheckUIValue(result, [], jurisdiction);
  return (
    <View style={[styles.panel, isSaving && styles.raised]}>
      {!onlyAuthorises && <AirspaceCheckRow />}
      {canAuthorise &&
        getOfferedAuthorisations(result, jurisdiction).map((settings) => (
          <FooterRow
            key={settings.type}
            title={look.authorizationLabel}
            detail={label && isFetching ? 'Loading...' : label}
            needsAttention={needsAttention && !isFetching}
            look={look}
            isBusy={isFetching || isChecking}
            disabled={isChecking || !hasMission || !isFlyable(result, onlyAuthorises)}
            onPress={() => open(settings)}
          />
        ))}
      {isSaving && <SavingOverlay />}
    </View>
  );
};

const styles = StyleSheet.create({
  panel: {
    ...elevationShadowStyle(3),
    gap: moderateScale(6),
    paddingVertical: moderateScale(6),
    borderTopLeftRadius: moderateScale(10),
    borderTopRightRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  // The overlay's card covers the form's buttons too. Its maximum size keeps it on the screen of a tablet.
  raised: { zIndex: 1 },
  card: { maxWidth: moderateScale(210), maxHeight: moderateScale(210) },
});
