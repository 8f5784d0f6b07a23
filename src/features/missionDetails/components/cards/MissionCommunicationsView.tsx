import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { MissionDiscussion } from '@/features/missions/types';
import { PullToRefresh } from '@/platform/pullToRefresh';
import { shared } from '../approvals/styles';
import { MessageItem } from './MessageItem';

type Props = {
  missionDiscussions?: readonly MissionDiscussion[] | null;
  themeColor: string;
  /** Called when the user pulls the list down. Without it, the list does not scroll by itself. */
  onRefresh?: () => void;
  isRefreshing?: boolean;
  isEndOfCommsVisible?: boolean;
};

export const MissionCommunicationsView = (props: Props) => {
  const { missionDiscussions, themeColor, onRefresh, isRefreshing = false, isEndOfCommsVisible = true } = props;
  if (!missionDiscussions?.length) return <BlankIndications message="No Communication recorded for the Mission" />;

  const messages = (
    <View style={styles.messages}>
      {missionDiscussions.map((message, index) => (
        <MessageItem key={index} message={message} themeColor={themeColor} />
      ))}
    </View>
  );
  return (
    <>
      {onRefresh ? (
        <ScrollView refreshControl={<PullToRefresh onRefresh={onRefresh} />}>
          {isRefreshing && <ActivityIndicator color={themeColor} accessibilityLabel="Loading" />}
          {messages}
        </ScrollView>
      ) : (
        messages
      )}
      {isEndOfCommsVisible && (
        <View style={[shared.row, styles.end]}>
          <View style={styles.line} />
          <Text style={shared.aside}>End of Comms</Text>
          <View style={styles.line} />
        </View>
      )}
    </>
  );
};

const styles = StyleSheet.create({
  messages: { gap: moderateScale(16), paddingBottom: 80 },
  end: { justifyContent: 'center' },
  line: { width: moderateScale(40), height: 1, backgroundColor: appColors.gray3 },
});
