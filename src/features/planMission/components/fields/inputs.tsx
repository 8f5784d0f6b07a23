import { StyleSheet, type TextInputProps } from 'react-native';
import { BufferedTextInput } from '@/components/inputs/BufferedTextInput';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { updateGeneralMissionDetails } from '../../actions/draft';
import { isInputTextValid } from '../../rules/form/validation';
import { PlanMissionTitles } from '../../types';
import { InputText } from '../form/InputText';
import { toTextProps, useDraftValue, useField } from './useField';

/** The text input of an open row. It reads `value` only when the row opens. */
export const FieldInput = (props: TextInputProps & { accessibilityLabel: string }) => (
  <BufferedTextInput
    disableFullscreenUI
    returnKeyType={props.multiline ? 'default' : 'done'}
    {...props}
    style={[inputStyles.input, inputStyles.inCard, props.multiline && inputStyles.notes]}
  />
);

const BLUR_DELAY = 250;

/**
 * Closes a row shortly after its input has lost the focus. If it closed at once, the next row would move away from
 * under the finger that is pressing it.
 */
export const closeAfterBlur = (close: () => void) => setTimeout(close, BLUR_DELAY);

const NOTES = {
  missionObjective: PlanMissionTitles.TITLE_MISSION_NOTES,
  crewNotes: PlanMissionTitles.TITLE_CREW_NOTES,
} as const;

type NotesProps = { name: keyof typeof NOTES; isReady: boolean; closesOnBlur?: boolean };

/** A text of several lines, which is hidden while the row is closed. */
export const NotesField = ({ name, isReady, closesOnBlur }: NotesProps) => {
  const field = useField(isReady);
  const notes = useDraftValue(name);
  const title = NOTES[name];
  return (
    <InputText
      {...toTextProps(field)}
      title={title}
      subtitle={PlanMissionTitles.SUBTITLE_OPTIONAL}
      isOptional
      isFulfilled={isInputTextValid(notes)}
    >
      <FieldInput
        multiline
        accessibilityLabel={title}
        value={notes ?? ''}
        onChangeText={(text) => {
          field.dispatch(updateGeneralMissionDetails(title, text));
        }}
        onBlur={closesOnBlur ? () => closeAfterBlur(field.close) : undefined}
      />
    </InputText>
  );
};

const GAP = moderateScale(10);

export const inputStyles = StyleSheet.create({
  input: {
    ...commonFonts.textRegularDp16Black,
    minHeight: moderateScale(48),
    paddingHorizontal: GAP,
    borderWidth: 1,
    borderColor: appColors.missionPlanning.defaultIconBoardColor,
    borderRadius: moderateScale(8),
    backgroundColor: appColors.white,
  },
  inCard: { marginHorizontal: GAP, marginBottom: GAP },
  notes: { minHeight: moderateScale(110), paddingVertical: GAP, textAlignVertical: 'top' },
});
