import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useNow } from '@/components/hooks/useNow';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgDateTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import {
  getAirspaceCheckParameters,
  getAirspaceCheckResult,
  getCheckpointTimeZone,
} from '@/features/airspace/selectors';

type Props = { dateTime?: string | null; name?: string };

/**
 * Shows the time for which the map applies: that of an airspace check made while the map is open, or else the given
 * time, or else the present.
 */
export const MapDateTimeLayer = ({ dateTime, name }: Props) => {
  const { isLandscape } = useWindow();
  const { formatDateTime, dateFormats } = useOrgDateFormatting();
  const checkpointZone = useSelector(getCheckpointTimeZone);
  const parameters = useSelector(getAirspaceCheckParameters);
  const result = useSelector(getAirspaceCheckResult);
  const now = useNow();
  const [firstResult] = useState(result);

  const time =
    checkpointZone && result && result !== firstResult
      ? formatOrgDateTime(parameters?.startTime ?? now, dateFormats, checkpointZone)
      : formatDateTime(dateTime ?? now);
  return (
    <View pointerEvents="none" style={[styles.box, isLandscape ? styles.sideways : styles.upright]}>
      {Boolean(name) && <Text style={commonFonts.textMediumDp10White}>{name}</Text>}
      <Text style={commonFonts.textMediumDp10White}>{time}</Text>
    </View>
  );
};

const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    padding: moderateScale(6),
    borderRadius: moderateScale(4),
    backgroundColor: appColors.transparentBlack,
  },
  upright: { bottom: moderateScale(8), right: moderateScale(8) },
  sideways: { bottom: moderateScale(24), left: moderateScale(4) },
});
