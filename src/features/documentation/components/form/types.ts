import type { TextInput } from 'react-native';
import type { UnclearListener } from '@/components/inputs/useTypedNumber';
import type { FormEvent, FormState } from '../../rules/formState';

/** The text inputs on the screen, by control and repetition. */
export type Inputs = Map<string, TextInput | null>;

/** The data and callbacks that every part of a form needs. */
export type FormView = {
  form: FormState;
  send: (event: FormEvent) => void;
  inputs: Inputs;
  onUnclearChange: UnclearListener;
  viewingMode: boolean;
  isAcknowledgementForm: boolean;
  stepThemeColor: string;
};
