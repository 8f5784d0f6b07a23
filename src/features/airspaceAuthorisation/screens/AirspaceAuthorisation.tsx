import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { useSystemBars } from '@/components/modals/useSystemBars';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { acceptAirspaceAuthorisationApproval } from '@/features/missions/actions/approvals';
import { getLatestAirspaceAuthorisation } from '@/features/missions/rules/authorities';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getIsAirspaceAuthorisationApprovalViewOnly } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { goBack } from '@/navigation/service/navigation';

/** Not built yet: the authorisation's cards. It can be acknowledged already, since the mission waits for that. */
export const AirspaceAuthorisation = () => {
  const dispatch = useDispatch();
  const { besideBars } = useSystemBars();
  const mission = useSelector(getCurrentMission);
  const isViewOnly = useSelector(getIsAirspaceAuthorisationApprovalViewOnly);
  const authorisation = getLatestAirspaceAuthorisation(mission?.airspaceAuthorisationList);
  return (
    <View style={[styles.screen, besideBars]}>
      <ScrollView contentContainerStyle={styles.content}>
        <Text accessibilityRole="header" style={commonFonts.textBoldDp20Black}>
          {`Airspace Authorisation ${authorisation?.id ?? ''}`}
        </Text>
        <Text style={commonFonts.textRegularDp16Black}>
          This version of the app cannot show the authorisation. Read it and its conditions in the Tamsell.
        </Text>
        {mission && authorisation && !isViewOnly && (
          <Button
            title="Acknowledge"
            color={appColors.rtfColor}
            onPress={() => {
              dispatch(acceptAirspaceAuthorisationApproval(mission.id, authorisation.id, nowToTheSecond()));
              goBack();
            }}
          />
        )}
        <Button title="Back" color={appColors.gray5} onPress={goBack} />
      </ScrollView>
    </View>
  );
};

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: appColors.white },
  content: { flexGrow: 1, justifyContent: 'center', padding: 24, gap: 16 },
});
