import { useState } from 'react';
import { ConnectedAdvancedModal } from '@/components/modals';
import { deviceInfo } from '@/platform/deviceInfo';
import { InputText } from '../InputText';
import { THEME_COLOR } from './look';

type Props = { notes?: string; onSave: (notes: string) => void; onClose: () => void };

export const NotesModal = ({ notes = '', onSave, onClose }: Props) => {
  const [text, setText] = useState(notes);
  return (
    <ConnectedAdvancedModal
      isVisible
      themeColor={THEME_COLOR}
      separatingLine={false}
      leftButtonText="Cancel"
      rightButtonText="Save"
      onRightButtonPress={() => onSave(text)}
      onCloseModal={onClose}
      style={{ height: deviceInfo.os === 'ios' ? '75%' : '85%' }}
    >
      <InputText question="Please add in field maintenance notes" text={text} onChangeText={setText} />
    </ConnectedAdvancedModal>
  );
};
