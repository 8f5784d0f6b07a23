import type { ReactElement } from 'react';
import { type CellRendererProps, FlatList, ScrollView, type ScrollViewProps, StyleSheet, View } from 'react-native';
import { isLaidOut } from '@/core/sizes';
import { PullToRefresh } from '@/platform/pullToRefresh';
import type { ListRow } from '../../types';

type Props = {
  dataSource: ListRow[];
  renderRow: (row: { item: ListRow }) => ReactElement;
  headerComponent?: ReactElement;
  footerComponent?: ReactElement;
  emptyComponent?: ReactElement;
  /** Called when the user pulls the list down. Without it, the list cannot be pulled. */
  onRefresh?: () => void;
};

const keyOf = (row: ListRow): string => (row.type === 'DIVIDER' ? row.name : String(row.missionId));

// A browser reports a size of 0 while another screen covers the list. Ignoring it keeps the scroll position.
const Cell = ({ cellKey, index, item, onLayout, ...props }: CellRendererProps<ListRow>) => (
  <View {...props} onLayout={(event) => isLaidOut(event) && onLayout?.(event)} />
);
const Frame = ({ onLayout, onContentSizeChange, onScroll, ...props }: ScrollViewProps) => (
  <ScrollView
    {...props}
    onLayout={(event) => isLaidOut(event) && onLayout?.(event)}
    onContentSizeChange={(width, height) => height > 0 && onContentSizeChange?.(width, height)}
    onScroll={(event) => event.nativeEvent.layoutMeasurement.height > 0 && onScroll?.(event)}
  />
);
const renderFrame = (props: ScrollViewProps) => <Frame {...props} />;

export const DataTable = ({
  dataSource,
  renderRow,
  headerComponent,
  footerComponent,
  emptyComponent,
  onRefresh,
}: Props) => (
  <FlatList
    data={dataSource}
    renderItem={renderRow}
    keyExtractor={keyOf}
    CellRendererComponent={Cell}
    renderScrollComponent={renderFrame}
    ListHeaderComponent={headerComponent}
    ListFooterComponent={footerComponent}
    ListEmptyComponent={emptyComponent}
    refreshControl={onRefresh && <PullToRefresh onRefresh={onRefresh} />}
    style={styles.list}
    contentContainerStyle={styles.content}
    // Renders few cards at a time, so that fast scrolling stays smooth.
    initialNumToRender={8}
    maxToRenderPerBatch={2}
    updateCellsBatchingPeriod={16}
    windowSize={7}
  />
);

const styles = StyleSheet.create({ list: { width: '100%', minHeight: 100 }, content: { paddingBottom: 7 } });
