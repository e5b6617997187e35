/*
 * Shows an attached picture or video as a small square tile that opens it on a tap. Both kinds go
 * through the same thumbnail, which waits for a URI that can be displayed and turns into a note
 * with the file name if loading fails. Videos add a dark background and their length or a play
 * mark. Upload state covers the tile, and the remove button lies on top of both.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PickedFile } from '@/files/pickedFile';
import { clockTime } from '@/files/sent/sentFiles';
import { TileNote } from '@/files/sent/TileNote';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { useDisplayUri } from '@/platform/pictures/useDisplayUri';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RemoveFileButton } from './RemoveFileButton';
import { UploadStatus } from './UploadStatus';

/**
 * `FileChip` takes the same props, so the tray can choose between the two per file. `onOpen` and
 * `onRemove` are already bound to the file, while `onRetry` still needs it.
 */
export type TrayItemProps = {
  file: PickedFile;
  uploading: boolean;
  onOpen: () => void;
  onRemove: () => void;
  onRetry?: (file: PickedFile) => void;
};

/**
 * The remove button comes last and therefore lies above the upload overlay. It can still be
 * reached when a failed upload turns the whole tile into a retry button.
 */
export function MediaTile({ file, uploading, onOpen, onRemove, onRetry }: TrayItemProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View>
      <View style={[styles.tile, { backgroundColor: colors.surfaceAlt }]}>
        <Touchable
          accessibilityLabel={t('chat.previewA11y', { name: shownFileName(file.name) })}
          onPress={onOpen}
          style={styles.fill}
        >
          {file.isVideo ? <VideoFrame file={file} /> : <Thumbnail file={file} />}
        </Touchable>
        <UploadStatus file={file} uploading={uploading} ringSize={24} onRetry={onRetry} />
      </View>
      <RemoveFileButton name={file.name} onPress={onRemove} />
    </View>
  );
}

function Thumbnail({ file: { uri, name, isVideo } }: { file: PickedFile }) {
  const { colors } = useTheme();
  const displayUri = useDisplayUri(uri);
  // Stays true until the thumbnail is mounted anew, so a picture that failed isn't tried again on
  // the next rendering.
  const [failed, setFailed] = useState(false);
  if (failed) {
    // The note for a video has a fixed light colour, because its background is dark in any theme.
    const fallback = isVideo ? VIDEO_NOTE : ({ icon: 'image-outline', color: colors.textDim } as const);
    return <TileNote {...fallback} text={shownFileName(name)} lines={1} />;
  }
  // Until there is a URI, the background of the tile shows through.
  if (!displayUri) return null;
  return (
    <Image
      accessibilityLabel=""
      source={displayUri}
      contentFit="cover"
      style={styles.fill}
      onError={() => setFailed(true)}
    />
  );
}

/**
 * Used by `Thumbnail` above, which works because it is read on rendering, after the module has
 * loaded.
 */
const VIDEO_NOTE = { icon: 'videocam-outline', color: 'rgba(255,255,255,0.8)' } as const;

/**
 * The length replaces the play mark. A length that is missing or 0 gives the play mark.
 */
export const VideoFrame = ({ file }: { file: PickedFile }) => (
  <View style={[styles.fill, styles.video]}>
    <Thumbnail file={file} />
    {file.durationSec ? (
      <Text style={styles.duration}>{clockTime(Math.round(file.durationSec))}</Text>
    ) : (
      <View style={styles.play}>
        <Ionicons name="play" size={9} color="#fff" />
      </View>
    )}
  </View>
);

/**
 * Shared by the length and the play mark, which are never shown together.
 */
const corner = { position: 'absolute', left: 4, bottom: 4 } as const;
const styles = StyleSheet.create({
  tile: { width: 60, height: 60, borderRadius: radius.md, overflow: 'hidden' },
  fill: { flex: 1 },
  video: { backgroundColor: '#1c1c1e' },
  duration: {
    ...corner,
    fontSize: 10,
    lineHeight: 13,
    fontWeight: '600',
    color: '#fff',
    fontVariant: ['tabular-nums'],
    paddingHorizontal: 3,
    borderRadius: 4,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  play: {
    ...corner,
    width: 16,
    height: 16,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
});
