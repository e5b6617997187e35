import type { ReactElement } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { CardGap, cardGap } from '@/ui/list/RowGap';

const ACTIONS_ROOM = 84;

type CardListProps<Row> = {
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  head?: ReactElement | null;
  empty?: ReactElement | null;
  foot?: ReactElement | null;
  selecting?: boolean;
};

export function CardList<Row>({
  rows,
  keyOf,
  renderRow,
  head,
  empty,
  foot,
  selecting = false,
}: CardListProps<Row>) {
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  return (
    <FlatList
      data={rows}
      keyExtractor={keyOf}
      renderItem={({ item }) => renderRow(item)}
      ItemSeparatorComponent={CardGap}
      ListHeaderComponent={head}
      ListHeaderComponentStyle={styles.head}
      ListEmptyComponent={empty}
      ListFooterComponent={foot}
      ListFooterComponentStyle={styles.foot}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      contentContainerStyle={[
        styles.list,
        column,
        { paddingBottom: bottom + (selecting ? ACTIONS_ROOM : 24) },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8 },
  head: { paddingBottom: cardGap },
  foot: { paddingTop: cardGap },
});
