import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useScreenStatus } from '@/components/hooks/useScreenStatus';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { BaseTextTicker } from '@/components/texts/BaseTextTicker';
import { formatOrgDate, formatOrgTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { MapButton, MapButtonIcon } from '@/features/map/components/controls/MapButton';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { DisplayableMission } from '@/features/missions/types';
import { locale } from '@/platform/locale';
import { setupLocationName } from '../../rules/overview';
import { getMissionFlag } from '../../selectors';

type Props = { mission: DisplayableMission; onToggleDocumentation: () => void; setFullMapView: () => void };

/** The mission's name, location, date and status. A press opens its documentation. */
export const MissionOverview = ({ mission, onToggleDocumentation, setFullMapView }: Props) => {
  const { isLandscape } = useWindow();
  const { deviceLandscape } = useScreenStatus();
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const { label, colour } = useSelector(getMissionFlag);
  const fill = { backgroundColor: colour };
  const ink = { color: getTextColorOnFill(colour) };
  const time = [formatOrgTime, formatOrgDate].map((format) =>
    format(mission.missionDate, dateFormats, locale.timeZone()),
  );

  return (
    <View style={[styles.header, isLandscape && styles.sideBySide]}>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityHint="Opens the mission's documentation"
        activeOpacity={0.8}
        onPress={onToggleDocumentation}
        style={{ width: deviceLandscape ? '55%' : '95%' }}
      >
        <View style={styles.upper}>
          <View style={styles.names}>
            <BaseTextTicker text={mission.name ?? ''} fontStyle={commonFonts.textRegularDp20Black} />
            <BaseTextTicker text={setupLocationName(mission)} fontStyle={styles.location} />
          </View>
          <View style={[styles.flag, fill]}>
            <Text style={[commonFonts.textMediumDp16Black, ink]}>{label}</Text>
          </View>
        </View>
        <View style={styles.lower}>
          <View style={[styles.strip, fill]}>
            <Text numberOfLines={1} style={[commonFonts.textMediumDp14Black, styles.time, ink]}>
              {time.join(' ')}
            </Text>
            <Text style={[commonFonts.textMediumDp14Black, ink]}>Tap to Open</Text>
          </View>
          <View style={[styles.slant, { borderTopColor: colour }]} />
        </View>
      </TouchableOpacity>
      <View style={styles.mapButton}>
        <MapButton label="Full map" onPress={setFullMapView}>
          <MapButtonIcon name="expand-arrows-alt" type="FontAwesome5" color={appColors.black} />
        </MapButton>
      </View>
    </View>
  );
};

const STRIP = moderateScale(30);
const INSET = moderateScale(12);

const styles = StyleSheet.create({
  header: { marginTop: moderateScale(6), pointerEvents: 'box-none' },
  sideBySide: { flexDirection: 'row', justifyContent: 'space-between' },
  upper: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    backgroundColor: appColors.white,
    ...elevationShadowStyle(4),
  },
  names: { flex: 1, paddingHorizontal: INSET, paddingVertical: moderateScale(8), gap: moderateScale(2) },
  location: { ...commonFonts.textMediumDp14Black, color: appColors.gray2 },
  flag: {
    minWidth: moderateScale(60),
    minHeight: STRIP,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: moderateScale(8),
  },
  lower: { flexDirection: 'row', width: '90%' },
  strip: {
    flex: 1,
    height: STRIP,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: moderateScale(8),
    paddingLeft: INSET,
  },
  time: { flexShrink: 1 },
  slant: { borderTopWidth: STRIP, borderRightWidth: STRIP * 0.7, borderRightColor: appColors.transparent },
  mapButton: { alignSelf: 'flex-end', marginBottom: 'auto', marginHorizontal: INSET },
});
