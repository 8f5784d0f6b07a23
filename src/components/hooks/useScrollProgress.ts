import { useState } from 'react';
import { Animated, type ScrollViewProps } from 'react-native';

/** Ties a `ScrollProgressBar`, which takes `progress`, to the scroll view that takes `scrolling`. */
export const useScrollProgress = () => {
  const [scrollY] = useState(() => new Animated.Value(0));
  const [contentHeight, setContentHeight] = useState(0);
  const [layoutHeight, setLayoutHeight] = useState(0);
  const scrolling = {
    showsVerticalScrollIndicator: false,
    scrollEventThrottle: 16,
    onScroll: ({ nativeEvent }) => scrollY.setValue(nativeEvent.contentOffset.y),
    onContentSizeChange: (_, height) => setContentHeight(height),
    onLayout: ({ nativeEvent }) => setLayoutHeight(nativeEvent.layout.height),
  } satisfies ScrollViewProps;
  return { scrolling, progress: { scrollY, contentHeight, layoutHeight } };
};
