import { ScrollView } from 'react-native';
import type { KeyboardAwareScrollViewProps } from './types';

/**
 * A plain scroll view: a browser moves the focused field into view by itself, and would take that scrolling for a
 * drag.
 */
export const KeyboardAwareScrollView = ({ extraScrollHeight: _, ...props }: KeyboardAwareScrollViewProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" {...props} />
);
