import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, ScrollView, StyleSheet, View } from 'react-native';
import { ScrollProgressBar } from '@/components/panels/ScrollProgressBar';
import { PullToRefresh } from '@/platform/pullToRefresh';

type Props = { topAt: string; onRefresh: () => void; children: ReactNode };

/** Begins at its top, and does so again whenever `topAt` changes. */
export const Scroller = ({ topAt, onRefresh, children }: Props) => {
  const view = useRef<ScrollView>(null);
  const [scrollY] = useState(() => new Animated.Value(0));
  const [contentHeight, setContentHeight] = useState(0);
  const [layoutHeight, setLayoutHeight] = useState(0);
  useEffect(() => void view.current?.scrollTo({ y: 0, animated: false }), [topAt]);
  return (
    <View style={styles.frame}>
      <ScrollView
        ref={view}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={16}
        refreshControl={<PullToRefresh onRefresh={onRefresh} />}
        onScroll={({ nativeEvent }) => scrollY.setValue(nativeEvent.contentOffset.y)}
        onContentSizeChange={(_, height) => setContentHeight(height)}
        onLayout={({ nativeEvent }) => setLayoutHeight(nativeEvent.layout.height)}
      >
        {children}
      </ScrollView>
      <ScrollProgressBar scrollY={scrollY} contentHeight={contentHeight} layoutHeight={layoutHeight} />
    </View>
  );
};

const styles = StyleSheet.create({ frame: { flex: 1 } });
