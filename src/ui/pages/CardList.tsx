import type { ReactElement } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { CARD_GAP, CardGap } from '@/ui/list/RowGap';

const SELECTION_ACTIONS_HEIGHT = 84;

type CardListProps<Row> = {
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  header?: ReactElement | null;
  empty?: ReactElement | null;
  footer?: ReactElement | null;
  /** Leaves room for the `SelectionActions` at the bottom. */
  selecting?: boolean;
};

export function CardList<Row>({
  rows,
  keyOf,
  renderRow,
  header,
  empty,
  footer,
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
      ListHeaderComponent={header}
      ListHeaderComponentStyle={styles.head}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      ListFooterComponentStyle={styles.foot}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      contentContainerStyle={[
        styles.list,
        column,
        { paddingBottom: bottom + (selecting ? SELECTION_ACTIONS_HEIGHT : 24) },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8 },
  head: { paddingBottom: CARD_GAP },
  foot: { paddingTop: CARD_GAP },
});
