import { type ReactNode, useEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { flex } from '@/components/styles/layout';
import { PullToRefresh } from '@/platform/pullToRefresh';

type Props = { topAt: string; onRefresh: () => void; children: ReactNode };

/** Scrolls back to the top whenever `topAt` changes. */
export const Scroller = ({ topAt, onRefresh, children }: Props) => {
  const view = useRef<ScrollView>(null);
  useEffect(() => void view.current?.scrollTo({ y: 0, animated: false }), [topAt]);
  return (
    <ScrollPanel
      ref={view}
      keyboardShouldPersistTaps="handled"
      refreshControl={<PullToRefresh onRefresh={onRefresh} />}
      style={flex.flex_1}
    >
      {children}
    </ScrollPanel>
  );
};
