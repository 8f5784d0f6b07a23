import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Craft } from '@/assets/imgs/Craft';
import { EditButton } from '@/components/buttons/IconButton';
import { BufferedTextInput } from '@/components/inputs/BufferedTextInput';
import { ConnectedAdvancedModal } from '@/components/modals';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { saveInputTextBuffer, updateInputTextBuffer } from '../actions';
import { getFlightNoteBuffer, getInputTextBuffer } from '../selectors';
import { CardButton } from './RecordCard';

const FlightEditingTextInput = () => {
  const dispatch = useDispatch();
  return (
    <BufferedTextInput
      accessibilityLabel="Flight Note"
      autoFocus
      multiline
      disableFullscreenUI
      value={useSelector(getInputTextBuffer)}
      onChangeText={(text) => dispatch(updateInputTextBuffer(text))}
      style={styles.input}
    />
  );
};

type Props = { storedNote?: string | null; color: string; startsOpen: boolean };

export const FlightNotePanel = ({ storedNote, color, startsOpen }: Props) => {
  const dispatch = useDispatch();
  const buffered = useSelector(getFlightNoteBuffer);
  const [isAmendingFlightNote, setAmendingFlightNote] = useState(startsOpen);
  const loadNote = () => dispatch(updateInputTextBuffer(buffered || storedNote || ''));
  const edit = () => {
    loadNote();
    setAmendingFlightNote(true);
  };

  return (
    <>
      {storedNote || buffered ? (
        <View style={styles.row}>
          <Text style={styles.note}>{buffered ?? storedNote}</Text>
          <EditButton accessibilityLabel="Edit flight note" backgroundColor={color} onPress={edit} />
        </View>
      ) : (
        <>
          <View style={styles.blank}>
            <BlankIndications style={styles.picture} />
            <Text style={commonFonts.textBoldDp16Gray1}>No Flight Note Recorded</Text>
          </View>
          <CardButton name="Add a Flight Note" onPress={edit} />
        </>
      )}
      <ConnectedAdvancedModal
        isVisible={isAmendingFlightNote}
        header="Flight Note"
        separatingLine={false}
        customIcon={Craft}
        themeColor={color}
        leftButtonText="Cancel"
        rightButtonText="Save"
        onLeftButtonPress={loadNote}
        onRightButtonPress={() => dispatch(saveInputTextBuffer('flightNote'))}
        onCloseModal={() => setAmendingFlightNote(false)}
        style={styles.dialog}
      >
        <FlightEditingTextInput />
      </ConnectedAdvancedModal>
    </>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: moderateScale(10) },
  note: { ...commonFonts.textRegularDp16Black, flex: 1, paddingVertical: moderateScale(10) },
  blank: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: moderateScale(12) },
  picture: { maxWidth: moderateScale(240) },
  // Low enough for its buttons to stay above the keyboard.
  dialog: { width: '86%', height: moderateScale(280) },
  input: {
    ...commonFonts.textRegularDp16Black,
    flexGrow: 1,
    flexBasis: 0,
    width: '90%',
    minHeight: moderateScale(80),
    padding: moderateScale(10),
    borderRadius: moderateScale(10),
    textAlignVertical: 'top',
    backgroundColor: appColors.inputBackground,
  },
});
