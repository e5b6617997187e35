/*
 * Shows one picture of a message as a square tile that opens the media viewer when pressed. The
 * picture loads through CachedChatImage, whose events drive the tile's state: a stored copy is
 * remembered for the viewer, and a failure puts the file's name in place of the picture. If the
 * server then turns out to have lost the file, the whole tile gives way to a note that it has
 * expired. TilePicture is the bare picture without any of this state, so that other tiles can use
 * it too.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isOwnMediaUrl, mediaUrl } from '@/api/addresses/mediaAddresses';
import type { ImageBlock } from '@/api/records/attachmentBlock';
import { probeMediaGone } from '@/cache/media/missingMedia';
import { MEDIA_TILE } from '@/files/sent/SentVideoTile';
import { TileNote } from '@/files/sent/TileNote';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { CachedChatImage } from './CachedChatImage';
import { useOpenMedia } from './ChatMediaGallery';
import { attachmentMediaSrc, isLocalAddress } from './mediaIdentity';
import { thumbnailUrl } from './thumbnailUrl';

type AttachmentImageProps = {
  img: ImageBlock;
  /** The message is still being sent. */
  sending?: boolean;
  onLongPress?: () => void;
  messageId?: string;
};

/**
 * The key remounts the tile when the address changes. Otherwise the expired state and the local
 * copy of one picture would carry over to the next, as nothing else resets isExpired.
 */
export const AttachmentImage = (props: AttachmentImageProps) => <Tile key={props.img.src} {...props} />;

function Tile({ img, sending = false, onLongPress, messageId }: AttachmentImageProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  const openMedia = useOpenMedia();
  const [localCopy, setLocalCopy] = useState<string | null>(null);
  const [isExpired, setExpired] = useState(false);
  // Starts as true so that the file name doesn't flash up while the picture is still loading. Only
  // a failure clears it, and a later successful load sets it again.
  const [hasPicture, setHasPicture] = useState(true);
  const { src, original } = img;
  const name = shownFileName(img.name);
  // A picture counts as uploading only while its address is still on this device and it has no
  // sandbox path yet. Once either changes, the veil goes, even if the message itself is still
  // being sent.
  const isUploading = sending && !img.sandboxPath && isLocalAddress(src);

  // This return must stay below all the hooks, whose order has to be the same in every render. The
  // expired tile can't be opened, so it takes touches only if there is a long press to handle.
  if (isExpired) {
    return (
      <Touchable
        accessibilityLabel={`${name}, ${t('chat.imageExpired')}`}
        disabled={!onLongPress}
        onLongPress={onLongPress}
        delayLongPress={400}
        style={styles.tile}
      >
        <TileNote icon="image-outline" text={t('chat.imageExpired')} color={colors.textDim} />
      </Touchable>
    );
  }

  // The name is shown at once, before the server is asked, as the answer may take a while. The
  // local copy is dropped so that a press opens the original address. Only addresses of our own
  // media are probed; a picture from elsewhere keeps its name and can still be pressed.
  const handleError = async () => {
    setHasPicture(false);
    setLocalCopy(null);
    const address = mediaUrl(src);
    if (isOwnMediaUrl(address) && (await probeMediaGone(address))) setExpired(true);
  };
  // The viewer gets the stored copy if there is one, and sourceUri still carries the original
  // address beside it.
  const open = () =>
    openMedia({
      src: attachmentMediaSrc(img),
      kind: 'image',
      messageId,
      args: { name, mime: img.mime, uri: localCopy ?? src, sourceUri: src, kind: 'image' },
    });
  return (
    <Touchable
      accessibilityLabel={img.alt || name || t('fileCard.kind_image')}
      accessibilityState={{ busy: isUploading, disabled: !src }}
      disabled={!src}
      onPress={open}
      onLongPress={onLongPress}
      delayLongPress={400}
      style={styles.tile}
    >
      <TilePicture
        address={thumbnailUrl(img)}
        // The tile of a full-size picture may show a thumbnail, whose copy the viewer mustn't open.
        onCacheReady={original ? undefined : setLocalCopy}
        onLoad={() => setHasPicture(true)}
        onError={() => void handleError()}
      />
      {!hasPicture && <TileNote icon="image-outline" text={name} color={colors.textDim} />}
      {isUploading && (
        <View accessibilityLabel={t('files.uploading')} style={styles.veil}>
          <Spinner color="#fff" />
        </View>
      )}
      <View style={styles.edge} />
    </Touchable>
  );
}

type TilePictureProps = {
  address: string;
  onCacheReady?: (copy: string) => void;
  onLoad?: () => void;
  onError?: () => void;
};

/**
 * Hidden from screen readers because the touchable around it carries the label. Without the
 * optional events it is a mere background, as in the tile that counts hidden pictures.
 */
export const TilePicture = ({ address, ...events }: TilePictureProps) => (
  <CachedChatImage uri={address} accessible={false} style={StyleSheet.absoluteFill} {...events} />
);

/**
 * The edge lies above the picture and the veil, so it lets touches through to the tile.
 */
const stylesOf = perPalette((colors) =>
  StyleSheet.create({
    tile: {
      width: MEDIA_TILE,
      height: MEDIA_TILE,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceAlt,
      overflow: 'hidden',
    },
    veil: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(0,0,0,0.4)',
    },
    edge: {
      ...StyleSheet.absoluteFill,
      borderRadius: radius.md,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: 'rgba(128,128,128,0.35)',
      pointerEvents: 'none',
    },
  }),
);
