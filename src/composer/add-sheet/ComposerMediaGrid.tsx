import { type ReactElement, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { OFFERS_LIBRARY_ACCESS } from '@/platform/pictures/photoLibrary';
import { appState } from '@/platform/system/appState';
import { openAppSettings } from '@/platform/system/systemLinks';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { STRIP_ACCESS_COPY } from './addSheetCopy';
import { type LibraryChoice, LibraryGrid, LibraryStrip, StripSkeleton } from './LibraryTiles';
import { loadMore, refreshStrip, useStrip, useStripAccess } from './libraryStrip';

type ComposerMediaGridProps = LibraryChoice & {
  includeVideos: boolean;
  /** A grid asks for access to the photos at once, a row only after a tap. */
  layout?: 'row' | 'grid';
  /** Shown before the first photo of a row. */
  leading?: ReactElement;
};

export function ComposerMediaGrid({
  includeVideos,
  layout = 'row',
  leading,
  ...selection
}: ComposerMediaGridProps) {
  const isGrid = layout === 'grid';
  const kind = includeVideos ? 'all' : 'photo';
  const access = useStripAccess();
  const { items, loading } = useStrip(kind);
  useEffect(() => {
    void refreshStrip(kind, { asksForAccess: isGrid });
    return appState.subscribe((phase) => {
      if (phase === 'active') void refreshStrip(kind);
    });
  }, [kind, isGrid]);

  const listProps = { ...selection, items, onEndReached: () => void loadMore(kind) };
  if (items.length)
    return isGrid ? <LibraryGrid {...listProps} /> : <LibraryStrip {...listProps} leading={leading} />;
  if (!access) return null;
  if (loading) return isGrid ? <LateSpinner after={200} /> : <StripSkeleton />;
  if (access.granted || isGrid || !OFFERS_LIBRARY_ACCESS) return null;
  return (
    <AccessButton
      canAsk={access.canAsk}
      onPress={() => {
        if (access.canAsk) void refreshStrip(kind, { asksForAccess: true });
        else openAppSettings().catch(selection.onError);
      }}
    />
  );
}

export function AccessButton({ canAsk, onPress }: { canAsk: boolean; onPress: () => void }) {
  const { colors } = useTheme();
  const copy = useCopy(STRIP_ACCESS_COPY);
  return (
    <Touchable
      onPress={onPress}
      style={({ pressed }) => [
        styles.access,
        { backgroundColor: pressed ? colors.surfaceHi : colors.surfaceAlt },
      ]}
    >
      <Ionicons name="images-outline" size={20} color={colors.text} />
      <Text style={[styles.accessText, { color: colors.text }]}>{canAsk ? copy.ask : copy.settings}</Text>
      <Ionicons name="chevron-forward" size={16} color={colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  access: {
    minHeight: 48,
    marginHorizontal: space.lg,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    borderRadius: radius.lg,
  },
  accessText: { flex: 1, fontSize: 16 },
});
