import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { longPressAsync } from '@/platform/screen/haptics';
import { Ionicons } from '@/ui/icons/Ionicons';
import { MenuRow } from '@/ui/menu/MenuRow';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard, perPalette } from '@/ui/theme/themeStyles';
import { AccessMark, FileListRow, ROW_ART_SIZE } from '@/work/library/FileListRow';
import type { WorkRow, WorkSort } from '@/work/works-list/workRecords';
import type { WorkGrid } from '@/work/works-list/workSections';
import { WorkArt } from './WorkArt';
import { useWorksCopy } from './worksCopy';
import { isDisabled, workLines } from './workTexts';

/** The same object for all entries, because a new object redraws all of them. */
export type EntryLook = {
  readonly grid: WorkGrid;
  readonly sortBy: WorkSort;
  /** The list shows the files of one chat only, so that entries needn't name it. */
  readonly isOneChat: boolean;
  /** Time at which the list appeared; texts such as "5 min ago" are relative to it. */
  readonly shownAt: number;
};

export type EntryActions = {
  readonly onPress: (row: WorkRow) => void;
  readonly onMenu: (row: WorkRow, anchor: MenuAnchor | null) => void;
};

type WorkEntryProps = EntryActions & {
  row: WorkRow;
  look: EntryLook;
  selecting: boolean;
  selected: boolean;
};

function useWorkLines(row: WorkRow, { sortBy, isOneChat }: EntryLook) {
  const { t, i18n } = useTranslation();
  const copy = useWorksCopy();
  return { copy, ...workLines(row, { t, language: i18n.language, copy, sortBy, isOneChat }) };
}

const hasIcon = ({ kind, item }: WorkRow) => kind !== 'grant' && Boolean(item.icon_url);

export function WorkListRow({ row, look, selecting, selected, onPress, onMenu }: WorkEntryProps) {
  const { colors } = useTheme();
  const { copy, subtitle, owner, source, access } = useWorkLines(row, look);
  const openMenu = (event: GestureResponderEvent) => {
    void longPressAsync();
    onMenu(row, anchorFromEvent(event));
  };
  return (
    <FileListRow
      art={<WorkArt row={row} width={ROW_ART_SIZE} height={ROW_ART_SIZE} large={false} />}
      framed={!hasIcon(row)}
      title={shownFileName(row.title)}
      subtitle={[subtitle, owner].filter(Boolean).join(' · ')}
      source={source}
      access={access}
      selMode={selecting}
      checked={selected}
      onPress={() => onPress(row)}
      onLongPress={openMenu}
      onMore={openMenu}
      moreLabel={copy.more}
      style={[styles.rowCard, pageCard(colors)]}
    />
  );
}

export function WorkTile({ row, look, selecting, selected, onPress, onMenu }: WorkEntryProps) {
  const { colors } = useTheme();
  const themed = stylesOf(colors);
  const { tileWidth, tileHeight } = look.grid;
  const { copy, subtitle, owner, source, access } = useWorkLines(row, look);
  const title = shownFileName(row.title) || '—';
  const disabled = isDisabled(row);
  const lines = [subtitle, source, owner].filter(Boolean);
  const checkboxRole = selecting
    ? ({ accessibilityRole: 'checkbox', accessibilityState: { checked: selected } } as const)
    : {};
  return (
    <MenuRow
      {...checkboxRole}
      onPress={() => onPress(row)}
      onMenu={(anchor) => onMenu(row, anchor)}
      style={[themed.tile, { width: tileWidth }, selected && themed.selectedTile]}
    >
      <View style={[themed.art, { height: tileHeight }]}>
        <View aria-hidden style={StyleSheet.absoluteFill}>
          <WorkArt row={row} width={tileWidth} height={tileHeight} large />
        </View>
        {disabled && (
          <View style={styles.badge}>
            <Text numberOfLines={1} style={styles.badgeText}>
              {copy.disabled}
            </Text>
          </View>
        )}
        {selecting && (
          <View style={[styles.tick, selected && { backgroundColor: colors.bg }]}>
            <Ionicons
              name={selected ? 'checkmark-circle' : 'ellipse-outline'}
              size={24}
              color={selected ? colors.text : '#FFFFFF'}
            />
          </View>
        )}
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={themed.title}>
          {title}
        </Text>
        {lines.map((line) => (
          <Text key={line} numberOfLines={1} style={themed.line}>
            {line}
          </Text>
        ))}
        {access && <AccessMark {...access} />}
      </View>
    </MenuRow>
  );
}

const stylesOf = perPalette((colors) =>
  StyleSheet.create({
    tile: {
      flexGrow: 1,
      borderRadius: radius.lg,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: pageSurfaces(colors).card,
      overflow: 'hidden',
    },
    selectedTile: { borderColor: colors.text },
    art: { backgroundColor: colors.surfaceHi, overflow: 'hidden', pointerEvents: 'none' },
    title: { fontSize: 15, lineHeight: 21, fontWeight: '500', color: colors.text },
    line: { fontSize: 13, lineHeight: 18, color: colors.textDim },
  }),
);

const styles = StyleSheet.create({
  rowCard: { borderRadius: radius.lg, marginBottom: 8 },
  badge: {
    position: 'absolute',
    top: 8,
    right: 8,
    maxWidth: '70%',
    borderRadius: 6,
    paddingHorizontal: 7,
    paddingVertical: 2,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  badgeText: { fontSize: 12, lineHeight: 16, color: '#FFFFFF' },
  tick: { position: 'absolute', top: 8, left: 8, borderRadius: 12, backgroundColor: 'rgba(0,0,0,0.35)' },
  texts: { paddingHorizontal: 10, paddingVertical: 8 },
});
