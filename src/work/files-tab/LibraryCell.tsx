import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { WorkCell, WorkRow } from '@/work/works-list/workRecords';
import { isSameCell, TILE_GAP } from '@/work/works-list/workSections';
import { type EntryActions, type EntryLook, WorkListRow, WorkTile } from './WorkEntry';
import { useWorksCopy } from './worksCopy';

type LibraryCellProps = {
  cell: WorkCell;
  look: EntryLook;
  /**
   * Which works of the cell are selected: "011" for a line of three tiles whose first isn't. "" outside of
   * selection mode. A text, because an unchanged one doesn't redraw the cell.
   */
  ticks: string;
  actions: EntryActions;
};

const rowsOf = (cell: WorkCell): readonly WorkRow[] => {
  if (cell.type === 'label') return [];
  return cell.type === 'row' ? [cell.row] : cell.rows;
};

export const ticksOf = (cell: WorkCell, selectedKeys: ReadonlySet<string>): string =>
  rowsOf(cell)
    .map(({ key }) => Number(selectedKeys.has(key)))
    .join('');

function LibraryCellImpl({ cell, look, ticks, actions }: LibraryCellProps) {
  const copy = useWorksCopy();
  const { colors } = useTheme();
  if (cell.type === 'label') {
    return (
      <Text accessibilityRole="header" aria-level={2} style={[styles.label, { color: colors.textDim }]}>
        {copy[cell.section]}
      </Text>
    );
  }
  const Entry = cell.type === 'row' ? WorkListRow : WorkTile;
  const entries = rowsOf(cell).map((row, index) => (
    <Entry
      key={row.cellKey}
      {...actions}
      row={row}
      look={look}
      selecting={ticks !== ''}
      selected={ticks[index] === '1'}
    />
  ));
  return cell.type === 'row' ? entries : <View style={styles.line}>{entries}</View>;
}

export const LibraryCell = memo(
  LibraryCellImpl,
  (one, other) =>
    one.ticks === other.ticks &&
    one.look === other.look &&
    one.actions === other.actions &&
    isSameCell(one.cell, other.cell),
);

const styles = StyleSheet.create({
  label: { paddingTop: 14, paddingBottom: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  line: { flexDirection: 'row', alignItems: 'stretch', gap: TILE_GAP, marginBottom: TILE_GAP },
});
