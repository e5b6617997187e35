/*
 * Draws a Markdown table in one of two forms chosen by tablePlan: a grid with planned column
 * widths, or a list for each body row when the columns do not fit. Both forms take their rows from
 * tableRows, with the head first, and render cell contents through the drawInline function passed
 * in. In the list form the head cells turn into labels in front of the values.
 */
import { type ReactNode, useMemo } from 'react';
import { StyleSheet, type TextStyle, View } from 'react-native';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { nodeText } from '@/render/markdown/textWidth';
import { PictureText as Text } from '@/ui/text/Text';
import { ENGLISH_INDEX, type ShareLangIndex } from './shareBlocks';
import { SHARE_PALETTE } from './shareStyle';
import { TABLE_FONT_SIZE, tablePlan, tableRows } from './tablePlan';

type ShareTableProps = {
  table: MarkdownElement;
  width: number;
  langIndex: ShareLangIndex;
  /**
   * Passed in by ShareMarkdown, so cells look like running text and this module need not import
   * the one that imports it.
   */
  drawInline: (element: MarkdownElement) => ReactNode;
};

/**
 * The key may be undefined so that a cell without an alignment can be looked up directly; it finds
 * nothing and keeps the default.
 */
const ALIGNMENTS: ReadonlyMap<string | undefined, TextStyle> = new Map([
  ['center', { textAlign: 'center' }],
  ['right', { textAlign: 'right' }],
]);

/** The head and the body number their rows separately, so the head needs a key of its own. */
const keyOf = (row: MarkdownElement, index: number) => (index ? row.key : 'head');

/** A table with too many columns is shown as a list for each row. */
export function ShareTable({ table, width, langIndex, drawInline }: ShareTableProps) {
  // The plan is worked out again only for another table element or another width.
  const plan = useMemo(() => tablePlan(table, width), [table, width]);
  const rows = tableRows(table);
  // The children of a cell are containers, so their own children are drawn, one level further
  // down. A row without a first cell passes undefined and draws nothing.
  const drawCell = (cell: MarkdownElement | undefined) =>
    cell?.children.flatMap(({ children }) => children.map(drawInline));

  // Widths are percentages at two levels: the table's share of the room, then each column's share
  // of the table. A table at 50% with a column at 40% gives that column 20% of the room. A cell
  // beyond the planned columns gets 0%.
  if (!plan.asLists) {
    return (
      <View style={[styles.table, { width: `${plan.width}%` }]}>
        {rows.map((row, index) => (
          <View key={keyOf(row, index)} style={[styles.row, index ? styles.ruled : styles.head]}>
            {row.children.map((cell, column) => (
              <View
                key={cell.key}
                style={[
                  styles.cell,
                  column > 0 && styles.columnRule,
                  { width: `${plan.columns[column] ?? 0}%` },
                ]}
              >
                <Text style={[styles.text, !index && styles.headText, ALIGNMENTS.get(cell.attributes.align)]}>
                  {drawCell(cell)}
                </Text>
              </View>
            ))}
          </View>
        ))}
      </View>
    );
  }

  // An empty head cell gives an empty label, which is left out below together with its colon.
  const labels = rows[0]?.children.map((cell) => nodeText(cell).trim()) ?? [];
  // Both Chinese variants use the full-width colon, which needs no space after it.
  const colon = langIndex === ENGLISH_INDEX ? ': ' : '：';
  // The first cell of a row is its title. The others start at column 1, hence labels[column + 1]:
  // the head "Month | Rain" and the row "May | 12" give "May" and below it "Rain: 12".
  return (
    <View style={styles.lists}>
      {rows.slice(1).map((row, index) => (
        <View key={row.key} style={[styles.list, index > 0 && styles.ruled]}>
          <Text style={styles.title}>{drawCell(row.children[0])}</Text>
          {row.children.slice(1).map((cell, column) => (
            <Text key={cell.key} style={styles.text}>
              {labels[column + 1] ? <Text style={styles.label}>{labels[column + 1] + colon}</Text> : null}
              {drawCell(cell)}
            </Text>
          ))}
        </View>
      ))}
    </View>
  );
}

const { text, sub, rule, soft } = SHARE_PALETTE;

const styles = StyleSheet.create({
  table: {
    alignSelf: 'flex-start',
    marginBottom: 12,
    borderWidth: 1,
    borderColor: rule,
    borderRadius: 10,
    overflow: 'hidden',
  },
  row: { flexDirection: 'row' },
  head: { backgroundColor: soft },
  ruled: { borderTopWidth: 1, borderTopColor: rule },
  cell: { paddingHorizontal: 9, paddingVertical: 7 },
  columnRule: { borderLeftWidth: 1, borderLeftColor: rule },
  text: { color: text, fontSize: TABLE_FONT_SIZE, lineHeight: 20 },
  headText: { fontWeight: '600' },
  lists: { marginBottom: 12, borderTopWidth: 1, borderBottomWidth: 1, borderColor: rule },
  list: { paddingVertical: 8, gap: 2 },
  title: { color: text, fontSize: 14, lineHeight: 21, fontWeight: 'bold' },
  label: { color: sub },
});
