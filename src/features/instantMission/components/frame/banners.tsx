import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { IconFA } from '@/components/icons/IconFA';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import {
  getInstantMissionCalibrating,
  getInstantMissionLoading,
  getOrgDetailsLoading,
} from '@/features/asyncState/selectors';
import {
  getCanPlanBothButNotAPilotAndWithInstantMissionPermission,
  getOrgSettings,
  getPermissionCanPlanStandardAndInstantMission,
} from '@/features/missions/selectors/list';
import { getDirtyInstantMissions } from '@/features/missions/selectors/results';
import { MissionTypeSelection } from '@/features/planMission/components/form/MissionTypeSelection';
import type { RootState } from '@/store/rootState';
import { DOTS, getStepsContent } from '../../rules/screen/stepContent';
import { getIsRunning, getRunningStep } from '../selectors';
import { GAP, shared } from '../styles';

const OVERLAYS = [
  { isShown: getOrgDetailsLoading, icon: 'sitemap', text: 'Loading Org Details' },
  { isShown: getInstantMissionLoading, icon: 'rocket', text: 'Saving Data' },
  { isShown: getInstantMissionCalibrating, icon: 'rocket', text: 'Calibrating' },
];

/**
 * Covers the screen while something loads. A running mission can still be used, except while a step is being saved.
 */
export const InstantMissionLoadingSection = () => {
  const overlay = useSelector((state: RootState) => OVERLAYS.find(({ isShown }) => isShown(state)));
  const isSaving = useSelector(getInstantMissionLoading);
  const letsTapsThrough = useSelector(getIsRunning) && !isSaving;
  const { isLandscape } = useWindow();
  return (
    overlay && (
      <View pointerEvents={letsTapsThrough ? 'none' : 'auto'} style={styles.overlay}>
        <View style={[styles.card, isLandscape && styles.besideButtons]}>
          <LoadingScreen icon={overlay.icon} text={overlay.text} />
        </View>
      </View>
    )
  );
};

export const InstantMissionStateBanner = () => {
  const count = useSelector(getDirtyInstantMissions).length;
  if (count === 0) return null;
  return <Text style={styles.unsynced}>{`${count} Unsynced Instant Mission${count > 1 ? 's' : ''}`}</Text>;
};

const getOffersSwitch = (state: RootState) =>
  !getCanPlanBothButNotAPilotAndWithInstantMissionPermission(state) &&
  Boolean(getOrgSettings(state)?.instantMissionWorkflowValid) &&
  getPermissionCanPlanStandardAndInstantMission(state) &&
  getRunningStep(state) === 'initial';

/** The current step. Before the start it can be a switch between standard and instant missions instead. */
export const InstantMissionSetupBanner = () => {
  const { width, height, isLandscape } = useWindow();
  const step = getStepsContent(useSelector(getRunningStep));
  if (useSelector(getOffersSwitch)) return <MissionTypeSelection customSectionStyle={isLandscape && styles.white} />;
  return (
    <View style={[styles.band, { minHeight: 0.1 * Math.max(width, height) + moderateScale(5) }]}>
      {step && (
        <>
          <Text accessibilityRole="header" style={commonFonts.textBoldDp18Black}>
            {step.name}
          </Text>
          <View accessible role="img" accessibilityLabel={`Step ${step.dot} of ${DOTS.length}`} style={shared.row}>
            {DOTS.map((dot) =>
              dot === step.dot ? (
                <IconFA key={dot} type="FontAwesome" name="circle" size={moderateScale(14)} color={appColors.black} />
              ) : (
                <IconFA key={dot} type="FontAwesome5" name="circle" size={moderateScale(12)} color={appColors.gray3} />
              ),
            )}
          </View>
        </>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, zIndex: 10 },
  card: { flex: 1 },
  besideButtons: { width: '50%' },
  unsynced: {
    ...commonFonts.textMediumDp14Black,
    textAlign: 'center',
    paddingVertical: moderateScale(4),
    backgroundColor: appColors.underMaintenanceYellow,
  },
  white: { backgroundColor: appColors.white },
  band: { alignItems: 'center', justifyContent: 'center', gap: GAP, backgroundColor: appColors.gray6 },
});
