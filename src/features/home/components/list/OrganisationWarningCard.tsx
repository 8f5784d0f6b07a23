import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';

/** `message` is a text, or an element that is shown as it is. */
type Props = { title: string; message: ReactNode };

const color = getTextColorOnFill(appColors.warningAmber);

export const OrganisationWarningCard = ({ title, message }: Props) => (
  <View style={styles.card}>
    <View style={styles.title}>
      <Text accessibilityRole="header" style={[commonFonts.textRegularDp22Black, styles.centred]}>
        {title}
      </Text>
    </View>
    <View style={styles.content}>
      <View style={styles.icon}>
        <IconFA type="FontAwesome6" name="exclamation" size={moderateScale(60)} color={color} />
      </View>
      <View style={styles.line} />
      <View style={styles.message}>
        {typeof message === 'string' ? <Text style={commonFonts.textRegularDp14Black}>{message}</Text> : message}
      </View>
    </View>
  </View>
);

const styles = StyleSheet.create({
  card: {
    width: '95%',
    minHeight: moderateScale(210),
    alignSelf: 'center',
    marginVertical: moderateScale(7),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.warningAmber,
  },
  title: { flexGrow: 1, minHeight: moderateScale(70), justifyContent: 'center', padding: moderateScale(7) },
  centred: { textAlign: 'center' },
  content: { flexGrow: 2, minHeight: moderateScale(140), flexDirection: 'row' },
  icon: { flex: 3, alignItems: 'center', justifyContent: 'center' },
  line: { width: 1, height: '50%', marginTop: moderateScale(35), opacity: 0.5, backgroundColor: color },
  message: { flex: 7, justifyContent: 'center', padding: moderateScale(10) },
});
