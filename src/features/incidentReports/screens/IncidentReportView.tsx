import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { backTo } from '@/navigation/service/navigation';
import { Buttons, IncidentScreen } from '../components/IncidentScreen';
import { GAP, IncidentReportStyles } from '../components/styles';
import { useStartReport } from '../components/useStartReport';

const AGENDA = ['Impacts', 'Details', 'Summary'];

/** The first screen of an incident report. It lists the stages and starts the report. */
export const IncidentReportView = () => {
  const missionId = useSelector(getCurrentMissionId) ?? undefined;
  const start = useStartReport();
  const footer = (
    <Buttons>
      <Button title="Start an Incident Report" color={appColors.buttonColor} onPress={start} />
      <Button title="Cancel" color={appColors.gray5} onPress={() => backTo('missionDetail', { missionId })} />
    </Buttons>
  );
  return (
    <IncidentScreen title="Incident Reporting" footer={footer}>
      {AGENDA.map((stage, place) => (
        <View key={stage} style={styles.stage}>
          <View style={styles.circle}>
            <Text style={commonFonts.textMediumDp20Black}>{place + 1}</Text>
          </View>
          <Text style={commonFonts.textMediumDp20Black}>{stage}</Text>
        </View>
      ))}
    </IncidentScreen>
  );
};

const CIRCLE = moderateScale(48);

const styles = StyleSheet.create({
  stage: { ...IncidentReportStyles.row, marginTop: GAP, marginLeft: 2 * GAP },
  circle: {
    width: CIRCLE,
    height: CIRCLE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CIRCLE / 2,
    borderWidth: 2,
    borderColor: appColors.brandPrimary,
  },
});
