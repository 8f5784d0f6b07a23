import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { appColors } from '@/core/palette';
import { getSelectedOrgPlanMissionStatus } from '@/features/asyncState/selectors';
import { GAP } from '../styles';

export const LOADING_MESSAGE = 'Loading planning details for this organisation…';
export const UNAVAILABLE_MESSAGE =
  "Planning details aren't available for this organisation yet. Go back to the mission list and pull down to refresh.";
export const BACK_BUTTON_TITLE = 'Back to mission list';

/** Shown instead of the form while the device lacks the organisation's planning details. */
export const PlanningDetailsUnavailable = ({ onBack }: { onBack: () => void }) => {
  const { status } = useSelector(getSelectedOrgPlanMissionStatus);
  return (
    <ScrollView contentContainerStyle={own.column}>
      <BlankIndications message={status === 'loading' ? LOADING_MESSAGE : UNAVAILABLE_MESSAGE} />
      <Button
        title={BACK_BUTTON_TITLE}
        color={appColors.missionPlanning.activeIconColor}
        onPress={() => onBack()}
        style={own.button}
      />
    </ScrollView>
  );
};

const own = StyleSheet.create({
  column: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: GAP * 3, padding: GAP * 2 },
  button: { paddingHorizontal: GAP * 3 },
});
