import { useRef } from 'react';
import { StyleSheet, Text, type TextInput, View } from 'react-native';
import { useScrollProgress } from '@/components/hooks/useScrollProgress';
import { useWindow } from '@/components/hooks/useWindow';
import { ScrollProgressBar } from '@/components/panels/ScrollProgressBar';
import { commonFonts } from '@/components/styles/fonts';
import { flex, width } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { KeyboardAwareScrollView } from '@/platform/keyboard/KeyboardAwareScrollView';
import { type Status, StatusLine } from '../StatusLine';
import { notamStyles, SPACE } from '../styles';
import { InputItem } from './InputItem';
import type { LoginStatus, ProviderLogin } from './useProviderLogin';

const STATUSES: Record<Exclude<LoginStatus, 'idle'>, Status> = {
  saving: { kind: 'busy', text: 'Logging in…' },
  saved: { kind: 'done', text: 'Login saved.' },
  notSaved: { kind: 'failed', text: "Couldn't save your login. Check your connection and try again." },
  rejected: { kind: 'failed', text: "That username or password wasn't accepted. Check them and try again." },
};

export const ProviderLoginForm = ({ login }: { login: ProviderLogin }) => {
  const { form, status, integrationName, edit, submit } = login;
  const password = useRef<TextInput>(null);
  const { scrolling, progress } = useScrollProgress();
  const { isLandscape } = useWindow();
  const statusLine = status !== 'idle' && <StatusLine {...STATUSES[status]} />;
  return (
    <View style={flex.flex_1}>
      <KeyboardAwareScrollView
        testID="notamCredentialsScroll"
        keyboardShouldPersistTaps="handled"
        nestedScrollEnabled
        extraScrollHeight={SPACE * 2}
        {...scrolling}
        contentContainerStyle={styles.content}
      >
        <View style={styles.reason}>
          <Text style={commonFonts.textBoldDp14Black}>
            {`You need to supply your ${integrationName} credentials in order to fetch the latest NOTAMs`}
          </Text>
          <Text style={notamStyles.note}>You can also set these up in the Aerowynd web app.</Text>
        </View>
        <Text style={commonFonts.textMediumDp14Black}>{`Edit your ${integrationName} details`}</Text>
        {/* In landscape the space below the fields is out of sight, so the status is shown above them. */}
        {isLandscape && statusLine}
        <InputItem
          placeholder="Username"
          value={form.username}
          onChangeText={(username) => edit({ username })}
          returnKeyType="next"
          onSubmitEditing={() => password.current?.focus()}
          containerStyle={width.width_100}
        />
        <InputItem
          ref={password}
          placeholder="Password"
          value={form.password}
          onChangeText={(typed) => edit({ password: typed })}
          secureTextEntry={!form.isPasswordShown}
          onToggle={() => edit({ isPasswordShown: !form.isPasswordShown })}
          returnKeyType="done"
          onSubmitEditing={submit}
          containerStyle={width.width_100}
        />
        {!isLandscape && statusLine}
      </KeyboardAwareScrollView>
      <ScrollProgressBar {...progress} />
    </View>
  );
};

const styles = StyleSheet.create({
  content: { gap: SPACE, paddingBottom: SPACE },
  reason: { padding: SPACE, gap: SPACE / 2, borderRadius: SPACE, backgroundColor: appColors.gray6 },
});
