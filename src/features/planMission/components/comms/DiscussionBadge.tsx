import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getCurrentMissionResultDiscussions } from '@/features/missions/selectors/currentResult';

const { activeIconColor, defaultIconBoardColor } = appColors.missionPlanning;

/** The button that opens the messages about the approval. It shows how many there are. */
export const DiscussionBadge = ({ onPress }: { onPress: () => void }) => {
  const count = useSelector(getCurrentMissionResultDiscussions)?.length ?? 0;
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={count > 0 ? `Mission Comms, ${count}` : 'Mission Comms'}
      hitSlop={4}
      onPress={() => onPress()}
    >
      <CircularIcon
        name="comment-dots"
        type="FontAwesome5"
        backgroundColor={appColors.separatingLine}
        borderColor={defaultIconBoardColor}
      />
      {count > 0 && (
        <View style={own.bubble}>
          <Text style={own.count}>{count}</Text>
        </View>
      )}
    </TouchableOpacity>
  );
};

const SIZE = moderateScale(20);

const own = StyleSheet.create({
  bubble: {
    position: 'absolute',
    top: -SIZE / 5,
    right: -SIZE / 4,
    minWidth: SIZE,
    height: SIZE,
    paddingHorizontal: SIZE / 5,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: activeIconColor,
  },
  count: { ...commonFonts.textBoldDp12Black, color: getTextColorOnFill(activeIconColor) },
});
