/*
 * Draws an attachment that is neither a picture nor a video as a chip with a coloured badge, a
 * title and a subtitle. The extension is worked out once and decides the icon, colour, title and
 * subtitle together. Upload state and the remove button lie over the chip as siblings of its
 * touchable body, so they take taps of their own.
 */
import { StyleSheet, View } from 'react-native';
import { fileExtOf, fileKindGlyph, fileTitle } from '@/files/cards/fileCardNames';
import { humanSize } from '@/files/fileSize';
import type { PickedFile } from '@/files/pickedFile';
import { clockTime, fileBadgeColor, sentFileSubtitle } from '@/files/sent/sentFiles';
import { joinWithDots } from '@/lib/joinWithDots';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { TrayItemProps } from './MediaTile';
import { RemoveFileButton } from './RemoveFileButton';
import { UploadStatus } from './UploadStatus';

/** Longer types such as "vnd.ms-excel" mean nothing to most people. */
const MAX_TYPE_LENGTH = 5;

/**
 * Recordings show their length, even one of 0 seconds; other files show their type and size.
 */
function subtitleOf({ isAudio, durationSec, mime, size }: PickedFile, ext: string): string {
  if (isAudio && durationSec !== undefined) {
    // 65.4 seconds become 65, and a negative length becomes 0.
    return joinWithDots(ext.toUpperCase(), clockTime(Math.max(0, Math.round(durationSec))));
  }
  // "application/x-tar" becomes "tar". Without a slash, `lastIndexOf` gives -1 and the whole text
  // is kept.
  const type = mime.slice(mime.lastIndexOf('/') + 1).replace(/^x-/, '');
  return (
    sentFileSubtitle(ext, size) ||
    joinWithDots(type.length <= MAX_TYPE_LENGTH ? type.toUpperCase() : '', humanSize(size))
  );
}

export function FileChip({ file, uploading, onOpen, onRemove, onRetry }: TrayItemProps) {
  const { colors } = useTheme();
  const { name, isAudio } = file;
  // A recording whose name has no extension is treated as m4a throughout the chip.
  const ext = fileExtOf(name) || (isAudio ? 'm4a' : '');
  return (
    <View style={[styles.chip, { backgroundColor: colors.surfaceAlt }]}>
      <Touchable onPress={onOpen} style={styles.body}>
        <View style={[styles.badge, { backgroundColor: fileBadgeColor(ext) }]}>
          <Ionicons name={isAudio ? 'mic-outline' : fileKindGlyph(ext)} size={19} color="#fff" />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.title, { color: colors.text }]}>
            {fileTitle(name, ext)}
          </Text>
          <Text numberOfLines={1} style={[styles.subtitle, { color: colors.textDim }]}>
            {subtitleOf(file, ext)}
          </Text>
        </View>
      </Touchable>
      <View style={[styles.badge, styles.status]}>
        <UploadStatus file={file} uploading={uploading} ringSize={22} onRetry={onRetry} />
      </View>
      <RemoveFileButton name={name} onPress={onRemove} />
    </View>
  );
}

/**
 * Places the badge and the upload state over it at the same spot. It is also the space above a
 * centred badge: (60 - 36) / 2 = 12.
 */
const INSET = 12;
/**
 * The right padding of 26 keeps the text clear of the remove button, which reaches 25 from the
 * edge: 1 of offset, 18 for the circle and 3 of padding on either side. With `box-none` the status
 * box takes no taps itself, so a tap on the badge still opens the file unless the retry button is
 * there.
 */
const styles = StyleSheet.create({
  chip: { width: 200, height: 60, borderRadius: radius.md },
  body: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: INSET,
    paddingRight: 26,
    borderRadius: radius.md,
    overflow: 'hidden',
  },
  badge: {
    width: 36,
    height: 36,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // Next to the body instead of inside: screen readers can't reach a button within a button.
  status: { position: 'absolute', left: INSET, top: INSET, overflow: 'hidden', pointerEvents: 'box-none' },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  title: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  subtitle: { fontSize: 12, lineHeight: 16 },
});
