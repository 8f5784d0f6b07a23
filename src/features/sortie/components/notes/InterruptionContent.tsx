import { xor } from 'es-toolkit';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons';
import { ToggleButton } from '@/components/buttons/ToggleButton';
import { BufferedTextInput } from '@/components/inputs/BufferedTextInput';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { INTERRUPTION_TYPES_MAP } from '../../rules/flightNotes';
import { FlightIssueStatus, type Interruptions } from '../../types';
import { Panel, type PanelProps, YesOrNo } from './Panel';
import { FlightNotesItemStyles as styles } from './styles';

export const InterruptionContent = ({ isCollapsed, onPress }: PanelProps) => {
  const [interruptions, setInterruptions] = useState<Interruptions[]>([]);
  const [notes, setNotes] = useState('');
  const [isUpdate, setUpdate] = useState<boolean>();
  const [isOnFocus, setOnFocus] = useState(false);

  return (
    <Panel
      isCollapsed={isCollapsed}
      isReady={interruptions.length > 0 && isUpdate !== undefined}
      onDone={() => onPress({ flightIssueStatus: FlightIssueStatus.INTERRUPTIONS, interruptions, notes })}
    >
      <Text style={styles.subTitle}>Type of Interruption</Text>
      <View style={styles.choices}>
        {INTERRUPTION_TYPES_MAP.map(({ name, stringMap }) => (
          <ToggleButton
            key={stringMap}
            title={name}
            isOn={interruptions.includes(stringMap)}
            offColor={appColors.buttonDisabledColor}
            onPress={() => setInterruptions(xor(interruptions, [stringMap]))}
          />
        ))}
      </View>
      <BufferedTextInput
        accessibilityLabel="Quick note"
        placeholder="Type a quick Note"
        placeholderTextColor={appColors.gray3}
        multiline
        value={notes}
        onChangeText={setNotes}
        onFocus={() => setOnFocus(true)}
        onBlur={() => setOnFocus(false)}
        style={[own.note, { borderColor: isOnFocus ? appColors.onGroundColor : appColors.transparent }]}
      />
      <Button title="Make a Video Recording" color={appColors.buttonDisabledColor} disabled />
      <YesOrNo question="Update Risk Controls?" answer={isUpdate} onAnswer={setUpdate} />
      {isUpdate && (
        <>
          <Text style={styles.fontSmall}>
            Only update your risk contrils if you planning on continuing with more flights for this mission.
          </Text>
          <Text style={styles.fontSmall}>In the post flight Options, please select "Update risk Controls"</Text>
        </>
      )}
    </Panel>
  );
};

const own = StyleSheet.create({
  note: {
    ...commonFonts.textRegularDp14Black,
    minHeight: moderateScale(80),
    padding: moderateScale(10),
    borderWidth: 1,
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
    textAlignVertical: 'top',
  },
});
