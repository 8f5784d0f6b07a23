import type { ComponentType } from 'react';
import type { ControlType } from '../../types';
import { BooleanControl, CheckboxControl, SingleSelectControl, WarningWithAcknowledgementControl } from './choices';
import { CalculatedControl, InfoControl, WarningControl } from './displays';
import { NumberControl, RangeControl, TextAreaControl, TextControl } from './inputs';
import type { ControlProps } from './types';

/** A control of any other type is not drawn. */
export const CONTROLS: Partial<Record<ControlType, ComponentType<ControlProps>>> = {
  text: TextControl,
  textarea: TextAreaControl,
  number: NumberControl,
  range: RangeControl,
  'single-select': SingleSelectControl,
  warning: WarningControl,
  info: InfoControl,
  boolean: BooleanControl,
  calculated: CalculatedControl,
  'warning-with-acknowledgement': WarningWithAcknowledgementControl,
  checkbox: CheckboxControl,
};
