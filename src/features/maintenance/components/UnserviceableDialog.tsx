import { useState } from 'react';
import { ScrollView, StyleSheet, Text, TouchableOpacity, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ToggleButton } from '@/components/buttons/ToggleButton';
import { useScreenStatus } from '@/components/hooks/useScreenStatus';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { updateServiceabilityInputText } from '@/features/missionDetails/actions/screen';
import { getMissionDetailsServiceabilityInputText } from '@/features/missionDetails/selectors';
import { PRESET_UNSERVICEABLE_ISSUES } from '@/features/missionWorkflow/rules/constants';
import { deviceInfo } from '@/platform/deviceInfo';
import { InputText, MORE_INFORMATION, Question } from './InputText';
import { SignoffDialog } from './SignoffDialog';

type Props = {
  /** One flag per preset issue. */
  issues: readonly boolean[];
  /** Of the RPA's earlier declaration. */
  storedReason?: string | null;
  onToggleIssue: (index: number) => void;
  onConfirm: (reason: string) => void;
  onClose: () => void;
};

const HEADER = 'UNSERVICEABLE';

export const UnserviceableDialog = ({ issues, storedReason, onToggleIssue, onConfirm, onClose }: Props) => {
  const dispatch = useDispatch();
  const text = useSelector(getMissionDetailsServiceabilityInputText);
  const { deviceLandscape, tabletFactor } = useScreenStatus();
  // The text as it stood when its editor was opened; null while that is closed.
  const [textBuffer, setTextBuffer] = useState<string | null>(null);

  if (textBuffer !== null) {
    const hasHeader = deviceLandscape && !tabletFactor;
    return (
      <SignoffDialog
        header={hasHeader ? HEADER : ''}
        separatingLine={hasHeader}
        rightButtonText="Save"
        onLeftButtonPress={() => dispatch(updateServiceabilityInputText(textBuffer || storedReason || ''))}
        onCloseModal={() => setTextBuffer(null)}
        style={deviceInfo.os === 'ios' && styles.aboveKeyboard}
      >
        <InputText />
      </SignoffDialog>
    );
  }

  const confirm = () => {
    onConfirm(text);
    dispatch(updateServiceabilityInputText(''));
  };
  return (
    <SignoffDialog header={HEADER} onRightButtonPress={confirm} onCloseModal={onClose} style={undefined}>
      <ScrollView nestedScrollEnabled style={styles.choices} contentContainerStyle={styles.content}>
        <Question />
        <View style={styles.issues}>
          {PRESET_UNSERVICEABLE_ISSUES.map((issue, index) => (
            <ToggleButton
              key={issue}
              title={issue}
              isOn={Boolean(issues[index])}
              onPress={() => onToggleIssue(index)}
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
