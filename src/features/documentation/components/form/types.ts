import type { TextInput } from 'react-native';
import type { UnclearListener } from '@/components/inputs/useTypedNumber';
import type { FormEvent, FormState } from '../../rules/formState';

/** The text inputs that are drawn, by control and entry. */
export type Inputs = Map<string, TextInput | null>;

/** What every part of a form is drawn from. */
export type FormView = {
  form: FormState;
  send: (event: FormEvent) => void;
  inputs: Inputs;
  onUnclearChange: UnclearListener;
  viewingMode: boolean;
  isAcknowledgementForm: boolean;
  stepThemeColor: string;
};
