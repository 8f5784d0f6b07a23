import type { Ref } from 'react';
import type { ScrollView, ScrollViewProps } from 'react-native';

export type Keyboard = {
  dismiss(): void;
  watch(listener: (isShown: boolean) => void): () => void;
};

export type KeyboardAwareScrollViewProps = ScrollViewProps & {
  ref?: Ref<ScrollView>;
  /** The room between the focused input and the keyboard. */
  extraScrollHeight?: number;
};
