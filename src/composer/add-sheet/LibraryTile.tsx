import { StyleSheet, View } from 'react-native';
import { clockTime } from '@/files/sent/sentFiles';
import { shownFileName } from '@/files/shownFileName';
import type { LibraryItem } from '@/platform/pictures/photoLibrary';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MediaThumbnail } from './MediaThumbnail';

type LibraryTileProps = {
  item: LibraryItem;
  size: number;
  /** The position among the selected photos, starting at 1; 0 if not selected. */
  place: number;
  busy: boolean;
  onPress: () => void;
};

export function LibraryTile({ item, size, place, busy, onPress }: LibraryTileProps) {
  const { colors } = useTheme();
  const selected = place > 0;
  return (
    <Touchable
      accessibilityLabel={shownFileName(item.name)}
      accessibilityState={{ selected, busy }}
      onPress={onPress}
      style={[styles.tile, { width: size, height: size, backgroundColor: colors.surfaceAlt }]}
    >
      <MediaThumbnail item={item} size={size} />
      {item.kind === 'video' && (
        <View style={styles.length}>
          <Ionicons name="play" size={9} color="#fff" />
          <Text style={styles.lengthText}>{clockTime(Math.round(item.durationSec))}</Text>
        </View>
      )}
      {selected && <View style={[StyleSheet.absoluteFill, styles.ring, { borderColor: colors.selected }]} />}
      <View style={[styles.mark, selected && { backgroundColor: colors.selected }]}>
        {selected && (
          <Text allowFontScaling={false} style={[styles.place, { color: colors.bg }]}>
            {place}
          </Text>
        )}
      </View>
      {busy && (
        <View style={[StyleSheet.absoluteFill, styles.veil]}>
          <Spinner color="#fff" />
        </View>
      )}
    </Touchable>
  );
}

const MARK = 22;
const styles = StyleSheet.create({
  tile: { borderRadius: radius.lg, overflow: 'hidden', outlineOffset: -2 },
  length: {
    position: 'absolute',
    left: 6,
    bottom: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    paddingHorizontal: 5,
    borderRadius: 6,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  lengthText: {
    fontSize: 11,
    lineHeight: 16,
    fontWeight: '600',
    color: '#fff',
    fontVariant: ['tabular-nums'],
  },
  ring: { borderWidth: 3, borderRadius: radius.lg },
  mark: {
    position: 'absolute',
    top: 6,
    right: 6,
    minWidth: MARK,
    height: MARK,
    paddingHorizontal: 3,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: MARK / 2,
    borderWidth: 1.5,
    borderColor: '#fff',
    backgroundColor: 'rgba(0,0,0,0.28)',
  },
  place: { fontSize: 12, lineHeight: 15, fontWeight: '600' },
  veil: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
});
