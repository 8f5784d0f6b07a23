import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ItemButton } from '@/components/buttons/ItemButton';
import { commonOptionLabelFulfilled } from '@/components/styles/fonts';
import { SectionHeader } from '@/components/texts/SectionHeader';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';

export const CARD_SHARE = 0.86;

type Props = { title: string; color: string; badge?: ReactNode; children: ReactNode };

/** A page of a carousel, as high as the carousel. Longer content scrolls inside it. */
export const RecordCard = ({ title, color, badge, children }: Props) => (
  <View style={styles.card}>
    <SectionHeader name={title} paddingLeft={GAP} style={[styles.band, { borderTopColor: color }]} />
    {badge && <View style={styles.badge}>{badge}</View>}
    <ScrollView
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={styles.content}
    >
      {children}
    </ScrollView>
  </View>
);

type ButtonProps = { name: string; icon?: string; type?: string; onPress: () => void };

export const CardButton = ({ icon = 'plus-circle', type = 'Feather', ...button }: ButtonProps) => (
  <ItemButton
    {...button}
    type={type}
    initialIcon={icon}
    backgroundColor={appColors.white}
    fontStyle={commonOptionLabelFulfilled}
  />
);

const GAP = moderateScale(12);
const RADIUS = moderateScale(10);

const styles = StyleSheet.create({
  card: {
    ...elevationShadowStyle(3),
    position: 'absolute',
    top: GAP,
    bottom: GAP,
    left: GAP / 2,
    right: GAP / 2,
    borderRadius: RADIUS,
    backgroundColor: appColors.white,
  },
  band: { borderTopLeftRadius: RADIUS },
  badge: { position: 'absolute', top: moderateScale(10), right: moderateScale(6), zIndex: 2 },
  content: { flexGrow: 1, justifyContent: 'space-between', gap: GAP, padding: GAP },
});
