/*
 * Draws one stored item as a list row with its picture, name, details and size. The row reads the
 * shared selection itself, while presses and menu requests go to the parent along with the item.
 * Kinds that `kindOf` doesn't know are still drawn, but get neither a checkbox mode nor a menu.
 */
import { memo } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import type { StorageItem } from '@/api/endpoints/account/usage';
import type { MyApp } from '@/api/endpoints/work/miniApps';
import { formatBytes } from '@/files/fileSize';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { groupRowStyles } from '@/ui/pages/SettingsGroup';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { amountOf } from '@/usage/credits/creditAmounts';
import { FileArt, FileGlyph } from '@/work/library/FileArt';
import { FileListRow, ROW_ART_SIZE } from '@/work/library/FileListRow';
import type { StorageSelection } from './storageSelection';
import { itemKey, itemSubtitle, kindOf } from './storedItems';

/**
 * The preview is as wide as the tile but 2.2 times as high: a tile of 40 would give 88. It is
 * pinned to the top, so the start of the page lies in the tile.
 */
const PREVIEW_HEIGHT = 2.2 * ROW_ART_SIZE;

type StorageRowProps = {
  item: StorageItem;
  first: boolean;
  last: boolean;
  app?: MyApp;
  selection: StorageSelection;
  /**
   * Takes the item, so the parent can give the same function to many rows. `memo` skips a render
   * only if the handlers keep their identity.
   */
  onPress: (item: StorageItem) => void;
  onMenu: (item: StorageItem, event: GestureResponderEvent) => void;
};

export const StorageRow = memo(({ item, first, last, app, selection, onPress, onMenu }: StorageRowProps) => {
  const { t, i18n } = useTranslation();
  const selecting = selection.use((state) => state.selecting);
  // Watches this item's key alone, so that picking another row leaves the value unchanged.
  const checked = selection.usePicked(itemKey(item));
  const isKnown = kindOf(item) !== undefined;
  const rowStyles = groupRowStyles(useTheme().colors);
  return (
    <FileListRow
      art={<StorageTile item={item} app={app} />}
      title={shownFileName(item.name)}
      subtitle={itemSubtitle(item, t, i18n.language)}
      value={formatBytes(item.bytes)}
      selMode={selecting && isKnown}
      checked={checked}
      moreLabel={t('common.more')}
      onPress={() => onPress(item)}
      onLongPress={isKnown && !selecting ? (event) => onMenu(item, event) : undefined}
      onMore={isKnown && !selecting ? (event) => onMenu(item, event) : undefined}
      style={[rowStyles.row, first && rowStyles.first, last && rowStyles.last]}
    />
  );
});

/**
 * Takes the first picture available: the app's icon, its preview, the glyph of the kind, then file
 * art. Files, attachments and unknown kinds have no glyph and so reach the file art, which gets an
 * id for the kind `file` but null for the others.
 */
function StorageTile({ item, app }: { item: StorageItem; app?: MyApp }) {
  const { colors } = useTheme();
  const { kind, id, name, mime, updated_at, bytes } = item;
  if (app?.icon_url) {
    return (
      <View style={[styles.fill, { backgroundColor: app.icon_bg || colors.surfaceHi }]}>
        <RetryingImage uri={app.icon_url} containerStyle={styles.fill} />
      </View>
    );
  }
  if (app?.preview_url) return <RetryingImage uri={app.preview_url} containerStyle={styles.page} />;
  const glyph = kindOf(item)?.glyph;
  if (glyph) return <FileGlyph icon={glyph} />;
  return (
    <FileArt
      fileId={kind === 'file' ? id : null}
      name={name ?? ''}
      mime={mime}
      modified={updated_at}
      size={amountOf(bytes)}
      width={ROW_ART_SIZE}
      height={ROW_ART_SIZE}
    />
  );
}

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill },
  page: { position: 'absolute', top: 0, left: 0, width: ROW_ART_SIZE, height: PREVIEW_HEIGHT },
});
