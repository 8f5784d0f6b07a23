import { useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { ConnectedAdvancedModal } from '@/components/modals';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { getAddUnlistedHeader, TypeIcon } from './kinds';

type Props = {
  kind: SortieConfigCategory;
  placeholder?: string;
  theme?: string;
  /** For use inside a picker: the dialog covers the picker instead of the whole app. */
  noPortal?: boolean;
  /** The return key of the keyboard saves too. */
  savesOnSubmit?: boolean;
  onChange?: (text: string) => void;
  onSave: (name: string) => void;
  /** Called when the dialog closes, also after a save. */
  onClose: () => void;
};

/** Asks for the name of something that the organisation's lists lack. Render it only while it is open. */
export const UnlistedInputSection = ({ kind, placeholder = 'Name', theme = appColors.rtfColor, ...props }: Props) => {
  const [name, setName] = useState('');
  return (
    <ConnectedAdvancedModal
      isVisible
      noPortal={props.noPortal}
      header={getAddUnlistedHeader(kind)}
      separatingLine={false}
      customerIcon={<TypeIcon kind={kind} size={30} />}
      themeColor={theme}
      leftButtonText="Cancel"
      rightButtonText="Save"
      rightButtonDisabled={name === ''}
      onRightButtonPress={() => props.onSave(name)}
      onCloseModal={props.onClose}
      style={styles.dialog}
    >
      <TextInput
        accessibilityLabel={placeholder}
        autoFocus
        autoCorrect={false}
        disableFullscreenUI
        returnKeyType="done"
        placeholder={placeholder}
        placeholderTextColor={appColors.gray2Half}
        value={name}
        onChangeText={(text) => {
          props.onChange?.(text);
          setName(text);
        }}
        onSubmitEditing={() => {
          if (!props.savesOnSubmit || name === '') return;
          props.onSave(name);
          props.onClose();
        }}
        style={styles.input}
      />
    </ConnectedAdvancedModal>
  );
};

const styles = StyleSheet.create({
  // Low enough for its buttons to stay above the keyboard.
  dialog: { height: moderateScale(220) },
  input: {
    ...commonFonts.textRegularDp16Black,
    width: '90%',
    height: moderateScale(48),
    paddingHorizontal: moderateScale(12),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
  },
});
