import type { ReactElement } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { PullToRefresh } from '@/platform/pullToRefresh';
import type { ListRow } from '../../types';

type Props = {
  dataSource: ListRow[];
  renderRow: (row: { item: ListRow }) => ReactElement;
  headerComponent?: ReactElement;
  footerComponent?: ReactElement;
  emptyComponent?: ReactElement;
  /** Without it the list cannot be pulled down. */
  onRefresh?: () => void;
};

const keyOf = (row: ListRow): string => (row.type === 'DIVIDER' ? row.name : String(row.missionId));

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
    ListHeaderComponent={headerComponent}
    ListFooterComponent={footerComponent}
    ListEmptyComponent={emptyComponent}
    refreshControl={onRefresh && <PullToRefresh onRefresh={onRefresh} />}
    style={styles.list}
    contentContainerStyle={styles.content}
    // Few at a time, so that a fast scroll never waits for the cards.
    initialNumToRender={8}
    maxToRenderPerBatch={2}
    updateCellsBatchingPeriod={16}
    windowSize={7}
  />
);

const styles = StyleSheet.create({ list: { width: '100%', minHeight: 100 }, content: { paddingBottom: 7 } });
