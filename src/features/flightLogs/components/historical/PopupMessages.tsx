import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ConnectedAdvancedModal } from '@/components/modals';
import type { DialogProps } from '@/components/modals/Dialog';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgDate } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { goBack } from '@/navigation/service/navigation';
import { cancelHistoricalFlightSearch, updateHistoricalFlightStatus, uploadHistoricalFlight } from '../../actions';
import { getValidLog } from '../../selectors';
import { HistoricalFlightsStatus } from '../../types';
import type { Period } from './DateSelection';

const { DISCONNECT, ERROR, NEW_SEARCH, SEARCH, SEARCHED, SEARCHING, UPLOADED, UPLOADING } = HistoricalFlightsStatus;

const writeDay = (day?: Date) => (day ? formatOrgDate(day, { dateFormat: 'ddd MMM DD YYYY' }) : '');

const Message = ({ isSearching, children }: { isSearching: boolean; children: ReactNode }) => (
  <View style={styles.message}>
    {isSearching && <ActivityIndicator size="large" color={appColors.continueBlue} accessibilityLabel="Searching" />}
    <Text accessibilityLiveRegion="polite" style={styles.text}>
      {children}
    </Text>
  </View>
);

type Popup = Partial<DialogProps> & { message: ReactNode };

export const PopupMessages = ({ stage, period }: { stage: HistoricalFlightsStatus; period: Period }) => {
  const dispatch = useDispatch();
  const found = useSelector(getValidLog).filter(({ exists }) => !exists).length;
  const setStage = (next: HistoricalFlightsStatus) => dispatch(updateHistoricalFlightStatus(next));

  const popups: { [stage in HistoricalFlightsStatus]?: Popup } = {
    [DISCONNECT]: {
      message: "Unfortunately we couldn't find a network connection. Please connect to the internet and retry.",
      rightButtonText: 'DISMISS',
      onRightButtonPress: () => {
        goBack();
        setStage(SEARCH);
      },
    },
    [ERROR]: {
      message: 'Operation is unsuccessful, please try again.',
      rightButtonText: 'RETRY',
      onRightButtonPress: () => setStage(SEARCH),
    },
    [SEARCHING]: {
      header: 'SEARCHING',
      message: `${writeDay(period.start)} - ${writeDay(period.end)}`,
      rightButtonText: 'CANCEL',
      onRightButtonPress: () => dispatch(cancelHistoricalFlightSearch()),
    },
    [SEARCHED]: {
      message: (
        <>
          Found <Text style={styles.count}>{found}</Text> unidentified flight logs for the search period.
        </>
      ),
      leftButtonText: 'DISMISS',
      onLeftButtonPress: () => setStage(SEARCH),
      rightButtonText: 'UPLOAD',
      rightButtonDisabled: found === 0,
      onRightButtonPress: () => {
        setStage(UPLOADING);
        dispatch(uploadHistoricalFlight());
      },
    },
    [UPLOADED]: {
      message: 'Successfully uploaded!',
      rightButtonText: 'DONE',
      onRightButtonPress: () => setStage(NEW_SEARCH),
    },
  };
  const popup = popups[stage];
  if (!popup) return null;

  const { message, ...dialog } = popup;
  return (
    <ConnectedAdvancedModal
      isVisible
      header="HISTORICAL FLIGHT LOGS"
      themeColor={appColors.brandPrimaryDarker}
      hideLeftButton={!dialog.leftButtonText}
      onCloseModal={() => {}}
      style={styles.box}
      {...dialog}
    >
      <Message isSearching={stage === SEARCHING}>{message}</Message>
    </ConnectedAdvancedModal>
  );
};

const styles = StyleSheet.create({
  box: { height: '95%' },
  message: { flexGrow: 1, justifyContent: 'center', gap: moderateScale(20), padding: moderateScale(16) },
  text: { ...commonFonts.textRegularDp18Black, textAlign: 'center' },
  count: { ...commonFonts.textBoldDp18Black, color: appColors.continueBlue },
});
