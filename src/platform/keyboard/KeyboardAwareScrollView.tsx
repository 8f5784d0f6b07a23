import type { Ref } from 'react';
import {
  KeyboardAwareScrollView as AwareScrollView,
  type KeyboardAwareScrollViewRef,
} from 'react-native-keyboard-controller';
import type { KeyboardAwareScrollViewProps } from './types';

/** Keeps the focused input clear of the keyboard, and hides the keyboard when the user drags. */
export const KeyboardAwareScrollView = ({ extraScrollHeight, ref, ...props }: KeyboardAwareScrollViewProps) => (
  <AwareScrollView
    ref={ref as Ref<KeyboardAwareScrollViewRef>}
    bottomOffset={extraScrollHeight}
    keyboardDismissMode="on-drag"
    keyboardShouldPersistTaps="handled"
    {...props}
  />
);
