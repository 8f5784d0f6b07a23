import { type RouteProp, useRoute } from '@react-navigation/native';
import { isEqual } from 'es-toolkit';
import { use, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { FooterButtons } from '@/components/buttons/FooterButtons';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { ConnectedAdvancedModal } from '@/components/modals';
import type { DialogProps } from '@/components/modals/Dialog';
import { commonFonts } from '@/components/styles/fonts';
import { genericEventLogging } from '@/core/analytics';
import { SPLIT_FLIGHT_ANTICIPATION } from '@/core/constants/analyticsEvents';
import { appColors } from '@/core/palette';
import { EMPTY_LIST } from '@/core/selecting';
import { moderateScale } from '@/core/sizes';
import { updateGlobalRenderKey } from '@/features/device/actions';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { addMissingSortie, updateSortieDetails } from '@/features/missionDetails/actions/flights';
import { findOpened } from '@/features/missions/rules/flights/sortieTwins';
import { getCurrentMissionSorties } from '@/features/missions/selectors/currentResult';
import { getPresentId } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { useBackButton } from '@/navigation/service/hooks';
import { backTo, goBack } from '@/navigation/service/navigation';
import type { MainStackParams } from '@/navigation/service/routes';
import { getFlightRecordsAmendmentState, type RootState } from '@/store/rootState';
import { resetFlightRecordsBuffer } from '../actions';
import { AMENDMENT_COLOR, FlightEditingPanels } from '../components/FlightEditingPanels';
import { RecordsHeader } from '../components/RecordsHeader';
import {
  getOpeningActions,
  NEW_FLIGHT,
  nextFlightNumber,
  toSortieDetails,
  verifyNewFlightDetailsSetup,
  withoutSameEquipment,
} from '../rules/amendment';

type Question = Omit<DialogProps, 'onCloseModal' | 'highlight'> & { highlight?: string };

const BACKGROUND = appColors.temporaryBackgroundColor.amandFlightRecordView;
const HEADER = 'MISSION FLIGHT RECORD';

/** Corrects one flight of the open mission, or adds one that was never recorded. */
export const FlightRecordsAmendmentView = () => {
  const { flight: opened, name } = useRoute<RouteProp<MainStackParams, 'amendment'>>().params;
  const store = useStore<RootState>();
  const dispatch = useDispatch();
  const { mixpanel } = use(MixpanelContext);
  const { isLandscape } = useWindow();
  const userId = useSelector(getAuthUser)?.id;
  const deviceUniqueId = useSelector(getDeviceUniqueId) ?? '';
  const missionId = useSelector(getCurrentMissionId);
  const sorties = useSelector(getCurrentMissionSorties) ?? EMPTY_LIST;
  const resources = useSelector(getFlightResources);
  const details = toSortieDetails(useSelector(getFlightRecordsAmendmentState));
  const [question, setQuestion] = useState<Question>();

  const isNew = name === NEW_FLIGHT;
  // A sync may change the flights' ids and numbers while this screen is open.
  const present = findOpened(sorties, opened);
  const flight = present ?? opened;
  const number = isNew ? nextFlightNumber(sorties) : flight.number;

  /**
   * The details as the screen opened. They may contain a suggested pilot or RPA, which is not a change by the crew.
   */
  const begunWith = useRef<typeof details>(undefined);
  const begin = useEffectEvent(() => {
    for (const action of getOpeningActions(resources, flight, name, sorties.at(-1))) dispatch(action);
    begunWith.current = toSortieDetails(getFlightRecordsAmendmentState(store.getState()));
  });
  useLayoutEffect(() => {
    begin();
    return () => {
      dispatch(resetFlightRecordsBuffer());
    };
  }, [dispatch]);

  const leave = () => {
    dispatch(updateGlobalRenderKey());
    if (isNew && missionId !== null) backTo('missionDetail', { missionId });
    else goBack();
  };

  const askToLeave = () =>
    setQuestion({
      body: isNew ? 'This flight record will not be saved' : 'Your changes will not be saved',
      leftButtonText: 'Cancel',
      rightButtonText: 'Leave',
      onRightButtonPress: leave,
    });
  const onCancel = isNew ? askToLeave : leave;
  useBackButton(() => {
    // Ask first: notes and durations have their own "Save", so the crew may think that everything is saved.
    if (isNew || !isEqual(details, begunWith.current)) askToLeave();
    else leave();
    return true;
  });

  const onSave = () => {
    if (missionId === null) return;
    if (!isNew) {
      // If others have removed the flight, save nothing: another flight may have its number now.
      if (present) dispatch(updateSortieDetails(missionId, number, withoutSameEquipment(details, opened)));
      return leave();
    }
    const missing = verifyNewFlightDetailsSetup(resources, details);
    if (missing.length > 0)
      return setQuestion({
        body: 'Please complete the minimum requirements:\n',
        highlight: missing.join(' | '),
        hideLeftButton: true,
        rightButtonText: 'OK',
      });
    setQuestion({
      body: 'This flight record will be recorded as:\n',
      highlight: `Flight #${number}`,
      leftButtonText: 'Cancel',
      rightButtonText: 'OK',
      onRightButtonPress: () => {
        // The server may have given the mission its id while the question was open.
        const presentId = getPresentId(store.getState(), missionId);
        dispatch(addMissingSortie(presentId, number, deviceUniqueId, details));
        leave();
      },
    });
  };

  const splitFlightSurvey = (anticipation: boolean) => () =>
    genericEventLogging(mixpanel, SPLIT_FLIGHT_ANTICIPATION, { anticipation, userId });
  const askAboutSplitting = () =>
    setQuestion({
      header: 'Coming Soon',
      body: 'Would you like the ability to split a flight?',
      onLeftButtonPress: splitFlightSurvey(false),
      onRightButtonPress: splitFlightSurvey(true),
    });

  const tab = (
    <View style={styles.tab}>
      <Text style={commonFonts.textMediumDp16White}>{isNew ? 'Missing Flight' : `Flight ${number}`}</Text>
    </View>
  );

  return (
    <Container
      statusBarColor={appColors.black}
      barStyle="light-content"
      safeAreaContentColor={BACKGROUND}
      safeAreaBottomColor={BACKGROUND}
    >
      <RecordsHeader title={isNew ? 'Add Flight Record' : 'Amend Flight Record'} right={isLandscape && tab} />
      {!isLandscape && tab}
      <View style={styles.cards}>
        {missionId !== null && (
          <FlightEditingPanels
            missionId={missionId}
            flight={flight}
            priorityCardName={name}
            onSplitPress={askAboutSplitting}
          />
        )}
      </View>
      <FooterButtons onLeftButtonPress={onCancel} onRightButtonPress={onSave} />
      {question && (
        <ConnectedAdvancedModal
          isVisible
          header={HEADER}
          themeColor={AMENDMENT_COLOR}
          {...question}
          highlight={question.highlight && <Text style={styles.highlight}>{question.highlight}</Text>}
          onCloseModal={() => setQuestion(undefined)}
          style={styles.dialog}
        />
      )}
    </Container>
  );
};

const styles = StyleSheet.create({
  tab: {
    alignSelf: 'flex-end',
    paddingVertical: moderateScale(8),
    paddingHorizontal: moderateScale(24),
    borderTopLeftRadius: moderateScale(20),
    borderBottomLeftRadius: moderateScale(20),
    backgroundColor: AMENDMENT_COLOR,
  },
  cards: { flex: 1 },
  dialog: { width: '86%', height: moderateScale(290) },
  highlight: { ...commonFonts.textBoldDp16Black, textAlign: 'center' },
});
