import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

const SPACE = moderateScale(10);

/** The lists of LOTAMs and of NOTAMs look alike. */
export const listStyles = StyleSheet.create({
  section: {
    width: '100%',
    marginTop: SPACE,
    padding: SPACE,
    gap: SPACE,
    borderRadius: SPACE,
    backgroundColor: appColors.gray6,
  },
  heading: commonFonts.textBoldDp18Black,
  card: {
    borderWidth: 1,
    borderColor: appColors.gray4,
    borderRadius: SPACE,
    backgroundColor: appColors.white,
    overflow: 'hidden',
  },
  band: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: SPACE,
    minHeight: moderateScale(44),
    paddingHorizontal: SPACE,
    paddingVertical: SPACE / 2,
    backgroundColor: appColors.gray5,
  },
  title: { ...commonFonts.textBoldDp16Black, flex: 1 },
  blank: { marginVertical: SPACE },
});
