import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { navigate } from '@/navigation/service/navigation';
import { getHasReportToFinish, getIsSubmittingIncident } from '../selectors';

/**
 * Opens the current mission's unsent report, which no sync sends. It is needed when the crew has left the flight
 * review, from which a report is started.
 */
export const UnsentReportButton = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const isUnsent = useSelector(getHasReportToFinish);
  const isSubmitting = useSelector(getIsSubmittingIncident);
  if (!isUnsent || isSubmitting) return null;
  return (
    <Button
      title="Finish Unsent Incident Report"
      color={appColors.warningAmber}
      autoHeight
      style={[styles.button, style]}
      onPress={() => navigate('incidentReport')}
    />
  );
};

const styles = StyleSheet.create({
  button: { minHeight: 48, marginVertical: moderateScale(6), paddingHorizontal: moderateScale(12) },
});
