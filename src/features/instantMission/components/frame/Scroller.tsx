import { type ReactNode, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useScrollProgress } from '@/components/hooks/useScrollProgress';
import { ScrollProgressBar } from '@/components/panels/ScrollProgressBar';
import { PullToRefresh } from '@/platform/pullToRefresh';

type Props = { topAt: string; onRefresh: () => void; children: ReactNode };

/** Begins at its top, and does so again whenever `topAt` changes. */
export const Scroller = ({ topAt, onRefresh, children }: Props) => {
  const view = useRef<ScrollView>(null);
  const { scrolling, progress } = useScrollProgress();
  useEffect(() => void view.current?.scrollTo({ y: 0, animated: false }), [topAt]);
  return (
    <View style={styles.frame}>
      <ScrollView
        ref={view}
        keyboardShouldPersistTaps="handled"
        refreshControl={<PullToRefresh onRefresh={onRefresh} />}
        {...scrolling}
      >
        {children}
      </ScrollView>
      <ScrollProgressBar {...progress} />
    </View>
  );
};

const styles = StyleSheet.create({ frame: { flex: 1 } });
