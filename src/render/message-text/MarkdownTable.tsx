import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { columnWidths } from '@/render/markdown/columnWidths';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { radius, space } from '@/ui/theme/scales';
import { useMarkdownDrawing } from './markdownDrawing';

/** Each cell is a native text: rendering thousands of them at once would freeze a slow phone. */
const CELLS_AT_ONCE = 400;
const MOST_ROWS_AT_ONCE = 40;
/** Distance from the last rendered row, in points, at which more rows are rendered. */
const NEAR_END = 1000;

type TableProps = { table: MarkdownElement; drawCell: (cell: MarkdownElement) => ReactNode };

export function MarkdownTable({ table, drawCell }: TableProps) {
  const { styles } = useMarkdownDrawing();
  const [room, setRoom] = useState(0);
  const widths = columnWidths(table, room, styles.td?.fontSize ?? 0);
  const rowsAtOnce = Math.min(MOST_ROWS_AT_ONCE, Math.ceil(CELLS_AT_ONCE / widths.length));
  const [laterRows, setLaterRows] = useState(0);
  const line = { borderColor: styles.table?.borderColor };
  const rows = table.children.flatMap(({ type, children }) =>
    children.map((row, index) => ({ type, row, place: index, isLast: index === children.length - 1 })),
  );

  const grid = (
    <ScrollView
      horizontal
      // Shows that there are more columns, because the last visible one may end exactly at the edge.
      persistentScrollbar
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
    >
      <View>
        {rows.slice(0, rowsAtOnce + laterRows).map(({ type, row, place, isLast }) => (
          <View
            key={`${type} ${row.key}`}
            role="row"
            style={[
              looks.row,
              line,
              type === 'thead' && styles.thead,
              type === 'tbody' && place % 2 === 1 && styles.striped,
              type === 'tbody' && isLast && looks.lastRow,
            ]}
          >
            {row.children.map((cell, column) => (
              <View
                key={cell.key}
                role={type === 'thead' ? 'columnheader' : 'cell'}
                style={[
                  looks.cell,
                  line,
                  { width: widths[column] },
                  column === widths.length - 1 && looks.lastCell,
                ]}
              >
                {drawCell(cell)}
              </View>
            ))}
          </View>
        ))}
      </View>
    </ScrollView>
  );
  return (
    <View
      style={[looks.table, line]}
      role="table"
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width - 2 * StyleSheet.hairlineWidth)}
    >
      {rows.length > rowsAtOnce ? (
        <RowWindow drawMore={() => setLaterRows((count) => Math.min(rows.length, count + rowsAtOnce))}>
          {grid}
        </RowWindow>
      ) : (
        grid
      )}
    </View>
  );
}

/** Keeps the height of the first rows, so that further rows don't move the text below. */
function RowWindow({ drawMore, children }: { drawMore: () => void; children: ReactNode }) {
  const [height, setHeight] = useState<number>();
  return (
    <ScrollView
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      style={{ maxHeight: height }}
      onLayout={({ nativeEvent }) => {
        if (height !== undefined) return;
        setHeight(nativeEvent.layout.height);
        drawMore();
      }}
      onScroll={({ nativeEvent: { contentSize, contentOffset, layoutMeasurement } }) => {
        if (contentSize.height - contentOffset.y - layoutMeasurement.height < NEAR_END) drawMore();
      }}
    >
      {children}
    </ScrollView>
  );
}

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
