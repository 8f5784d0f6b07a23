import { useRef, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Pressable } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { retrySyncMission } from '@/features/missions/actions/list';
import { getMissionCardBackgroundColor } from '@/features/missions/rules/missionCards';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { describeFailedSync, findSyncState, hasFailedSync, isDraftEntry } from '../../rules/missionCard';
import type { MissionListEntry } from '../../types';
import { ApprovalMessage, ApprovalStatusBar } from './Approval';
import { DraftSection } from './DraftSection';
import { Prompt } from './Prompt';
import { Summary } from './Summary';
import { SwipeToClone } from './SwipeToClone';
import { styles } from './styles';

export type MissionListItemProps = {
  entry: MissionListEntry;
  /** The mission exists only on this device. */
  isOfflineMission?: boolean;
  onPressItem: (entry: MissionListEntry) => void;
  /**
   * Called when the card is swiped open. Returns true if the mission cannot be cloned and the user has been told why.
   */
  onSwipeItem?: () => boolean;
};

const RETRY = 'Retry sync';
/** Milliseconds after a swipe in which presses are ignored: a browser sends a click when the swipe ends. */
const AFTER_SWIPE = 300;

export const MissionListItem = ({
  entry,
  isOfflineMission = false,
  onPressItem,
  onSwipeItem,
}: MissionListItemProps) => {
  const [isSwiping, setSwiping] = useState(false);
  const dispatch = useDispatch();
  const { status, mission } = entry;
  const result = useSelector((state: RootState) => getMissionResultById(state, mission.id));

  const isDraft = isDraftEntry(entry);
  const isUnsupported = !isDraft && entry.isUnsupported;
  const isDisabled = isDraft && entry.hasUnsupportedAdditionalAuthority;
  const approval = mission.latestApproval;
  const cardFill = getMissionCardBackgroundColor(status, approval?.status, isDraft || isUnsupported);
  const color = getTextColorOnFill(cardFill);

  const isReady = status === MissionStatus.READY_TO_FLY;
  const approvalRequired = mission.missionWorkflowVersion?.delegatedAuthority?.requiresApproval === true;
  const ofApproval = { approval, cardFill, isUnsupported };

  const swipedAt = useRef(0);
  const onSwiping = (isOpening: boolean) => {
    swipedAt.current = Date.now();
    setSwiping(isOpening);
  };
  const onPress = () => {
    if (Math.abs(Date.now() - swipedAt.current) > AFTER_SWIPE) onPressItem(entry);
  };

  const onLongPress = async () => {
    if (!result || !hasFailedSync(result)) return;
    const answer = await alerts.show('Sync Failed', describeFailedSync(result), [
      { text: 'Cancel', style: 'cancel' },
      { text: RETRY },
    ]);
    if (answer === RETRY) dispatch(retrySyncMission(result.id));
  };

  return (
    <SwipeToClone entry={entry} fill={cardFill} isSwiping={isSwiping} onSwiping={onSwiping} onSwipeItem={onSwipeItem}>
      <Pressable
        accessibilityRole="button"
        disabled={isDisabled}
        onPress={onPress}
        onLongPress={onLongPress}
        style={({ pressed }) => [
          styles.box,
          { backgroundColor: cardFill },
          pressed && own.pressed,
          isDisabled && own.disabled,
        ]}
      >
        {approvalRequired && (isDraft || isReady) && <ApprovalStatusBar {...ofApproval} />}
        {isDraft ? <DraftSection draft={entry.mission} cardFill={cardFill} /> : <Prompt {...entry} />}
        {approvalRequired && isReady && <ApprovalMessage {...ofApproval} />}
        <Summary
          entry={entry}
          isSwiping={isSwiping}
          isLight={color === appColors.white}
          syncState={findSyncState(entry, result, isOfflineMission)}
        />
        {hasFailedSync(result) && <Text style={[own.failed, { color }]}>Failed to sync. Long press to retry.</Text>}
      </Pressable>
    </SwipeToClone>
  );
};

const own = StyleSheet.create({
  pressed: { opacity: 0.8 },
  disabled: { opacity: 0.6, borderWidth: 2, borderColor: appColors.pendingDraftYellow },
  failed: {
    ...commonFonts.textBoldDp12Black,
    textAlign: 'right',
    paddingHorizontal: moderateScale(8),
    paddingBottom: moderateScale(6),
  },
});
