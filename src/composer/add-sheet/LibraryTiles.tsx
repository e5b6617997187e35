import type { ReactElement } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { PickedFile } from '@/files/pickedFile';
import { clamp } from '@/lib/clamp';
import type { LibraryItem } from '@/platform/pictures/photoLibrary';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { LibraryTile } from './LibraryTile';
import { pickedFile } from './libraryItemFile';

const TILE_SIZE = 112;
const TILES_PER_BATCH = 8;
const PLACEHOLDERS = 6;

export type LibraryChoice = {
  selectedIds: readonly string[];
  /** Also counts files that come from elsewhere. */
  selectedCount: number;
  maxSelected: number;
  onAdd: (file: PickedFile) => void;
  onRemove: (libraryId: string) => void;
  /** Called for a tap on a further photo when `maxSelected` are selected. */
  onLimit: () => void;
  onError: () => void;
};

/** Lets the list scroll without measuring its tiles. Only right without a header, which would move them. */
const rowItemLayout = (_: unknown, index: number) => {
  const length = TILE_SIZE + space.sm;
  return { length, offset: length * index, index };
};

type LibraryTilesProps = LibraryChoice & {
  items: readonly LibraryItem[];
  onEndReached?: () => void;
  leading?: ReactElement;
};

/** Photos and videos of the device, in one row. */
export function LibraryStrip({ items, onEndReached, leading, ...selection }: LibraryTilesProps) {
  return (
    <FlatList
      horizontal
      testID="recent photos"
      {...useTileList(items, TILE_SIZE, selection)}
      ListHeaderComponent={leading}
      getItemLayout={leading ? undefined : rowItemLayout}
      onEndReached={onEndReached}
      onEndReachedThreshold={0.6}
      initialNumToRender={TILES_PER_BATCH}
      maxToRenderPerBatch={TILES_PER_BATCH}
      windowSize={5}
      removeClippedSubviews={false}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.strip}
      contentContainerStyle={styles.row}
    />
  );
}

const GRID_COLUMNS = 4;
const GRID_ROWS_PER_BATCH = 3;
const MIN_GRID_HEIGHT = 168;
const MAX_GRID_HEIGHT = 282;

export function LibraryGrid({ items, onEndReached, ...selection }: Omit<LibraryTilesProps, 'leading'>) {
  const { width, height } = useWindowDimensions();
  const tilesWidth = Math.max(0, width - 2 * space.lg) - (GRID_COLUMNS - 1) * space.sm;
  return (
    <FlatList
      {...useTileList(items, Math.floor(tilesWidth / GRID_COLUMNS), selection)}
      numColumns={GRID_COLUMNS}
      onEndReached={onEndReached}
      onEndReachedThreshold={0.6}
      initialNumToRender={GRID_ROWS_PER_BATCH}
      maxToRenderPerBatch={GRID_ROWS_PER_BATCH}
      keyboardShouldPersistTaps="handled"
      style={{ flexGrow: 0, height: clamp(0.34 * height, MIN_GRID_HEIGHT, MAX_GRID_HEIGHT) }}
      columnWrapperStyle={styles.row}
      contentContainerStyle={styles.grid}
    />
  );
}

function useTileList(items: readonly LibraryItem[], size: number, selection: LibraryChoice) {
  const { selectedIds } = selection;
  const { copyingId, toggle } = useTileSelection(selection);
  return {
    data: items,
    keyExtractor: ({ id }: LibraryItem) => id,
    renderItem: ({ item }: { item: LibraryItem }) => (
      <LibraryTile
        item={item}
        size={size}
        selectionNumber={selectedIds.indexOf(item.id) + 1}
        busy={item.id === copyingId}
        onPress={() => void toggle(item)}
      />
    ),
    extraData: [selectedIds, copyingId],
  };
}

/**
 * Adds or removes a photo by tap. Photos are copied one at a time, because they may have to be downloaded from a
 * cloud first.
 */
function useTileSelection(selection: LibraryChoice) {
  const { running: copyingId, run } = useOneAtATime<string>();

  async function toggle(item: LibraryItem) {
    const { selectedIds, selectedCount, maxSelected, onAdd, onRemove, onLimit, onError } = selection;
    if (selectedIds.includes(item.id)) return onRemove(item.id);
    if (selectedCount >= maxSelected) return onLimit();
    await run(async () => {
      const file = await pickedFile(item);
      if (file) onAdd(file);
    }, item.id).catch(onError);
  }
  return { copyingId, toggle };
}

export function StripSkeleton() {
  const { colors } = useTheme();
  return (
    <View
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      style={[styles.strip, styles.row]}
    >
      {Array.from({ length: PLACEHOLDERS }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: placeholders are all the same.
        <View key={index} style={[styles.placeholder, { backgroundColor: colors.surfaceAlt }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, height: TILE_SIZE, overflow: 'hidden' },
  row: { flexDirection: 'row', gap: space.sm, paddingHorizontal: space.lg },
  grid: { gap: space.sm },
  placeholder: { width: TILE_SIZE, height: TILE_SIZE, borderRadius: radius.lg },
});
