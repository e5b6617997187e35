/*
 * Draws one entry of the computer's file list as a row with a thumbnail or icon, a title, a line
 * of details and a menu button. The row holds no state: it reports taps through the two callbacks
 * and leaves opening files, menus and highlighting to its parent. Names for display are cleaned
 * first, while the file's own name decides the icon and whether a thumbnail is loaded. The row's
 * height is computed from the font size instead of measured, and the hook for it is exported so
 * that the list can lay out rows by the same number.
 */
import { memo } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { ComputerEntry } from '@/api/endpoints/devices/computers';
import { fileExtOf, fileKindGlyph } from '@/files/cards/fileCardNames';
import { kindOf } from '@/files/fileKind';
import { storageSize } from '@/files/fileSize';
import { briefPath, pathParts } from '@/files/folderPaths';
import { shownFileName } from '@/files/shownFileName';
import { agoLabel } from '@/i18n/dateLabels';
import { groupedCount } from '@/i18n/numbers';
import { type Translate, useTranslation } from '@/i18n/translation';
import { longPressAsync } from '@/platform/screen/haptics';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { MORE_ICON } from '@/ui/icons/menuIcons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { fileNameOf, fileVersion } from './useFileActions';

/**
 * Art is drawn 40 points wide, which is 120 pixels on a screen with three pixels per point.
 */
const THUMB_PX = 128;

type ComputerFileRowProps = {
  entry: ComputerEntry;
  /** Adds the name of the file's folder, for lists of files from several folders. */
  showsFolder: boolean;
  /**
   * Only keeps the thumbnail from loading. The row still answers taps, and the file actions do
   * their own size check.
   */
  isTooLarge: boolean;
  isHighlighted: boolean;
  onOpen: (entry: ComputerEntry) => void;
  onMenu: (entry: ComputerEntry, event: GestureResponderEvent) => void;
};

/**
 * Parts that don't apply come out false, empty or undefined and are filtered out, so no separator
 * is left dangling. A folder with 0 items still gets its count, because only a missing count is
 * skipped.
 */
function detailText(entry: ComputerEntry, showsFolder: boolean, t: Translate): string {
  const { path, temporary, dir, items, size, modified } = entry;
  // For "docs/a/b.txt" this is "a". A file directly in the root folder has no such part, so no
  // folder is shown.
  const folder = pathParts(path).at(-2);
  return [
    temporary && t('computer.temporary'),
    showsFolder && folder && briefPath(folder),
    dir && items === 1 && t('computer.folderItemOne'),
    dir && items != null && items !== 1 && t('computer.folderItems', { n: groupedCount(items) }),
    storageSize(size),
    agoLabel(modified, t),
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * The memo only helps while the parent passes the same `onOpen` and `onMenu` on every render.
 */
export const ComputerFileRow = memo(function ComputerFileRow(props: ComputerFileRowProps) {
  const { entry, showsFolder, isTooLarge, isHighlighted, onOpen, onMenu } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const title = shownFileName(entry.title || fileNameOf(entry));
  const detail = detailText(entry, showsFolder, t);
  const height = useComputerRowHeight();
  const openMenu = (event: GestureResponderEvent) => {
    // Not awaited, so that the menu doesn't wait for the haptics. The menu button shares this
    // handler, so a plain tap there gives the same feedback.
    void longPressAsync();
    onMenu(entry, event);
  };
  // The "1F" after the highlight colour is its alpha, 31 of 255 or about 12 percent, which
  // requires `selectedSub` to be a six-digit hex colour.
  return (
    <View style={[styles.row, { height }, isHighlighted && { backgroundColor: `${colors.selectedSub}1F` }]}>
      <Touchable
        accessibilityState={{ selected: isHighlighted }}
        delayLongPress={350}
        onPress={() => onOpen(entry)}
        onLongPress={openMenu}
        style={styles.main}
      >
        <Thumbnail entry={entry} isTooLarge={isTooLarge} />
        <View style={styles.words}>
          <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.title, { color: colors.text }]}>
            {title}
          </Text>
          {detail !== '' && (
            <Text numberOfLines={1} style={[styles.detail, { color: colors.textDim }]}>
              {detail}
            </Text>
          )}
        </View>
      </Touchable>
      <Touchable
        rippleBorderless
        accessibilityLabel={`${t('common.more')} ${title}`}
        onPress={openMenu}
        style={styles.more}
      >
        <Ionicons name={MORE_ICON} size={18} color={colors.textDim} />
      </Touchable>
    </View>
  );
});

/**
 * Uses the file name and not the entry's title, since a title needn't end in the extension that
 * tells the kind.
 */
function Thumbnail({ entry, isTooLarge }: { entry: ComputerEntry; isTooLarge: boolean }) {
  const { colors } = useTheme();
  const name = fileNameOf(entry);
  const glyph = entry.dir ? 'folder-outline' : fileKindGlyph(fileExtOf(name));
  // Computers report no MIME types.
  const isPicture = !entry.dir && kindOf(undefined, name) === 'image';
  return (
    <RetryingImage
      uri={isPicture && !isTooLarge ? thumbnailUrl(entry) : ''}
      containerStyle={[styles.art, { backgroundColor: pageSurfaces(colors).card }]}
      fallback={<Ionicons name={glyph} size={20} color={colors.textDim} />}
    />
  );
}

/**
 * Runs while the row renders, so an error thrown here would break the list. The row falls back to
 * its icon instead.
 */
function thumbnailUrl(entry: ComputerEntry): string {
  try {
    return api.computerFileUrl(entry.path, fileVersion(entry), THUMB_PX);
  } catch {
    // Linux allows file names that have no URL here, such as "a\b.png".
    return '';
  }
}

/**
 * Row height at the normal font size. The title's line of 22 and the detail's line of 18 make up
 * the 40 points of text; change those line heights together with the constant below.
 */
const ROW_HEIGHT = 64;
/** The part of the row's height that grows with the user's font size. */
const TEXT_HEIGHT = 40;

/**
 * At a font factor of 1.5 the row is 64 + 40 × 0.5 = 84 points high. Factors below 1 count as 1,
 * so a row never gets lower than 64.
 */
export const useComputerRowHeight = () =>
  Math.round(ROW_HEIGHT + TEXT_HEIGHT * (Math.max(1, useFontFactor()) - 1));

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', borderRadius: 12 },
  main: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 16,
    outlineOffset: -2,
  },
  art: {
    width: 40,
    height: 40,
    borderRadius: 8,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 16, lineHeight: 22 },
  detail: { fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
  more: { width: 44, height: 44, marginRight: 4, alignItems: 'center', justifyContent: 'center' },
});
