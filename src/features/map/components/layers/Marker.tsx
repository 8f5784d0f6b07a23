import { StyleSheet, Text, View } from 'react-native';
import { MarkerPointDone, MarkerPointEdit } from '@/assets/imgs/missionPlanning/MarkerPoints';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import type { MapFeatureProperties } from '../../types';

/** The middle of this view is the tip of the pin, so that the tip points at the marked position. */
export const Marker = ({ icon: { icon, iconType } }: { icon: MapFeatureProperties }) => {
  if (!icon || !iconType) return null;
  const isAssigned = icon !== 'unassigned';
  return (
    <View pointerEvents="none" style={styles.marker}>
      {isAssigned ? <MarkerPointDone /> : <MarkerPointEdit />}
      {isAssigned && (
        <View style={styles.head}>
          {iconType === 'text' ? (
            <Text style={styles.letters}>{String(icon)}</Text>
          ) : (
            <IconFA type={String(iconType)} name={String(icon)} color={appColors.white} size={GLYPH_SIZE} />
          )}
        </View>
      )}
    </View>
  );
};

/** These sizes are not scaled to the screen, because the picture of the pin is not scaled either. */
const GLYPH_SIZE = 15;
const PIN_WIDTH = 40;
const PIN_TIP = 50;
const PIN_HEAD = 38;

const styles = StyleSheet.create({
  marker: { width: PIN_WIDTH, height: PIN_TIP * 2, alignItems: 'center' },
  head: { position: 'absolute', top: 0, height: PIN_HEAD, justifyContent: 'center' },
  letters: { ...commonFonts.textBoldDp16White, fontSize: GLYPH_SIZE },
});
