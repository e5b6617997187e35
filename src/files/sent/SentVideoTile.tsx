/*
 * Draws a sent video as a square tile with a still image, a play button and the duration. The
 * address decides where the image comes from: if the server can make a poster, the tile loads that
 * and asks for the video's facts, otherwise it falls back on a thumbnail of the local file. A
 * video that is gone loses its picture and duration and gets a note in the centre. An overlay
 * replaces whatever the centre would show and hides the duration as well.
 */
import { Image } from 'expo-image';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { shownFileName } from '@/files/shownFileName';
import { useVideoFacts } from '@/files/video/videoFacts';
import { useTranslation } from '@/i18n/translation';
import { useDisplayUri } from '@/platform/pictures/useDisplayUri';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { clockTime, sentVideoPosterSource } from './sentFiles';
import { TileNote } from './TileNote';

/**
 * In points, for both sides of the square.
 */
export const MEDIA_TILE = 96;

type SentVideoTileProps = {
  /** The video's address on the server; "" while it is being uploaded. */
  source: string;
  name: string;
  busy?: boolean;
  /** The video on this device, until the server has it. */
  local?: { uri?: string; duration?: number };
  /** Replaces the play button, for instance by "+3". */
  overlay?: ReactNode;
  /** For screen readers. */
  label?: string;
  onPress?: () => void;
  onLongPress?: () => void;
};

export function SentVideoTile({
  source,
  name,
  busy = false,
  local,
  overlay,
  label,
  onPress,
  onLongPress,
}: SentVideoTileProps) {
  const { t } = useTranslation();
  // Empty during an upload and for addresses that can't give a poster, such as one that already
  // has an as= parameter.
  const posterSource = sentVideoPosterSource(source);
  const { gone, meta } = useVideoFacts(posterSource);
  // The server's duration goes before the local one. It is rounded down for clockTime, which needs
  // whole seconds: 12.5 reads "0:12". A duration of 0 still reads "0:00", unlike a missing one.
  const duration = meta?.duration ?? local?.duration;
  // An expired video can't be played, but "+3" still shows the other files.
  const press = onPress && (!gone || overlay) ? onPress : undefined;
  const title = shownFileName(name);
  // Used only if the caller gives no label, and says nothing of an overlay.
  const defaultLabel = gone ? `${title}, ${t('chat.videoExpired')}` : `${t('chat.playVideo')}, ${title}`;
  return (
    <Touchable
      accessibilityState={{ busy, disabled: !press }}
      disabled={!press && !onLongPress}
      onPress={press}
      onLongPress={onLongPress}
      delayLongPress={400}
      style={styles.tile}
    >
      <ScreenReaderText>{label ?? defaultLabel}</ScreenReaderText>
      {!gone &&
        (posterSource ? (
          <RetryingImage uri={`${posterSource}&as=poster`} containerStyle={StyleSheet.absoluteFill} />
        ) : (
          local?.uri && <LocalThumbnail key={local.uri} uri={local.uri} />
        ))}
      <View style={styles.centre}>{overlay ?? <CentreIcon gone={gone} uploading={busy && !source} />}</View>
      {!overlay && !gone && duration !== undefined && duration !== null && (
        <Text style={styles.duration}>{clockTime(Math.floor(duration))}</Text>
      )}
      <View style={styles.border} />
    </Touchable>
  );
}

/**
 * The tile sets the URI as key, so another file gets a fresh component and an earlier failure
 * doesn't hide it.
 */
function LocalThumbnail({ uri }: { uri: string }) {
  const displayUri = useDisplayUri(uri);
  const [failed, setFailed] = useState(false);
  // Until there is a URI to display, and after an error, the dark background of the tile stays
  // visible.
  if (!displayUri || failed) return null;
  return (
    <Image
      accessibilityLabel=""
      source={displayUri}
      contentFit="cover"
      style={StyleSheet.absoluteFill}
      onError={() => setFailed(true)}
    />
  );
}

function CentreIcon({ gone, uploading }: { gone: boolean; uploading: boolean }) {
  const { t } = useTranslation();
  if (gone) {
    return <TileNote icon="videocam-outline" text={t('chat.videoExpired')} color="rgba(255,255,255,0.7)" />;
  }
  // Uploading means busy without an address. A busy tile that already has its address shows the
  // play button.
  if (uploading) {
    return (
      <View style={styles.overlay}>
        <Spinner color="#fff" />
      </View>
    );
  }
  return (
    <View style={styles.play}>
      <Ionicons name="play" size={16} color="#fff" />
    </View>
  );
}

/**
 * The border is a view of its own, drawn last so that the picture can't cover it, and it lets
 * touches through.
 */
const styles = StyleSheet.create({
  tile: {
    width: MEDIA_TILE,
    height: MEDIA_TILE,
    borderRadius: radius.md,
    backgroundColor: '#1c1c1e',
    overflow: 'hidden',
  },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  overlay: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  play: {
    width: 32,
    height: 32,
    borderRadius: 16,
    // A triangle looks centred only if it is a little to the right.
    paddingLeft: 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  duration: {
    position: 'absolute',
    right: 5,
    bottom: 4,
    paddingHorizontal: 4,
    borderRadius: 4,
    fontSize: 11,
    lineHeight: 15,
    color: '#fff',
    backgroundColor: 'rgba(0,0,0,0.5)',
    fontVariant: ['tabular-nums'],
  },
  border: {
    ...StyleSheet.absoluteFill,
    borderRadius: radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'rgba(128,128,128,0.35)',
    pointerEvents: 'none',
  },
});
