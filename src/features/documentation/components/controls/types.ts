import type { Ref } from 'react';
import type { TextInput } from 'react-native';
import type { UnclearListener } from '@/components/inputs/useTypedNumber';
import type { FormControl } from '../../types';

/** A control holds no answer: it shows `value` and reports every change as a text, the empty one for none. */
export type ControlProps = {
  control: FormControl;
  /** Absent beyond the end of the control's list. */
  value: string | undefined;
  viewingMode: boolean;
  stepThemeColor: string;
  /** The answer is prefilled and not accepted yet. */
  isAcknowledgeVisible: boolean;
  onAcknowledge: () => void;
  onChangeText: (value: string) => void;
  onUnclearChange: UnclearListener;
  onSubmitEditing: () => void;
  /** Through it the form moves the focus into a text input. */
  inputRef: Ref<TextInput>;
};
