import { useRoute } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { commonFonts } from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getAirspaceCheckLoading, getOrgDetailsLoading } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { alerts } from '@/platform/alerts';
import { applyAirspaceCheckDataToMissionPlanning } from '../../actions';
import type { FooterStyle } from '../../rules/card/footer';
import { getApplyAirspaceCheckMissionEligibility } from '../../selectors';

type Props = { look: FooterStyle; onClose: () => void; onPlanned: () => void };

const PlanButton = ({ onPlanned }: Pick<Props, 'onPlanned'>) => {
  const dispatch = useDispatch();
  const isConnected = useSelector(getNetworkConnected);
  const isEligible = useSelector(getApplyAirspaceCheckMissionEligibility);
  const isLoading = useSelector(getAirspaceCheckLoading);
  const canPlan = isConnected && isEligible && !isLoading;
  const isFetchingWorkflows = useSelector(getOrgDetailsLoading);

  const plan = () => {
    dispatch(applyAirspaceCheckDataToMissionPlanning());
    onPlanned();
  };
  const explain = () => {
    if (isLoading) alerts.show('The airspace is still being checked. Please wait a moment and try again.');
    else if (isConnected && isFetchingWorkflows)
      alerts.show('Mission planning details are still loading. Please wait a moment and try again.');
    else alerts.show('There are no workflows with this ruleset available.');
  };
  return (
    <Button
      autoHeight
      title="Plan"
      color={appColors.white}
      titleStyle={commonFonts.textBoldDp16Black}
      style={[styles.plan, !canPlan && styles.dimmed]}
      onPress={canPlan ? plan : explain}
    />
  );
};

export const StatusFooter = ({ look: { icon, fill, text }, onClose, onPlanned }: Props) => {
  const { name: routeName } = useRoute();
  const onFill = { color: getTextColorOnFill(fill) };
  return (
    <View style={[styles.footer, { backgroundColor: fill }]}>
      <TouchableOpacity accessibilityRole="button" onPress={onClose} style={styles.verdict}>
        <CircularIcon {...icon} borderWidth={0} radius={moderateScale(18)} style={styles.icon} />
        <View style={styles.texts}>
          <Text style={[commonFonts.textBoldDp16Black, onFill]}>{text}</Text>
          <Text style={[commonFonts.textRegularDp12Black, onFill]}>(Tap to Close)</Text>
        </View>
      </TouchableOpacity>
      {routeName === 'airspace' && <PlanButton onPlanned={onPlanned} />}
    </View>
  );
};

const GAP = moderateScale(10);

const styles = StyleSheet.create({
  footer: { flexDirection: 'row', alignItems: 'center', borderRadius: moderateScale(10) },
  verdict: {
    flex: 1,
    minHeight: moderateScale(72),
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    padding: GAP,
  },
  icon: { alignSelf: 'center' },
  texts: { flex: 1 },
  plan: { minHeight: moderateScale(46), marginRight: GAP, paddingHorizontal: moderateScale(14) },
  dimmed: { opacity: DISABLED_OPACITY },
});
