/*
 * Draws the pictures of a share image, either one picture or video preview sized to the column or
 * a wrapping row of square thumbnails. Each mounted picture tells useShareLoading that it is
 * pending until it has loaded or failed, so that the capture can wait for it. A failure ends the
 * wait as well, which keeps one broken address from holding up the whole image.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { chatImageUrl, isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { Ionicons } from '@/ui/icons/Ionicons';
import { PictureText as Text } from '@/ui/text/Text';
import type { ShareImageData } from './shareBlocks';
import { useShareLoading } from './shareLoadRegistry';
import { SHARE_PALETTE } from './shareStyle';

/** Preview pictures of videos exist only for videos on our own server. */
function addressOf({ src, video }: ShareImageData): string {
  // A poster is requested by adding a parameter to the video's own address: "/v?path=a" gets
  // "&as=poster", "/v" gets "?as=poster". A video from elsewhere yields "", for which ShareImage
  // draws nothing.
  if (!video) return chatImageUrl(src);
  return isOwnMediaUrl(src) ? chatImageUrl(`${src}${src.includes('?') ? '&' : '?'}as=poster`) : '';
}

type ShareImageProps = { data: ShareImageData; width: number };

export function ShareImage({ data, width }: ShareImageProps) {
  const address = addressOf(data);
  // With the address as key, a new address mounts a new Picture whose size starts at null;
  // otherwise the measurements of the old picture would be kept.
  return address ? (
    <Picture key={address} address={address} video={data.video === true} maxWidth={width} />
  ) : null;
}

type Size = { width: number; height: number };
/**
 * Stands in while a picture loads and when it reports no usable size, so the division by width in
 * pictureBox never meets a zero.
 */
const DEFAULT_SIZE: Size = { width: 1200, height: 900 };
const MIN_SIZE = 24;

/**
 * Fits a picture into the column. With maxWidth 300, a 1000×3000 picture would be 900 high, is
 * capped at 540 and marked isCapped; a 60×40 icon keeps its 60×40, and a 10×10 one grows to 24×24.
 */
function pictureBox({ width, height }: Size, maxWidth: number) {
  const boxWidth = width < 120 ? Math.max(MIN_SIZE, width) : maxWidth;
  const boxHeight = boxWidth * (height / width);
  const maxHeight = 1.8 * maxWidth;
  return {
    width: boxWidth,
    height: Math.min(Math.max(MIN_SIZE, boxHeight), maxHeight),
    isCapped: boxHeight > maxHeight,
  };
}

function Picture({ address, video, maxWidth }: { address: string; video: boolean; maxWidth: number }) {
  // null means still loading, 'failed' removes the picture from the layout, and a size replaces
  // the default box with the real proportions.
  const [size, setSize] = useState<Size | 'failed' | null>(null);
  // The hook has to run before the early return below, because React needs the same hooks in each
  // render.
  useShareLoading(size === null);
  if (size === 'failed') return null;
  const { width, height, isCapped } = pictureBox(size ?? DEFAULT_SIZE, maxWidth);
  return (
    <View style={[styles.picture, { width, height }]}>
      <CachedChatImage
        uri={address}
        loading="eager"
        resizeMode={isCapped ? 'contain' : 'cover'}
        onLoad={({ source }) => setSize(source.width > 0 && source.height > 0 ? source : DEFAULT_SIZE)}
        onError={() => setSize('failed')}
        style={[StyleSheet.absoluteFill, styles.soft]}
      />
      {video && (
        <View style={styles.badge}>
          <Ionicons name="play" size={22} color="#ffffff" />
        </View>
      )}
    </View>
  );
}

export const SHARE_MAX_THUMBS = 4;

export function ShareThumbs({ uris, start = false }: { uris: readonly string[]; start?: boolean }) {
  // The addresses serve as React keys below, so duplicates have to go first.
  const pictures = [...new Set(uris)];
  const shown = pictures.slice(0, SHARE_MAX_THUMBS);
  // Counted after duplicates are removed: six different addresses show four thumbnails, the last
  // one veiled with "+2".
  const hidden = pictures.length - shown.length;
  return (
    <View style={[styles.thumbs, start ? styles.atStart : styles.atEnd]}>
      {shown.map((uri, index) => (
        <View key={uri} style={styles.thumb}>
          <ShareThumb uri={uri} />
          {hidden > 0 && index === shown.length - 1 && (
            <View style={styles.veil}>
              <Text style={styles.more}>{`+${hidden}`}</Text>
            </View>
          )}
        </View>
      ))}
    </View>
  );
}

function ShareThumb({ uri }: { uri: string }) {
  const [settled, setSettled] = useState(false);
  // Loading and failing both settle a thumbnail; a failed one stays as a soft-coloured square.
  useShareLoading(!settled);
  const settle = () => setSettled(true);
  return (
    <CachedChatImage
      uri={uri}
      loading="eager"
      onLoad={settle}
      onError={settle}
      style={[StyleSheet.absoluteFill, styles.soft]}
    />
  );
}

const styles = StyleSheet.create({
  picture: {
    alignSelf: 'flex-start',
    marginBottom: 12,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: SHARE_PALETTE.rule,
    borderRadius: 12,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  soft: { backgroundColor: SHARE_PALETTE.soft },
  badge: {
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  thumbs: { maxWidth: '84%', flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  atStart: { alignSelf: 'flex-start' },
  atEnd: { alignSelf: 'flex-end', justifyContent: 'flex-end' },
  thumb: { width: 72, height: 72, borderRadius: 12, overflow: 'hidden' },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  more: { color: '#ffffff', fontSize: 16, fontWeight: 'bold' },
});
