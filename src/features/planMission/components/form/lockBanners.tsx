import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BaseSwipeButton } from '@/components/buttons/BaseSwipeButton';
import { useWindow } from '@/components/hooks/useWindow';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import {
  getCurrentMissionAvailableActions,
  getCurrentMissionLatestApprovalStatus,
} from '@/features/missions/selectors/currentMission';
import { updateSubmittedDraftMissionLockStatus } from '../../actions/draft';
import { isDraftSubmitted } from '../../rules/form/footer';
import { getCurrentDraftLockStatus } from '../../selectors';

const FILL = appColors.missionPlanning.activeIconColor;
const THUMB = appColors.submittedDraftPurple;

const useLock = () => ({
  isSubmitted: isDraftSubmitted(useSelector(getCurrentMissionLatestApprovalStatus)),
  isLocked: useSelector(getCurrentDraftLockStatus),
});

const HowToSave = () => <Text style={styles.howToSave}>Press back to save changes</Text>;

/** The slide that unlocks a submitted draft. */
export const SubmittedIndicator = () => {
  const dispatch = useDispatch();
  const { width } = useWindow();
  const { isSubmitted, isLocked } = useLock();
  const canEdit = useSelector(getCurrentMissionAvailableActions)?.canEdit;
  if (!isSubmitted || !isLocked || !canEdit) return null;
  return (
    <View style={styles.banner}>
      <View style={styles.rail}>
        <BaseSwipeButton
          renderKey={String(width)}
          title="Slide to Edit"
          fill={FILL}
          thumbIconBackgroundColor={THUMB}
          thumbIconComponent={
            <IconFA type="FontAwesome6" name="lock" size={moderateScale(22)} color={getTextColorOnFill(THUMB)} />
          }
          onSwipeSuccess={() => dispatch(updateSubmittedDraftMissionLockStatus(false))}
        />
      </View>
      <HowToSave />
    </View>
  );
};

export const UnlockedMessage = () => {
  const { isSubmitted, isLocked } = useLock();
  if (!isSubmitted || isLocked) return null;
  return (
    <View style={styles.banner}>
      <View style={styles.message}>
        <CircularIcon type="FontAwesome6" name="unlock" backgroundColor={FILL} borderColor={FILL} />
        <Text style={commonFonts.textMediumDp16Black}>Mission planning enabled</Text>
      </View>
      <HowToSave />
    </View>
  );
};

const GAP = moderateScale(10);

const styles = StyleSheet.create({
  banner: { paddingHorizontal: GAP, paddingTop: GAP },
  rail: { borderRadius: GAP, backgroundColor: FILL },
  message: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    padding: GAP,
    borderRadius: GAP,
    backgroundColor: appColors.white,
  },
  howToSave: { ...commonFonts.textRegularDp14Default, paddingVertical: GAP / 2, textAlign: 'center' },
});
