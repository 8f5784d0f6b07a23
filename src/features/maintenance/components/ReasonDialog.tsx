import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { ToggleButton } from '@/components/buttons/ToggleButton';
import { useScreenStatus } from '@/components/hooks/useScreenStatus';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { PRESET_UNSERVICEABLE_ISSUES } from '@/features/missionWorkflow/rules/constants';
import { deviceInfo } from '@/platform/deviceInfo';
import { InputText, MORE_INFORMATION, Question } from './InputText';
import { SignoffDialog } from './SignoffDialog';

type Props = {
  themeColor?: string;
  /** One flag per preset issue. */
  issues: readonly boolean[];
  text: string;
  onToggleIssue: (index: number) => void;
  onChangeText: (text: string) => void;
  /** Called when the user leaves the editor with "Cancel". `before` is the text from before the editor was opened. */
  onCancelText: (before: string) => void;
  onConfirm: () => void;
  onClose: () => void;
};

const HEADER = 'UNSERVICEABLE';
const QUESTION = 'Please explain why the RPA needs examination';

/** Asks why an RPA is unserviceable. The parent keeps the answers. */
export const ReasonDialog = ({ themeColor, issues, text, ...on }: Props) => {
  const { deviceLandscape, tabletFactor } = useScreenStatus();
  // The text from before the editor was opened; null while the editor is closed.
  const [textBuffer, setTextBuffer] = useState<string | null>(null);

  if (textBuffer !== null) {
    const hasHeader = deviceLandscape && !tabletFactor;
    return (
      <SignoffDialog
        themeColor={themeColor}
        header={hasHeader ? HEADER : ''}
        separatingLine={hasHeader}
        rightButtonText="Save"
        onLeftButtonPress={() => on.onCancelText(textBuffer)}
        onCloseModal={() => setTextBuffer(null)}
        style={deviceInfo.os === 'ios' && styles.aboveKeyboard}
      >
        <InputText question={QUESTION} text={text} onChangeText={on.onChangeText} />
      </SignoffDialog>
    );
  }

  return (
    <SignoffDialog
      themeColor={themeColor}
      header={HEADER}
      onRightButtonPress={on.onConfirm}
      onCloseModal={on.onClose}
      style={undefined}
    >
      <ScrollView nestedScrollEnabled style={styles.choices} contentContainerStyle={styles.content}>
        <Question text={QUESTION} />
        <View style={styles.issues}>
          {PRESET_UNSERVICEABLE_ISSUES.map((issue, index) => (
            <ToggleButton
              key={issue}
              title={issue}
              isOn={Boolean(issues[index])}
              onColor={themeColor}
              onPress={() => on.onToggleIssue(index)}
              style={styles.issue}
            />
          ))}
        </View>
        <TouchableOpacity accessibilityRole="button" onPress={() => setTextBuffer(text)} style={styles.more}>
          <Text style={text ? commonFonts.textRegularDp16Black : commonFonts.textRegularDp16Gray2}>
            {text || MORE_INFORMATION}
          </Text>
        </TouchableOpacity>
      </ScrollView>
    </SignoffDialog>
  );
};

const styles = StyleSheet.create({
  aboveKeyboard: { height: '80%' },
  choices: { width: '100%' },
  content: { padding: moderateScale(12), gap: moderateScale(12) },
  issues: { flexDirection: 'row', flexWrap: 'wrap', gap: moderateScale(8) },
  issue: { flexBasis: '45%', flexGrow: 1 },
  more: {
    minHeight: moderateScale(90),
    padding: moderateScale(10),
    borderWidth: 1,
    borderColor: appColors.gray3,
    borderRadius: moderateScale(10),
  },
});
