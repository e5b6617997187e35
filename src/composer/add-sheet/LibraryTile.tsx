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
  /** 1 for the photo that was selected first; 0 if not selected. */
  selectionNumber: number;
  busy: boolean;
  onPress: () => void;
};

export function LibraryTile({ item, size, selectionNumber, busy, onPress }: LibraryTileProps) {
  const { colors } = useTheme();
  const selected = selectionNumber > 0;
  return (
    <Touchable
      accessibilityLabel={shownFileName(item.name)}
      accessibilityState={{ selected, busy }}
      onPress={onPress}
      style={[styles.tile, { width: size, height: size, backgroundColor: colors.surfaceAlt }]}
    >
      <MediaThumbnail item={item} size={size} />
      {item.kind === 'video' && (
        <View style={styles.duration}>
          <Ionicons name="play" size={9} color="#fff" />
          <Text style={styles.durationText}>{clockTime(Math.round(item.durationSec))}</Text>
        </View>
      )}
      {selected && <View style={[StyleSheet.absoluteFill, styles.ring, { borderColor: colors.selected }]} />}
      <View style={[styles.numberBadge, selected && { backgroundColor: colors.selected }]}>
        {selected && (
          <Text allowFontScaling={false} style={[styles.selectionNumber, { color: colors.bg }]}>
            {selectionNumber}
          </Text>
        )}
      </View>
      {busy && (
        <View style={[StyleSheet.absoluteFill, styles.busyOverlay]}>
          <Spinner color="#fff" />
        </View>
      )}
    </Touchable>
  );
}

const BADGE_SIZE = 22;
const styles = StyleSheet.create({
  tile: { borderRadius: radius.lg, overflow: 'hidden', outlineOffset: -2 },
  duration: {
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
  durationText: {
    fontSize: 11,
    lineHeight: 16,
    fontWeight: '600',
    color: '#fff',
    fontVariant: ['tabular-nums'],
  },
  ring: { borderWidth: 3, borderRadius: radius.lg },
  numberBadge: {
    position: 'absolute',
    top: 6,
    right: 6,
    minWidth: BADGE_SIZE,
    height: BADGE_SIZE,
    paddingHorizontal: 3,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BADGE_SIZE / 2,
    borderWidth: 1.5,
    borderColor: '#fff',
    backgroundColor: 'rgba(0,0,0,0.28)',
  },
  selectionNumber: { fontSize: 12, lineHeight: 15, fontWeight: '600' },
  busyOverlay: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
});
