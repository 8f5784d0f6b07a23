import { type ComponentProps, type ReactElement, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { moderateScale } from '@/core/sizes';
import { PresetChoices } from '../inputs/PresetChoices';
import { ConnectedAdvancedModal } from './AdvancedModal';

type Props = ComponentProps<typeof PresetChoices> & {
  header: string;
  icon: ReactElement;
  onOk: () => void;
  /** Also called after "OK". */
  onClose: () => void;
};

/** Asks for a number. Render it only while it is open. */
export const PresetDialog = ({ header, icon, onOk, onClose, custom, ...choices }: Props) => {
  const [isUnclear, setUnclear] = useState(false);
  return (
    <ConnectedAdvancedModal
      isVisible
      header={header}
      customerIcon={icon}
      themeColor={choices.color}
      leftButtonText="Cancel"
      rightButtonText="OK"
      rightButtonDisabled={isUnclear}
      onRightButtonPress={onOk}
      onCloseModal={onClose}
      style={styles.dialog}
    >
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.choices}>
        <PresetChoices {...choices} custom={{ ...custom, onUnclearChange: setUnclear }} />
      </ScrollView>
    </ConnectedAdvancedModal>
  );
};

const styles = StyleSheet.create({
  // Low enough for the entry to stay above the keyboard.
  dialog: { height: moderateScale(340) },
  choices: { width: '90%' },
});
