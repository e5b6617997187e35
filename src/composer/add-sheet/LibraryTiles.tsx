import type { ReactElement } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { PickedFile } from '@/files/pickedFile';
import type { LibraryItem } from '@/platform/pictures/photoLibrary';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { LibraryTile } from './LibraryTile';
import { pickedFile } from './libraryItemFile';

const TILE = 112;
const AT_ONCE = 8;
const PLACEHOLDERS = 6;

export type LibraryChoice = {
  selectedIds: readonly string[];
  selectedCount: number;
  maxSelected: number;
  onAdd: (file: PickedFile) => void;
  onRemove: (libraryId: string) => void;
  onLimit: () => void;
  onError: () => void;
};

const placeInRow = (_: unknown, index: number) => {
  const length = TILE + space.sm;
  return { length, offset: length * index, index };
};

type LibraryTilesProps = LibraryChoice & {
  items: readonly LibraryItem[];
  onEnd?: () => void;
  leading?: ReactElement;
};

export function LibraryTiles({ items, onEnd, leading, ...choice }: LibraryTilesProps) {
  return (
    <FlatList
      horizontal
      testID="recent photos"
      {...useTiles(items, TILE, choice)}
      ListHeaderComponent={leading}
      getItemLayout={leading ? undefined : placeInRow}
      onEndReached={onEnd}
      onEndReachedThreshold={0.6}
      initialNumToRender={AT_ONCE}
      maxToRenderPerBatch={AT_ONCE}
      windowSize={5}
      removeClippedSubviews={false}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.strip}
      contentContainerStyle={styles.row}
    />
  );
}

const COLUMNS = 4;
const ROWS_AT_ONCE = 3;

export function LibraryGrid({ items, onEnd, ...choice }: Omit<LibraryTilesProps, 'leading'>) {
  const { width, height } = useWindowDimensions();
  const room = Math.max(0, width - 2 * space.lg) - (COLUMNS - 1) * space.sm;
  return (
    <FlatList
      {...useTiles(items, Math.floor(room / COLUMNS), choice)}
      numColumns={COLUMNS}
      onEndReached={onEnd}
      onEndReachedThreshold={0.6}
      initialNumToRender={ROWS_AT_ONCE}
      maxToRenderPerBatch={ROWS_AT_ONCE}
      keyboardShouldPersistTaps="handled"
      style={{ flexGrow: 0, height: Math.max(168, Math.min(282, 0.34 * height)) }}
      columnWrapperStyle={styles.row}
      contentContainerStyle={styles.grid}
    />
  );
}

function useTiles(items: readonly LibraryItem[], size: number, choice: LibraryChoice) {
  const { selectedIds } = choice;
  const { fetching, choose } = useLibraryChoice(choice);
  return {
    data: items,
    keyExtractor: ({ id }: LibraryItem) => id,
    renderItem: ({ item }: { item: LibraryItem }) => (
      <LibraryTile
        item={item}
        size={size}
        place={selectedIds.indexOf(item.id) + 1}
        busy={item.id === fetching}
        onPress={() => void choose(item)}
      />
    ),
    extraData: [selectedIds, fetching],
  };
}

/** Photos are copied one at a time, because they may have to be downloaded from a cloud first. */
function useLibraryChoice(choice: LibraryChoice) {
  const { running: fetching, run } = useOneAtATime<string>();

  async function choose(item: LibraryItem) {
    const { selectedIds, selectedCount, maxSelected, onAdd, onRemove, onLimit, onError } = choice;
    if (selectedIds.includes(item.id)) return onRemove(item.id);
    if (selectedCount >= maxSelected) return onLimit();
    await run(async () => {
      const file = await pickedFile(item);
      if (file) onAdd(file);
    }, item.id).catch(onError);
  }
  return { fetching, choose };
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
      {Array.from({ length: PLACEHOLDERS }, (_, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same.
        <View key={place} style={[styles.placeholder, { backgroundColor: colors.surfaceAlt }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, height: TILE, overflow: 'hidden' },
  row: { flexDirection: 'row', gap: space.sm, paddingHorizontal: space.lg },
  grid: { gap: space.sm },
  placeholder: { width: TILE, height: TILE, borderRadius: radius.lg },
});
