import type { ReactElement } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** For `refreshControl` of a scroll view, which gives it the last two. */
export type PullToRefreshProps = {
  /** The user has pulled the content down. What is loading then is for the screen to show. */
  onRefresh: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactElement;
};
