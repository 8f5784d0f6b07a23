import { useEffect, useEffectEvent } from 'react';
import { ActivityIndicator, KeyboardAvoidingView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useDispatch, useSelector } from 'react-redux';
import { BackButton } from '@/components/buttons/BackButton';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { getMissionResultsIsMissionDiscussionsSyncing } from '@/features/asyncState/selectors';
import { MissionCommunicationsView } from '@/features/missionDetails/components/cards/MissionCommunicationsView';
import { syncMissionDiscussions } from '@/features/missions/actions/sync';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { getCurrentMissionResultDiscussionsByDate } from '@/features/missions/selectors/currentResult';
import { MISSION_APPROVAL_SETTINGS } from '../../rules/approvalSettings';
import { getCurrentDraftId } from '../../selectors';
import { GAP } from '../styles';
import { MessageBox } from './MessageBox';

type Props = {
  /** Closes the drawer. */
  onBack: () => void;
  isDrawerOpen: boolean;
};

/** The messages between crew and approvers about the draft, with its approval's status. */
export const ApprovalCommsSidePanel = ({ onBack, isDrawerOpen }: Props) => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const draftId = useSelector(getCurrentDraftId);
  const messages = useSelector(getCurrentMissionResultDiscussionsByDate);
  const approval = useSelector(getCurrentMissionLatestApprovalStatus);
  const isSyncing = useSelector(getMissionResultsIsMissionDiscussionsSyncing);
  const missionId = typeof draftId === 'number' ? draftId : null;
  const { status } = (approval && MISSION_APPROVAL_SETTINGS[approval]) || MISSION_APPROVAL_SETTINGS.DEFAULT;

  const syncingDiscussions = () => {
    if (missionId !== null) dispatch(syncMissionDiscussions(missionId));
  };
  const onMount = useEffectEvent(syncingDiscussions);
  useEffect(() => onMount(), []);

  return (
    <SafeAreaView edges={['top', 'bottom', 'right']} style={[own.panel, isLandscape && !isDrawerOpen && own.unseen]}>
      <KeyboardAvoidingView behavior="padding" style={own.panel}>
        <View style={own.header}>
          <BackButton
            color={appColors.black}
            accessibilityLabel="Close Mission Comms"
            hitSlop={20}
            onPress={() => onBack()}
            style={own.back}
          />
          <Text accessibilityRole="header" style={own.title}>
            Mission Comms
          </Text>
          <View style={own.status}>
            <Text style={commonFonts.textRegularDp12Gray1}>Mission Status</Text>
            <Text style={own.statusLabel}>{status}</Text>
          </View>
        </View>
        {isSyncing && (
          <ActivityIndicator
            size="large"
            color={appColors.missionPlanning.activeIconColor}
            accessibilityLabel="Loading"
          />
        )}
        <View style={own.messages}>
          <MissionCommunicationsView
            missionDiscussions={messages}
            themeColor={appColors.inputBackground}
            isEndOfCommsVisible={false}
            onRefresh={syncingDiscussions}
          />
        </View>
        <MessageBox missionId={missionId} />
      </KeyboardAvoidingView>
    </SafeAreaView>
  );
};

const own = StyleSheet.create({
  panel: { flex: 1, backgroundColor: appColors.white },
  unseen: { opacity: 0 },
  header: { flexDirection: 'row', alignItems: 'center', gap: GAP, padding: GAP },
  back: { minWidth: 32, minHeight: 48, justifyContent: 'center' },
  title: { ...commonFonts.textBoldDp18Black, flex: 1, textAlign: 'center' },
  status: { maxWidth: '35%', alignItems: 'flex-end' },
  statusLabel: { ...commonFonts.textBoldDp12Black, textAlign: 'right' },
  messages: { flex: 1, paddingHorizontal: GAP, overflow: 'hidden' },
});
