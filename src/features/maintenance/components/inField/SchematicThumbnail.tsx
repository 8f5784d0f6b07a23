import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useWindow } from '@/components/hooks/useWindow';
import { BaseModal } from '@/components/modals/BaseModal';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { CARD_SHARE } from '@/features/flightRecords/components/RecordCard';
import type { SchematicPicture } from '../../rules/schematic';
import { THEME_COLOR } from './look';
import { SchematicImage } from './SchematicImage';

export const SchematicThumbnail = ({ picture }: { picture: SchematicPicture }) => {
  const { width, height, isLandscape } = useWindow();
  const [isEnlarged, setEnlarged] = useState(false);
  return (
    <>
      <TouchableOpacity accessibilityRole="button" onPress={() => setEnlarged(true)} style={styles.thumbnail}>
        <Text style={commonFonts.textRegularDp10Gray2}>Tap to Enlarge</Text>
        <SchematicImage {...picture} size={moderateScale(60)} />
      </TouchableOpacity>
      <BaseModal isVisible={isEnlarged} themeColor={THEME_COLOR} style={{ height: isLandscape ? '80%' : '65%' }}>
        {/* In landscape, there is no room for the button below the picture. */}
        <View style={[styles.enlarged, isLandscape && styles.sideways]}>
          <SchematicImage {...picture} size={CARD_SHARE * 0.7 * Math.min(width, height)} />
          <Button title="Ok" color={THEME_COLOR} onPress={() => setEnlarged(false)} style={styles.ok} />
        </View>
      </BaseModal>
    </>
  );
};

const styles = StyleSheet.create({
  thumbnail: { alignItems: 'center', gap: moderateScale(2) },
  enlarged: {
    flex: 1,
    width: '100%',
    alignItems: 'center',
    justifyContent: 'space-evenly',
    paddingTop: moderateScale(32),
  },
  sideways: { flexDirection: 'row' },
  ok: { width: moderateScale(160) },
});
