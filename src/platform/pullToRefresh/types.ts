import type { ReactElement } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** For `refreshControl` of a scroll view, which passes `style` and `children`. */
export type PullToRefreshProps = {
  /** Called when the user has pulled the content down. The screen itself has to show that it is loading. */
  onRefresh: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactElement;
};
