import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';

const { activeIconBGColor, activeIconBoardColor } = appColors.missionPlanning;
const RADIUS = moderateScale(10);
export const GAP = moderateScale(10);

/** The shapes that the planning screens share. */
export const styles = StyleSheet.create({
  section: { marginTop: moderateScale(30), paddingBottom: GAP, borderRadius: RADIUS, backgroundColor: appColors.white },
  /** Wraps the header of a section, which overlaps the top edge of the card. */
  sectionTitle: { marginTop: -moderateScale(20) },
  /** For the header's own `style`. */
  sectionBand: { borderTopColor: activeIconBGColor },
  /** Wraps the rows of a section. */
  sectionBody: { padding: GAP, gap: GAP },

  item: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    minHeight: moderateScale(60),
    paddingHorizontal: GAP,
    gap: GAP,
    borderRadius: RADIUS,
    backgroundColor: appColors.inputBackground,
  },
  itemText: { flex: 1, justifyContent: 'center', paddingVertical: moderateScale(5) },
  itemIcon: { alignSelf: 'center' },
  /** Added to `item` while its panel is open, so that both look like one card. */
  itemOpen: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  itemPanel: {
    paddingHorizontal: GAP,
    paddingBottom: moderateScale(5),
    borderBottomLeftRadius: RADIUS,
    borderBottomRightRadius: RADIUS,
    backgroundColor: appColors.inputBackground,
  },
  missionNameInput: {
    ...commonFonts.textMediumDp16Black,
    minHeight: moderateScale(60),
    paddingHorizontal: GAP,
    borderWidth: 2,
    borderRadius: RADIUS,
    borderColor: activeIconBoardColor,
  },

  footer: { flexDirection: 'row', gap: GAP, paddingVertical: GAP },
  buttonDone: { flex: 1, backgroundColor: activeIconBGColor },
  buttonCancel: { flex: 1, backgroundColor: appColors.transparent },

  panes: { flex: 1, flexDirection: 'row' },
  pane: { width: '50%' },
});

export const fonts = StyleSheet.create({
  sectionTitle: commonFonts.textRegularDp20White,
  button: { ...commonFonts.textMediumDp16White, color: getTextColorOnFill(activeIconBGColor) },
});
