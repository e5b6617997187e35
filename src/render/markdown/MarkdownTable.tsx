/*
 * Draws a markdown table with native views, as rows of cells that all have the same width. The
 * outer view measures itself, and the state it sets gives the columns their share of the room.
 * What stands in a cell is left to the caller's drawCell.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { radius, space } from '@/ui/theme/scales';
import { useMarkdownDrawing } from './markdownDrawing';
import { COLUMN_WIDTH, type MarkdownElement } from './markdownTree';

type TableProps = { table: MarkdownElement; drawCell: (cell: MarkdownElement) => ReactNode };

/** Columns of one width; where they don't fit, the table scrolls sideways. */
export function MarkdownTable({ table, drawCell }: TableProps) {
  const { styles } = useMarkdownDrawing();
  const [room, setRoom] = useState(0);
  const columns = table.children[0]?.children[0]?.children.length ?? 1;
  // Before the first layout the room is 0, so columns start at COLUMN_WIDTH. Later, a room of 600
  // gives three columns 200 each, unless COLUMN_WIDTH is more; then the row outgrows the room.
  const width = Math.max(COLUMN_WIDTH, room / columns);
  const line = { borderColor: styles.table?.borderColor };

  // The measured width includes the border, so both hairlines are taken off; otherwise columns
  // that just fit would scroll.
  return (
    <View
      style={[looks.table, line]}
      role="table"
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width - 2 * StyleSheet.hairlineWidth)}
    >
      <ScrollView horizontal showsHorizontalScrollIndicator={false} nestedScrollEnabled>
        <View>
          {table.children.flatMap(({ type, children: rows }) =>
            rows.map((row, place) => (
              <View
                key={`${type} ${row.key}`}
                role="row"
                style={[
                  looks.row,
                  line,
                  type === 'thead' && styles.thead,
                  type === 'tbody' && place % 2 === 1 && styles.striped,
                  type === 'tbody' && place === rows.length - 1 && looks.lastRow,
                ]}
              >
                {row.children.map((cell, column) => (
                  <View
                    key={cell.key}
                    role={type === 'thead' ? 'columnheader' : 'cell'}
                    style={[looks.cell, line, { width }, column === columns - 1 && looks.lastCell]}
                  >
                    {drawCell(cell)}
                  </View>
                ))}
              </View>
            )),
          )}
        </View>
      </ScrollView>
    </View>
  );
}

/**
 * The last row and cell drop their lines because the table's own border runs there. They must
 * follow the general looks in the style arrays, where the later entry wins.
 */
const looks = StyleSheet.create({
  table: {
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.sm,
    marginVertical: space.sm,
    overflow: 'hidden',
  },
  row: { flexDirection: 'row', borderBottomWidth: StyleSheet.hairlineWidth },
  lastRow: { borderBottomWidth: 0 },
  cell: { paddingVertical: 8, paddingHorizontal: 10, borderRightWidth: StyleSheet.hairlineWidth },
  lastCell: { borderRightWidth: 0 },
});
