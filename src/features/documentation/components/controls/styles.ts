import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

const colors = appColors.documentation;
const RADIUS = moderateScale(10);
const SPACE = moderateScale(10);

const circle = (size: number) =>
  ({
    width: moderateScale(size),
    height: moderateScale(size),
    borderRadius: moderateScale(size / 2),
    alignItems: 'center',
    justifyContent: 'center',
  }) as const;

export const styles = StyleSheet.create({
  card: {
    minHeight: moderateScale(50),
    justifyContent: 'center',
    borderRadius: RADIUS,
    backgroundColor: colors.controlBackgroundColor,
  },
  padded: { padding: SPACE, gap: moderateScale(5) },
  questionContainer: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(6) },
  textBody: { flex: 1 },
  questionBtns: { flexDirection: 'row', gap: moderateScale(6) },
  booleanButton: circle(46),
  warningBtn: circle(46),
  chevron: { ...circle(44), marginVertical: -SPACE, marginLeft: -SPACE, marginRight: -moderateScale(6) },
  description: { paddingTop: SPACE, marginTop: SPACE / 2, borderTopWidth: 1, borderColor: appColors.descriptionLine },
  textInput: {
    minHeight: moderateScale(44),
    paddingHorizontal: SPACE,
    paddingVertical: moderateScale(8),
    borderWidth: 1,
    borderRadius: moderateScale(5),
    borderColor: appColors.gray3,
  },
  editable: { backgroundColor: appColors.white },
  textArea: { minHeight: moderateScale(100), textAlignVertical: 'top' },
  warningContainer: {
    borderWidth: 2,
    borderColor: colors.warningControlBorderColor,
    backgroundColor: colors.warningControlBGColor,
  },
  requiredWarning: { borderWidth: 1 },
  infoContainer: {
    borderWidth: 2,
    borderColor: colors.infoControlBorderColor,
    backgroundColor: colors.infoControlBGColor,
  },
  acknowledge: {
    minHeight: moderateScale(50),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: SPACE,
    paddingHorizontal: SPACE,
    borderBottomLeftRadius: RADIUS,
    borderBottomRightRadius: RADIUS,
  },
  besideStripe: { borderBottomRightRadius: 0 },
  reminder: { backgroundColor: colors.warningControlBGColor },
});

export const fonts = StyleSheet.create({
  input: commonFonts.textRegularDp16Black,
  attention: { color: appColors.requiredTextColor },
  limit: commonFonts.textMediumDp14Default,
  mediumInput: commonFonts.textMediumDp18Black,
  warningBody: { ...commonFonts.textRegularDp14Default, color: colors.warningTextColor },
  infoBody: { ...commonFonts.textRegularDp14Default, color: colors.infoControlTextColor },
  buttonYesNo: commonFonts.textBoldDp20White,
  acknowledge: commonFonts.textRegularDp20White,
  reminder: { ...commonFonts.textRegularDp16Black, flexShrink: 1 },
});
