import type { Ref } from 'react';
import type { TextInput } from 'react-native';
import type { UnclearListener } from '@/components/inputs/useTypedNumber';
import type { FormControl } from '../../types';

/**
 * Controls have no state of their own: they show `value` and report every change as text. An empty text means "no
 * answer".
 */
export type ControlProps = {
  control: FormControl;
  /** Undefined if there is no answer for this repetition yet. */
  value: string | undefined;
  viewingMode: boolean;
  stepThemeColor: string;
  /** Whether the answer was filled in beforehand and the user still has to acknowledge it. */
  isAcknowledgeVisible: boolean;
  onAcknowledge: () => void;
  onChangeText: (value: string) => void;
  onUnclearChange: UnclearListener;
  onSubmitEditing: () => void;
  /** Lets the form move the focus into a text input. */
  inputRef: Ref<TextInput>;
};
