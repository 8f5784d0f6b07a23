import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useNow } from '@/components/hooks/useNow';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { entriesOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getCheckpointTimeZone } from '@/features/airspace/selectors';
import {
  acceptAirspaceAuthorisationApproval,
  updateAirspaceAuthorisationApproval,
} from '@/features/missions/actions/approvals';
import { getLatestAirspaceAuthorisation } from '@/features/missions/rules/authorities';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getIsAirspaceAuthorisationApprovalViewOnly } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import type { DisplayableMission } from '@/features/missions/types';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { AirspaceAuthorisationCondition } from '../components/cards/AirspaceAuthorisationCondition';
import { AirspaceAuthorisationDetails } from '../components/cards/AirspaceAuthorisationDetails';
import { AirspaceAuthorisationGrid } from '../components/cards/AirspaceAuthorisationGrid';
import { AirspaceAuthorisationMessage } from '../components/cards/AirspaceAuthorisationMessage';
import { AirspaceAuthorisationMapView } from '../components/maps/AirspaceAuthorisationMapView';
import { getConditionsText, getVerdict, withCurrentState } from '../rules/shownAuthorisation';
import type { AirspaceAuthorisation as Authorisation } from '../types';

const TITLE = 'Authorisation';

const Verdict = ({ authorisation, timeZone }: { authorisation: Authorisation; timeZone?: string }) => {
  const now = useNow();
  return (
    <AirspaceAuthorisationCondition
      conditions={getConditionsText(authorisation)}
      {...getVerdict(authorisation, timeZone, now)}
    />
  );
};

const Content = ({ mission }: { mission: DisplayableMission | null }) => {
  const dispatch = useDispatch();
  const window = useWindow();
  const isViewOnly = useSelector(getIsAirspaceAuthorisationApprovalViewOnly);
  const checkpointTimeZone = useSelector(getCheckpointTimeZone);
  const list = mission?.airspaceAuthorisationList;
  // Read only once, so that a refresh does not replace the text that the pilot is about to acknowledge.
  const [read] = useState(() => getLatestAirspaceAuthorisation(entriesOf(list)));
  const authorisation = read && withCurrentState(read, list);
  const timeZone = mission?.timeZone || checkpointTimeZone || undefined;

  const acknowledge = mission && authorisation && !isViewOnly && (
    <Button
      title="Acknowledge"
      color={appColors.confirmGreen}
      onPress={() => {
        dispatch(acceptAirspaceAuthorisationApproval(mission.id, authorisation.id, nowToTheSecond()));
        dispatch(updateAirspaceAuthorisationApproval(mission.id, false));
        goBack();
      }}
    />
  );
  const map = mission && authorisation && (
    <AirspaceAuthorisationMapView key="map" mission={mission} authorisation={authorisation} />
  );
  const verdict = authorisation && <Verdict key="verdict" authorisation={authorisation} timeZone={timeZone} />;
  const margins = { paddingHorizontal: window.width * (window.isLandscape ? 0.02 : 0.05) };

  return (
    <Container>
      {!window.isLandscape && <NavigationBar window={window} header={TITLE} onBack={goBack} />}
      <View style={styles.panes}>
        <View style={styles.pane}>
          <ScrollView contentContainerStyle={[styles.column, margins]}>
            {mission && authorisation && (
              <>
                {/* In landscape the verdict comes first. Below the map it would be out of sight, while
                    "Acknowledge" is not. */}
                {window.isLandscape ? [verdict, map] : [map, verdict]}
                <AirspaceAuthorisationGrid authorisation={authorisation} />
                <AirspaceAuthorisationDetails mission={mission} authorisation={authorisation} timeZone={timeZone} />
                <AirspaceAuthorisationMessage messageList={entriesOf(authorisation.messageList)} timeZone={timeZone} />
              </>
            )}
            {!window.isLandscape && acknowledge}
          </ScrollView>
        </View>
        {window.isLandscape && (
          <View style={styles.pane}>
            <View style={styles.heading}>
              <Text accessibilityRole="header" style={commonFonts.textBoldDp24Black}>
                {TITLE}
              </Text>
            </View>
            <View style={styles.pane}>
              <View style={[styles.column, styles.buttons, margins]}>
                <Button title="Cancel" titleStyle={commonFonts.textMediumDp16Gray2} onPress={goBack} />
                {acknowledge}
              </View>
            </View>
          </View>
        )}
      </View>
    </Container>
  );
};

/** The latest authorisation of the current mission, to be read and acknowledged. It calls no server. */
export const AirspaceAuthorisation = () => {
  const mission = useSelector(getCurrentMission);
  useGoBackOnBackButton();
  return <Content key={mission?.id} mission={mission} />;
};

const styles = StyleSheet.create({
  panes: { flex: 1, flexDirection: 'row', backgroundColor: appColors.white },
  pane: { flex: 1 },
  column: { gap: moderateScale(12), paddingVertical: moderateScale(12) },
  heading: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: '4%',
    borderBottomWidth: 1,
    borderColor: appColors.gray5,
  },
  buttons: { flex: 1, justifyContent: 'flex-end' },
});
