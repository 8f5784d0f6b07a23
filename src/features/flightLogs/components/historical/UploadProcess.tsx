import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { formatOrgDate } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import { updateHistoricalFlightStatus } from '../../actions';
import {
  getHistoricalFlightInProgress,
  getHistoricalFlightInTotal,
  getIsUploadingBulkFlightLogs,
} from '../../selectors';
import { HistoricalFlightsStatus } from '../../types';
import { cardStyles } from '../styles';

export const UploadProcess = () => {
  const dispatch = useDispatch();
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const total = useSelector(getHistoricalFlightInTotal);
  const progress = useSelector(getHistoricalFlightInProgress);
  const isUploading = useSelector(getIsUploadingBulkFlightLogs);
  const percent = total ? (progress * 100) / total : 0;
  return (
    <View style={cardStyles.card}>
      <Text style={styles.date}>{formatOrgDate(new Date(), dateFormats)}</Text>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel="Flight Logs Uploaded"
        aria-valuemin={0}
        aria-valuemax={total}
        aria-valuenow={progress}
        style={styles.track}
      >
        <View style={[styles.bar, { width: `${percent}%` }]} />
      </View>
      <View style={[cardStyles.row, cardStyles.wide]}>
        <Text style={[styles.figure, flex.flex_1]}>{`${progress} of ${total} Flight Logs Uploaded`}</Text>
        <Text style={styles.figure}>{`${percent.toFixed(2)}%`}</Text>
      </View>
      <Button
        title="New Search"
        color={appColors.brandPrimaryDarker}
        disabled={isUploading}
        onPress={() => dispatch(updateHistoricalFlightStatus(HistoricalFlightsStatus.SEARCH))}
        style={cardStyles.wide}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  date: { ...commonFonts.textBoldDp18Black, color: appColors.continueBlue },
  track: {
    alignSelf: 'stretch',
    height: moderateScale(14),
    borderRadius: moderateScale(7),
    backgroundColor: appColors.gray5,
    overflow: 'hidden',
  },
  bar: { height: '100%', backgroundColor: appColors.continueBlue },
  figure: commonFonts.textMediumDp16Black,
});
