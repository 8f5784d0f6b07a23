import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { getAuthUser } from '@/features/login/selectors';
import { sendMissionMessage } from '@/features/missions/actions/sync';
import { MissionMessageType } from '@/features/missions/types';
import { GAP } from '../styles';

/** `missionId` is null while the server does not know the draft. Until then no message can be sent. */
export const MessageBox = ({ missionId }: { missionId: number | null }) => {
  const dispatch = useDispatch();
  const user = useSelector(getAuthUser);
  const [text, setText] = useState('');
  const hasText = text.trim() !== '';

  const sendMissionDiscussions = () => {
    if (missionId === null || !user) return;
    const { id, firstName, lastName } = user;
    const now = new Date().toISOString();
    dispatch(sendMissionMessage(missionId, text, now, MissionMessageType.UPLOADING, { id, firstName, lastName }));
    setText('');
  };

  return (
    <View style={own.box}>
      {hasText && missionId === null && (
        <Text style={commonFonts.textRegularDp14Gray2}>Messages can be sent once the draft has been synced.</Text>
      )}
      <View style={own.row}>
        <TextInput
          accessibilityLabel="Text Message"
          placeholder="Text Message"
          placeholderTextColor={appColors.dark}
          multiline
          returnKeyType="next"
          value={text}
          onChangeText={setText}
          style={own.input}
        />
        {hasText && missionId !== null && (
          <TouchableOpacity accessibilityRole="button" onPress={sendMissionDiscussions} style={own.send}>
            <Text style={own.sendText}>Send</Text>
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
};

const own = StyleSheet.create({
  box: { padding: GAP, gap: GAP / 2 },
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  input: {
    ...commonFonts.textRegularDp16Black,
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    maxHeight: GAP * 12,
    padding: GAP,
    borderRadius: GAP,
    backgroundColor: appColors.inputBackground,
  },
  send: { minHeight: 48, justifyContent: 'center', paddingHorizontal: GAP },
  sendText: { ...commonFonts.textBoldDp16Black, color: appColors.missionPlanning.activeIconColor },
});
