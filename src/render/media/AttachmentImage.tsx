import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isOwnMediaUrl, mediaUrl } from '@/api/addresses/mediaAddresses';
import type { ImageBlock } from '@/api/records/attachmentBlock';
import { probeMediaGone } from '@/cache/media/missingMedia';
import { MEDIA_TILE } from '@/files/sent/SentVideoTile';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { CachedChatImage } from './CachedChatImage';
import { useOpenMedia } from './ChatMediaGallery';
import { attachmentMediaSrc, isLocalAddress } from './mediaIdentity';
import { tilePicture } from './tilePicture';

type AttachmentImageProps = {
  img: ImageBlock;
  sending?: boolean;
  onLongPress?: () => void;
  messageId?: string;
};

/** A picture of a message as a tile. */
export const AttachmentImage = (props: AttachmentImageProps) => <Tile key={props.img.src} {...props} />;

function Tile({ img, sending = false, onLongPress, messageId }: AttachmentImageProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  const openMedia = useOpenMedia();
  const [copy, setCopy] = useState<string | null>(null);
  const [gone, setGone] = useState(false);
  const { src, name = '', original } = img;
  const isUploading = sending && !img.sandboxPath && isLocalAddress(src);

  if (gone) {
    return (
      <Touchable
        accessibilityLabel={`${name}, ${t('chat.imageExpired')}`}
        disabled={!onLongPress}
        onLongPress={onLongPress}
        delayLongPress={400}
        style={[styles.tile, styles.centre]}
      >
        <Ionicons name="image-outline" size={20} color={colors.textDim} />
        <Text numberOfLines={2} style={styles.expired}>
          {t('chat.imageExpired')}
        </Text>
      </Touchable>
    );
  }

  const probe = async () => {
    const address = mediaUrl(src);
    if (isOwnMediaUrl(address) && (await probeMediaGone(address))) setGone(true);
  };
  const open = () =>
    openMedia({
      src: attachmentMediaSrc(img),
      kind: 'image',
      messageId,
      args: { name, uri: copy ?? src, sourceUri: src, kind: 'image' },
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
        address={tilePicture(img)}
        onCacheReady={original ? undefined : setCopy}
        onError={() => void probe()}
      />
      {isUploading && (
        <View accessibilityLabel={t('files.uploading')} style={[styles.veil, styles.centre]}>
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
  onError?: () => void;
};

/** The picture alone, filling its tile. */
export const TilePicture = ({ address, ...events }: TilePictureProps) => (
  <CachedChatImage uri={address} accessible={false} style={StyleSheet.absoluteFill} {...events} />
);

const stylesOf = perPalette((colors) =>
  StyleSheet.create({
    tile: {
      width: MEDIA_TILE,
      height: MEDIA_TILE,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceAlt,
      overflow: 'hidden',
    },
    centre: { alignItems: 'center', justifyContent: 'center', gap: 4 },
    veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.4)' },
    expired: {
      paddingHorizontal: 6,
      fontSize: 11,
      lineHeight: 14,
      textAlign: 'center',
      color: colors.textDim,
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
